#pragma once

#include <functional>
#include <memory>

#include "engine/base/Vec.h"
#include "game/core/startup/ManagerBase.h"

namespace engine {
class EventArgument;
class SceneTemplate;
}  // namespace engine
namespace UIFramework {
class UIPanel;
}

namespace ToolModule {

// Lets what the player wins fly to its counter:
//
//   CollectTweenManager::Instance().ShowCollectTween(ResourcesId::OutSideCoin, ObjectBuyBtn()->Position(), 500);
//
// Known are the ids of resources and chests that the layout CollectTweenPanel names; for others, and until Init is
// done, nothing happens.
//
// In battles it hears Events::SpawnWoods and Events::SpawnBattleCoins, each with PanelArgs{entity, count}: so many
// things fall from the entity onto the board and then fly to the battle's counters.
class CollectTweenManager : public ManagerBase<CollectTweenManager> {
 public:
  engine::Task<> Init() override;
  bool CanShowCollectTween() const { return _collectTweenPanel && _battleWoodPrefab && _battleCoinPrefab; }
  static std::string CurrentCollectTweenPanelPath();

  // From a place among the panels, SceneObject::Position().
  void ShowCollectTween(std::string_view collectName, engine::Vec3 startUIWorldPosition, int collectCount);
  // From so far off the middle of the screen.
  void ShowCollectTween(std::string_view collectName, engine::Vec2 startUIAnchorPosition, int collectCount);
  // From a place on the board.
  void ShowCollectTween3DWorldPos(std::string_view collectName, engine::Vec3 start3DWorldPos, int collectCount);

 private:
  using Template = std::shared_ptr<const engine::SceneTemplate>;
  using Collected = std::function<void(engine::Vec3 place)>;

  void SpawnBattleWoods(const engine::EventArgument& argument);
  void SpawnBattleCoins(const engine::EventArgument& argument);
  void SpawnBattleCollectDrops(const Template& dropPrefab, engine::Vec3 startPosition, int visualCount,
                               const Collected& onDropCollected);
  engine::Task<> Drop(Template dropPrefab, engine::Vec3 startPosition, float delay, Collected onDropCollected);
  engine::Task<> PlayInBattleWoodCollectTweenAsync(bool isEnemy, engine::Vec3 woodWorldPosition);

  bool _initStarted = false;
  engine::Ref<UIFramework::UIPanel> _collectTweenPanel;
  Template _battleWoodPrefab, _battleCoinPrefab;
};

}  // namespace ToolModule
