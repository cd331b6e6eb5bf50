/*
 * Shows winnings on their way to a counter, either straight from a given place or, in battle,
 * after falling onto the board first. Init loads the panel and both drop templates and then
 * listens for the battle's events; until all three are there, the public calls do nothing. The
 * three ways to give a starting place end in the one that takes a place among the panels. A battle
 * event starts one Drop task for each thing, and its callback starts the flight once the drop has
 * been collected.
 */
#include "game/ui/framework/CollectTweenManager.h"

#include "engine/base/Dice.h"
#include "engine/platform/Desktop.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/effects/EntityBase.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/ObjPoolManager.h"
#include "game/presentation/UITool.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace ToolModule {

using AssetsModule::AssetsManager;
using AssetsModule::ObjPoolManager;
using engine::Ease;
using engine::EventArgument;
using engine::SceneObject;
using engine::SceneTemplate;
using engine::Vec2;
using engine::Vec3;
using EventModule::EventManager;
using GameModule::EntityBase;
using StrConstants::Events;
using StrConstants::PanelPaths;
using UIFramework::PanelArgs;
using UIFramework::UIManager;

namespace {

float Random(float from, float to) {
  return engine::Dice::Seen().Range(from, to);
}

// The battle must not hang on what is shown of it: anything but an entity and a whole number is passed over.
const EntityBase* SourceOf(const EventArgument& argument) {
  const auto* args = argument.As<PanelArgs>();
  return args && args->Has<EntityBase*>(0) && args->Has<int>(1) ? args->Get<EntityBase*>(0) : nullptr;
}

// What a battle's last building leaves has no counter to fly to, once that has gone.
bool MayFly() {
  const std::string counters =
      StrConstants::PathInArt(PanelPaths::GamePanel, StrConstants::NewPanelPaths::NewGamePanel);
  // A counter panel that doesn't exist doesn't prevent the flight; one that exists but isn't
  // showing does.
  return !UIManager::Instance().IsHavePanel(counters) || UIManager::IsShowing(counters);
}

}  // namespace

std::string CollectTweenManager::CurrentCollectTweenPanelPath() {
  return StrConstants::PathInArt(PanelPaths::CollectTweenPanel, PanelPaths::NewCollectTweenPanel);
}

engine::Task<> CollectTweenManager::Init() {
  if (CanShowCollectTween()) co_return;
  if (_initStarted) {
    // A second caller waits for the run under way instead of loading and listening twice. It
    // returns when that run ends, whether or not it succeeded, so CanShowCollectTween still has to
    // be asked.
    co_await engine::Until([this] { return !_initStarted; });
    co_return;
  }
  // However this run ends, nobody waits for it any more, and a later one may try again.
  const struct Run {
    // The flag is lowered by the destructor, so an exception from one of the awaits below lowers
    // it too.
    explicit Run(bool& started) : started(started) { started = true; }
    ~Run() { started = false; }
    bool& started;
  } run(_initStarted);
  _collectTweenPanel = co_await UIManager::Instance().GetPanel(CurrentCollectTweenPanelPath());
  if (_collectTweenPanel) _collectTweenPanel->Object().SetActive(true);
  AssetsManager& assets = AssetsManager::Instance();
  _battleWoodPrefab =
      co_await assets.LoadAssetAsync<SceneTemplate>("02CoreGameBundle/Prefabs/CoreGame/Props/Wood.prefab");
  _battleCoinPrefab =
      co_await assets.LoadAssetAsync<SceneTemplate>("02CoreGameBundle/Prefabs/CoreGame/Props/Coin.prefab");
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::SpawnWoods, this, &CollectTweenManager::SpawnBattleWoods);
  events.StartListening(Events::SpawnBattleCoins, this, &CollectTweenManager::SpawnBattleCoins);
}

void CollectTweenManager::ShowCollectTween(std::string_view collectName, Vec3 startUIWorldPosition, int collectCount) {
  if (CanShowCollectTween()) _collectTweenPanel->Show({collectName, startUIWorldPosition, collectCount}).Forget();
}

void CollectTweenManager::ShowCollectTween(std::string_view collectName, Vec2 startUIAnchorPosition, int collectCount) {
  if (!CanShowCollectTween()) return;
  // Reads the offset in the panel's own space and turns it into a world place, which the overload
  // above takes.
  const Vec3 start = _collectTweenPanel->Object().ToWorld({startUIAnchorPosition.x, startUIAnchorPosition.y, 0});
  ShowCollectTween(collectName, start, collectCount);
}

void CollectTweenManager::ShowCollectTween3DWorldPos(std::string_view collectName, Vec3 start3DWorldPos,
                                                     int collectCount) {
  if (!CanShowCollectTween()) return;
  ShowCollectTween(collectName, UITool::WorldToUgui(start3DWorldPos, _collectTweenPanel->Object()), collectCount);
}

void CollectTweenManager::SpawnBattleWoods(const EventArgument& argument) {
  const EntityBase* source = SourceOf(argument);
  if (!source) return;
  // Whose side the wood counts for is copied now, because the entity may be gone by the time a
  // drop is collected.
  SpawnBattleCollectDrops(
      _battleWoodPrefab, source->Object().Position(), argument.As<PanelArgs>()->Get<int>(1),
      [this, isEnemy = source->isEnemy](Vec3 place) { PlayInBattleWoodCollectTweenAsync(isEnemy, place).Forget(); });
}

void CollectTweenManager::SpawnBattleCoins(const EventArgument& argument) {
  const EntityBase* source = SourceOf(argument);
  // Only the player's side has coins to collect, so those of an enemy source aren't shown.
  if (!source || source->isEnemy) return;
  SpawnBattleCollectDrops(_battleCoinPrefab, source->Object().Position(), argument.As<PanelArgs>()->Get<int>(1),
                          [this](Vec3 place) {
                            if (MayFly()) ShowCollectTween3DWorldPos("GamePanelCoin", place, 1);
                          });
}

void CollectTweenManager::SpawnBattleCollectDrops(const Template& dropPrefab, Vec3 startPosition, int visualCount,
                                                  const Collected& onDropCollected) {
  constexpr float kBetween = 0.02f;
  if (!CanShowCollectTween()) return;
  // At least one thing falls, even for a count of 0 or less. Each starts 0.02 seconds after the
  // one before, so the third waits 0.04.
  for (int i = 0; i < std::max(visualCount, 1); ++i) {
    Drop(dropPrefab, startPosition, static_cast<float>(i) * kBetween, onDropCollected).Forget();
  }
  engine::Desktop::Shared().playHaptic(engine::Haptic::Selection);
}

// Out of the source in an arc, a last small hop, and three quarter turns before it is collected.
engine::Task<> CollectTweenManager::Drop(Template dropPrefab, Vec3 startPosition, float delay,
                                         Collected onDropCollected) {
  // The template and the callback come by value, since this task goes on over many frames after
  // its caller has returned.
  constexpr float kAround = 1.8f, kJump = 0.3f;
  SceneObject* drop = ObjPoolManager::Instance().GetFromPool(dropPrefab);
  if (!drop) co_return;
  drop->SetPosition(startPosition);
  // Nothing is seen of it until its delay is over and it grows.
  drop->SetLocalScale(0);
  const float x = Random(-kAround, kAround), z = Random(-kAround, kAround), height = Random(1, 2);
  // Lands at height 0 whatever the source's height: from (3, 2, 5) with offsets 1 and -1 it comes
  // down at (4, 0, 4).
  const Vec3 ground{startPosition.x + x, 0, startPosition.z + z};
  auto fall = engine::Sequence::Make(drop);
  fall.Insert(delay, engine::ScaleTo(drop, 1.1f, 0.15f).SetEase(Ease::OutBack));
  fall.Insert(delay, engine::JumpTo(drop, ground, height, 1, kJump));
  fall.Insert(delay, engine::TurnTo(drop, {0, 360, 0}, 0.24f).SetTurn(engine::TweenTurn::Full).SetEase(Ease::OutCubic));
  // With a delay of 0.04 it lands at 0.34, starts its last turn at 0.39 and is collected at 1.29.
  // The small hop and the tilt run until 0.54, over the beginning of that turn.
  const float landed = delay + kJump, still = landed + 0.05f;
  fall.Insert(landed, engine::JumpTo(drop, ground, 0.5f, 1, 0.2f));
  fall.Insert(landed, engine::TurnLocalTo(drop, {0, Random(-15, 15), 0}, 0.2f));
  fall.Insert(landed, engine::ScaleTo(drop, 1, 0.05f));
  fall.Insert(still, engine::TurnAboutOwnAxes(drop, {0, 270, 0}, 0.9f).SetEase(Ease::Linear));
  // The object can be destroyed during the wait, for instance with its scene. Then it is neither
  // recycled nor reported as collected.
  const engine::Life<SceneObject> kept = drop;
  co_await fall;
  if (!kept) co_return;
  // Read before recycling, after which the pool may hand the object to someone else.
  const Vec3 place = kept->Position();
  ObjPoolManager::Instance().Recycle(kept.Get());
  onDropCollected(place);
}

engine::Task<> CollectTweenManager::PlayInBattleWoodCollectTweenAsync(bool isEnemy, Vec3 woodWorldPosition) {
  if (MayFly()) ShowCollectTween3DWorldPos(isEnemy ? "InBattleWoodLeft" : "InBattleWoodRight", woodWorldPosition, 1);
  // The number is updated 0.3 seconds after the flight starts, and also when there was no flight,
  // so the count doesn't depend on what is shown.
  co_await engine::Seconds(0.3);
  EventManager::Instance().TriggerEvent(Events::UpdatePanelWoodNum, isEnemy);
}

}  // namespace ToolModule
