/*
 * Runs one use of an artifact from start to cleanup and gives the kinds their tools. InitLevel
 * turns level and stars into num1 and num2, and needs info, propId and isEnemy set before. Use
 * then starts Run, which awaits the kind's Act and calls End. Whatever Put, MarkArea or a kind
 * hands to AtEnd collects in undo_, and End works through it backwards. GameEnd takes the same way
 * out when the battle stops before Act is done.
 */
#include "game/battle/artifacts/PropBase.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "engine/base/Text.h"
#include "engine/scene/SceneTemplate.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/WorldPicture.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {

using DataModule::DataManager;
using engine::Dice;
using engine::Vec3;

namespace {

// Ids are compared as text, which follows their numbers only while they have equally many digits.
// "3013" is still within the old set, "3015" isn't.
constexpr std::string_view kLastOld = "3013", kLastTurned = "3012";

}  // namespace

bool PropTypes::Has(std::string_view id) {
  return Find(id) && (PropBase::HasNewRules() || id <= kLastOld);
}

PropBase::~PropBase() = default;

bool PropBase::HasNewRules() {
  return SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest();
}
bool PropBase::HasSecondNewRules() {
  // Never true without the first newer rules, so a kind may test this one alone.
  return HasNewRules() && SDKModule::ABTestManager::Instance().NewArtifactsPlayV2IsBTest();
}

float PropBase::ValueAt(const std::string& column, int index) {
  // Split has to give at least one piece, or clamp would get an upper bound of -1.
  const auto values = engine::Split(column, ';');
  return ToolModule::StringTool::ToFloat(
      values[static_cast<std::size_t>(std::clamp(index, 0, static_cast<int>(values.size()) - 1))]);
}

// Enemies roll their level, while the player's comes from what is owned; without an entry, level
// and star keep their defaults. Level counts from 1 and star from 0, so level 3 and star 2 both
// read the third entry.
void PropBase::InitLevel() {
  constexpr int kOldLevels = 10;
  const auto entries = [](const std::string& column) { return static_cast<int>(engine::Split(column, ';').size()); };
  const bool newRules = HasNewRules();
  if (isEnemy && newRules) {
    level = Dice::Shared().RangeInclusive(1, entries(info->value1));
    star = Dice::Shared().Range(0, entries(info->value2));
  } else if (isEnemy) {
    level = ArenaProgressManager::Instance().ArtifactsIsUnLock() ? Dice::Shared().RangeInclusive(1, kOldLevels) : 1;
  } else if (const auto own = PropManager::Instance().GetPropData(propId)) {
    level = std::max(own->level, 1);
    star = std::max(own->startLevel, 0);
  }
  num1 = ValueAt(info->value1, level - 1);
  num2 = ValueAt(info->value2, newRules ? star : level - 1);
  if (newRules && propId <= kLastTurned) std::swap(num1, num2);
}

// --- One use

void PropBase::Use(std::optional<Vec3> aim) {
  aim_ = aim;
  Run().Forget();
}

engine::Task<> PropBase::Run() {
  co_await Act();
  End();
}

// The waits are cut off first: a task that woke after End could put new things on the board with
// nothing left to remove them.
void PropBase::GameEnd() {
  // Whatever it waits for.
  BeginNextLife();
  End();
}

void PropBase::End() {
  while (!undo_.empty()) {
    // Taken off the list before it is called, so that an undo may add another or come back here
    // without running twice. A second End finds nothing to do.
    const std::function<void()> undo = std::move(undo_.back());
    undo_.pop_back();
    undo();
  }
}

engine::SceneObject* PropBase::Put(const AssetsModule::Template& thing, Vec3 place) {
  if (!thing) return nullptr;
  engine::SceneObject* object = thing->Instantiate(place);
  // Held as a Ref, because a kind may destroy the object sooner, as the lightning wand does with
  // its flashes.
  AtEnd([put = engine::Ref<engine::SceneObject>(object)] {
    if (put) engine::Destroy(put.Get());
  });
  return object;
}

engine::SceneObject* PropBase::MarkArea(Vec3 place, float radius) {
  auto* area = engine::SceneObject::Create("Area");
  area->SetPosition({place.x, 0, place.z});
  area->SetLocalScale(radius);
  area->Add<WorldPicture>("speck/area", WorldOrder::Shadow)->colour =
      engine::Colour::Rgb(isEnemy ? 0xff6a4d : 0x3fa0ff);
  AtEnd([put = engine::Ref<engine::SceneObject>(area)] {
    if (put) engine::Destroy(put.Get());
  });
  return area;
}

engine::Task<> PropBase::MarkAreaFor(double seconds, Vec3 place, float radius) {
  const engine::Ref<engine::SceneObject> area = MarkArea(place, radius);
  co_await engine::Seconds(seconds);
  // The undo from MarkArea stays in the list and later finds its Ref empty.
  if (area) engine::Destroy(area.Get());
}

engine::Task<> PropBase::EverySecond(float seconds, std::function<void()> beat) {
  // 2.5 seconds give beats at 0, 1 and 2 and a last wait of 0.5. Zero or less gives no beat.
  for (float left = seconds; left > 0; --left) {
    beat();
    co_await engine::Seconds(std::min(left, 1.f));
  }
}

// --- What there is

engine::Task<AssetsModule::Template> PropBase::Load(std::string name) {
  if (!name.starts_with("EffectsBundle")) name.insert(0, "02CoreGameBundle/Prefabs/CoreGame/Prop/");
  co_return co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(name);
}

// Bare pointers, good until the next wait: ask again afterwards or keep them in a Life.
std::vector<RoleBehaviour*> PropBase::Units(bool ofEnemy) const {
  std::vector<RoleBehaviour*> units;
  auto& all = BattleRegistry::Instance().Roles(ofEnemy);
  for (int i = 0; i < all.Count(); ++i) {
    if (all[i] && !all[i]->isDead) units.push_back(all[i]);
  }
  return units;
}

std::vector<RoleBehaviour*> PropBase::Targets() const {
  // "0" is the artifact's own side, "1" the other and "2" both, merged by instance number;
  // anything else has no targets.
  if (info->applyObj == "0") return Units(isEnemy);
  if (info->applyObj == "1") return Units(!isEnemy);
  if (info->applyObj != "2") return {};
  std::vector<RoleBehaviour*> all = Units(false);
  const auto enemies = Units(true);
  all.insert(all.end(), enemies.begin(), enemies.end());
  std::ranges::sort(all, {}, &RoleBehaviour::_instanceID);
  return all;
}

PropBase::BornPosition PropBase::GetBornPosition(bool isEnemy) {
  const auto& scene = BattleGameSceneManager::Instance();
  const std::string& key = isEnemy ? scene.enemyMainTowerKey : scene.playerMainTowerKey;
  const Vec3 tower = key.empty() ? Vec3() : DataModule::FromPositionKey(key);
  // Once the tower has fallen, the nearest building found takes its place; if there is none, the
  // tower's old place still serves.
  if (!(isEnemy ? scene.enemyMainTowerIsDestroy : scene.playerMainTowerIsDestroy)) return {tower, true};
  // It asks for the building of the other side.
  const EntityBase* nearest = BattleSearch::GetMainTowerNearArchitecture(!isEnemy);
  return {nearest ? nearest->Place() : tower, false};
}

Vec3 PropBase::PlantingPoint() const {
  using DataModule::MapType;
  const auto forward = [this] {
    const HexBehaviour* hex = BattleSearch::GetMainTowerForwardHex(isEnemy);
    // Where no gap parts the sides, that tile is the other one's last: nobody plants there, but in the middle.
    constexpr float kBeyond = 3;
    // The player's half has negative z. For the player a tile at z = 5 lies too deep on the other
    // side and gives the middle, while one at z = 2 is kept. For the enemy the sign is turned.
    if (!hex || (isEnemy ? -hex->Center().z : hex->Center().z) > kBeyond) return Vec3();
    return Vec3{hex->Center().x, 0, hex->Center().z};
  };
  if (HasNewRules()) return aim_ ? *aim_ : forward();
  const auto& scene = BattleGameSceneManager::Instance();
  if (scene.mapType == MapType::BridgeMap) return {0, 0, isEnemy ? 6.f : -4.f};
  if (scene.mapType == MapType::CircleMap) return {0, 0, isEnemy ? 2.f : -2.f};
  if (scene.mapType != MapType::PolygonMap) return {};
  // These have their middle free: what their names begin with, and the shape.
  constexpr std::string_view kOpenMiddle = "1212 1213 1214 1215 1313 1314 1315 1414 1415 1515", kShapes = "1235678";
  const auto parts = ToolModule::StringTool::ToList(scene.polygonMapId, '_');
  if (parts.size() < 2 || parts[1].size() < 2) return {};
  // "1312" isn't on the list and its second character, 3, is among the shapes, so it stands
  // forward. "1412" fails on the 4 and "1313" on the list: both use the middle.
  const bool standsForward =
      kOpenMiddle.find(parts[1]) == std::string_view::npos && kShapes.find(parts[1][1]) != std::string_view::npos;
  return standsForward ? forward() : Vec3();
}

void PropBase::ShowCircle(const char* colour, Vec3 place, float scale) {
  AssetsModule::EffectManager::Instance().ShowEffect(std::string("EffectsBundle/Effects/MagicCircle") + colour, place,
                                                     {scale, scale, scale});
}

void PropBase::PlaySound(const char* name) {
  AudioManager::Instance().PlaySFX("AudiosBundle/SFX/PropSFX/" + std::string(name) + ".mp3");
}

// Only fills in the order, for the artifact's own side; spawning is left to the caller.
SpawnOrder PropBase::Undead(StrConstants::UnitName unit, DataModule::RareLevel rareLevel, int cardLevel,
                            Vec3 place) const {
  SpawnOrder order = SpawnOrder::OfRole(unit, isEnemy);
  order.place = place;
  order.rareLevel = rareLevel;
  order.cardLevel = cardLevel;
  order.fetterType = DataModule::CardFettersType::Undead;
  order.atkWayType = DataModule::AtkWayType::Melee;
  return order;
}

}  // namespace GameModule
