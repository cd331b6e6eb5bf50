/*
 * Fills a real battle's board with units that walk from target to target without end. Begin
 * prepares the land, and Spawn makes the places to walk to and then the units, in turn for either
 * side. OnTick moves one side per frame between opening and working off the path service's queue,
 * and Step lets a unit walk on, strike a wall in its way or choose a new target. The counters
 * arrivals and blows grow as long as it runs.
 */
#include "game/devtools/UnitMarch.h"

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/render/Camera.h"
#include "engine/render/DrawList.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/SceneTemplate.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/battle/pathfinding/RoleHexMover.h"
#include "game/battle/units/BFGPUInstancerManager.h"
#include "game/battle/units/GPUInstanceAnimationBehaviour.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/RoleShadowManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/devtools/SampleScenes.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

using AssetsModule::AssetsManager;
using AssetsModule::Template;
using DataModule::DataManager;
using engine::Clock;
using engine::Dice;
using engine::SceneObject;
using engine::Vec3;
using Movement = GPUInstanceAnimationBehaviour::AnimationName;

namespace {

constexpr double kStep = 1 / 60.;
constexpr float kAttackRange = 1, kSpeed = 1.5f, kRadius = 0.3f, kScatter = 0.18f;

// What is left of a unit, over its head.
class HealthBar final : public WorldThing {
 public:
  // The fill is drawn by lot when the bar is made and does not follow the unit's health, so bars
  // of differing length are seen though nobody is hurt.
  explicit HealthBar(bool isEnemy) : colour_(engine::Colour::Rgb(isEnemy ? 0xff6b5a : 0x8ee65c)) {}
  void Paint(engine::DrawList& list, const engine::Camera& camera) override {
    constexpr engine::Vec2 kSize{0.64f, 0.11f};
    const engine::Projection project(camera);
    // The length of a world unit on the screen, so the bar and its rim grow and shrink with the
    // camera's view.
    const float unit = project.x.Length(), rim = unit * 0.02f;
    const engine::Vec2 size = kSize * unit, low = project(Object().Position() + Vec3{0, 2.35f, 0}) - size / 2;
    list.Fill({low.x - rim, low.y - rim, size.x + 2 * rim, size.y + 2 * rim}, engine::Colour::Rgb(0x2b1d3f));
    list.Fill({low.x, low.y, size.x * left_, size.y}, colour_);
  }

 private:
  engine::Colour colour_;
  float left_ = Dice::Shared().Range(0.4f, 1.f);
};

// Follows each card to its building, on to the unit and to that side's prefab. A link that is
// missing drops the card, so the list can be shorter than the deck, or empty, which Spawn checks.
std::vector<Template> UnitsOf(const BattleDeck& deck, bool isEnemy) {
  std::vector<Template> units;
  const auto& info = *DataManager::GlobalInfo;
  for (const auto* card : deck.Cards()) {
    const auto* building = info.architectureInfos.Find(card->architecturdID);
    const auto* unit = building ? info.roleInfos.Find(building->roleID) : nullptr;
    if (!unit) continue;
    const Template loaded =
        AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(unit->GetPrefabPath(isEnemy)).Take();
    if (loaded) units.push_back(loaded);
  }
  return units;
}

}  // namespace

// The order matters: the opponent is halted before the land is settled, and the buildings are
// stopped before the wait, so that no new units join. Each side is asked to open a quarter of the
// tiles, with 100 tiles 25 each, which makes the half. The component already ticks during these
// frames, with an empty list of units.
engine::Result<UnitMarch*> UnitMarch::Begin(int count) {
  if (const auto started = SampleScenes::StartBattle(); !started) return engine::Failure{started.Error()};
  auto* march = SceneObject::Create("Units")->Add<UnitMarch>();
  // The opponent opens nothing more: walls would rise under marching feet.
  AIBehaviourManager::Instance().SetGamePaused(true);
  // Half of the land is built on, so that there are walls.
  SampleScenes::BuildOnLand(static_cast<int>(BattleGameSceneManager::Instance().allHexObjBehaviour.size()) / 4);
  SampleScenes::StopBuildings();
  // Until the fallen are gone.
  for (int frame = 0; frame < 120; ++frame) engine::MainLoop::SteppedFrame(kStep);
  if (const auto spawned = march->Spawn(count); !spawned) return engine::Failure{spawned.Error()};
  return march;
}

// Both sides take their kinds from the same deck, the one AIBehaviourManager holds; the prefabs
// differ by side. If either side has no kinds, it fails before anything is made.
engine::Result<> UnitMarch::Spawn(int count) {
  const BattleDeck& deck = AIBehaviourManager::Instance().Deck();
  const std::vector<Template> kinds[] = {UnitsOf(deck, false), UnitsOf(deck, true)};
  if (kinds[0].empty() || kinds[1].empty()) return engine::Failure{"The decks have no units."};
  for (const bool isEnemy : {false, true}) {
    // Each kind is made known to the instancer before the first unit is built from it.
    for (const Template& kind : kinds[isEnemy]) BFGPUInstancerManager::Instance().AddInstance(kind);
    // The places must stand before the units come, as NextTarget falls back on them.
    for (int i = 0; i < 20; ++i) {
      places_[isEnemy].push_back(SceneObject::Create("Place"));
      places_[isEnemy].back()->SetPosition(Somewhere(isEnemy));
    }
  }
  // Sides alternate and both go through their kinds in step: with 3 kinds, units 0 and 1 get the
  // first, 2 and 3 the second, and 6 and 7 the first again.
  for (int i = 0; i < count; ++i) {
    const bool isEnemy = i % 2;
    const auto& templates = kinds[isEnemy];
    SceneObject* object =
        templates[static_cast<std::size_t>(i / 2) % templates.size()]->Instantiate(Somewhere(isEnemy), {}, &Object());
    object->Add<HealthBar>(isEnemy);
    auto* role = object->Add<RoleBehaviour>();
    role->isEnemy = isEnemy;
    role->_instanceID = i + 1;
    RoleShadowManager::Instance().Bind(role);
    // The unit joins the list before it looks for a target, since NextTarget draws from that list
    // and needs at least one entry. The very first unit can draw nobody but itself, and so gets a
    // place.
    units_.push_back({role, object->Add<RoleHexMover>()});
    units_.back().target = NextTarget(units_.back());
  }
  return {};
}

Vec3 UnitMarch::Somewhere(bool isEnemy) const {
  auto& board = BattleGameSceneManager::Instance();
  const auto& hexes = Dice::Shared().Range(0, 3) ? board.HasHexes(isEnemy) : board.StayHexes(isEnemy);
  const auto scatter = [] { return Dice::Shared().Range(-0.6f, 0.6f); };
  Vec3 place = hexes[static_cast<std::size_t>(Dice::Shared().Range(0, static_cast<int>(hexes.size())))]->Center();
  place.y = 0;
  return place + Vec3{scatter(), 0, scatter()};
}

// A place of the other side, or somebody who walks there.
SceneObject* UnitMarch::NextTarget(const Unit& unit) const {
  // Indexed by the other side: a unit of the enemy gets the player's places, at 0.
  const auto& places = places_[!unit.role->isEnemy];
  const auto any = [](std::size_t size) { return static_cast<std::size_t>(Dice::Shared().Range(0, int(size))); };
  const Unit& other = units_[any(units_.size())];
  // One draw from all units decides: somebody of the other side becomes the target, somebody of
  // the same side means a place instead. With equal sides that is about half and half.
  return other.role->isEnemy != unit.role->isEnemy ? &other.role->Object() : places[any(places.size())];
}

void UnitMarch::OnTick() {
  if (!CoreGameManager::Gaming) return;
  auto& paths = HexPathRuntimeService::Instance();
  // The steps have to lie between this call and ProcessQueuedPathRebuilds, which then works
  // through what they have queued.
  paths.BeginPathRebuildSchedulingFrame();
  for (Unit& unit : units_) {
    // One side in each frame.
    if (unit.role->isEnemy == (Clock::Frame() % 2 == 0)) Step(unit);
  }
  paths.ProcessQueuedPathRebuilds();
}

// Needs a unit with both of its components and places for the other side, so that a new target can
// always be found.
void UnitMarch::Step(Unit& unit) {
  const SceneObject& object = unit.role->Object();
  auto* driver = object.Get<GPUInstanceAnimationBehaviour>();
  const HexMoveCamp camp = unit.role->isEnemy ? HexMoveCamp::Enemy : HexMoveCamp::Player;
  // A target that no longer exists counts as reached, so arrivals counts changes of target, the
  // lost ones included.
  if (!unit.target || Distance(object.Position(), unit.target->Position()) <= kAttackRange) {
    ++arrivals;
    unit.target = NextTarget(unit);
  }
  HexCoord end;
  HexPathRuntimeService::Instance().TryResolveHex(unit.target->Position(), end);
  PathWallBlockInfo block;
  // A wall on the way is not enough; it must also be within reach. Until then the unit keeps
  // running towards it.
  if (unit.mover->TryGetCurrentWallBlock(end, camp, block) &&
      HexWallBlockResolver::IsWallInAttackRange(block.WallPosition, object.Position(), kAttackRange)) {
    driver->SetAnimation(Movement::Attack);
    const HexBehaviour* hex = HexManager::GetHexBehaviour(block.Wall.Hex);
    StoneWallBehaviour* wall = hex ? hex->Wall(block.Wall.Side) : nullptr;
    // Counts steps spent striking, not walls broken. A unit steps every second frame, so at 60
    // frames a second it strikes up to 30 times, for 1 damage each.
    ++blows;
    if (wall) wall->Wound({.damage = 1});
    // Without this return the unit would be set running again in the same step and move on while
    // it strikes.
    return;
  }
  driver->SetAnimation(Movement::Run);
  // Set anew in every step, since the target may have just changed or may itself be walking.
  unit.mover->SetAttackTarget(unit.target.Get(), camp, kAttackRange, kSpeed, kRadius, kScatter);
  unit.mover->Tick();
}

}  // namespace GameModule
