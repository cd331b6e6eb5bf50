#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"
#include "game/battle/pathfinding/DynamicTargetFinder.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/battle/pathfinding/PriorityCollisionManager.h"
#include "tests/game/pathfinding/PathBoardKit.h"

namespace {

using namespace GameModule;
using engine::Vec3;
using testing::ElementsAre;

class IdleMovement : public testing::Test {
 protected:
  IdleMovement() { kit::UseHexMovement(true); }
  ~IdleMovement() override {
    registry_.Clear();
    engine::Scene::Clear();
    HexPathRuntimeService::Instance().Clear();
  }
  EntityBase* Add(bool isEnemy, Vec3 position) {
    EntityBase* unit = engine::SceneObject::Create("unit")->Add<EntityBase>();
    unit->Object().SetPosition(position);
    unit->isEnemy = isEnemy;
    registry_.Roles(isEnemy).Add(*unit);
    return unit;
  }
  BattleSpatialEntityRegistry& registry_ = BattleSpatialQueryService::Instance().Registry();
};

TEST_F(IdleMovement, TheFinderOrdersOpponentsByTheirWay) {
  // The board bends: what is near in the air is far on foot.
  kit::PathBoard board = kit::PathBoard::Column(4);
  for (const HexCoord hex : {HexCoord{1, 3}, {2, 2}, {2, 1}, {2, 0}}) board.Add(hex);
  HexPathRuntimeService::Instance().TryRebuildGraph(board);
  auto* finder = engine::SceneObject::Create("finder")->Add<DynamicTargetFinder>();
  EntityBase* asker = Add(false, {});
  EntityBase* across = Add(true, {3.46f, 0, 2});
  EntityBase* ahead = Add(true, {0, 0, 6});
  engine::MainLoop::Frame(.01);
  EXPECT_THAT(finder->GetClosestDynamicTargets(*asker, false, 20, 5), ElementsAre(ahead, across));
  EXPECT_THAT(finder->GetClosestDynamicTargets(*asker, false, 20, 1), ElementsAre(ahead));
  EXPECT_THAT(finder->GetClosestDynamicTargets(*asker, false, 5, 1), ElementsAre(across))
      << "the other is out of range";
  EXPECT_THAT(finder->GetCandidatesInRange({}, 0, true), ElementsAre(across));
  EXPECT_EQ(finder->GetNearbyGridCells({}, 5).size(), 9u);
  engine::Destroy(&ahead->Object());
  engine::MainLoop::Frame(.01);
  EXPECT_THAT(finder->GetClosestDynamicTargets(*asker, false, 20, 5), ElementsAre(across));
}

TEST_F(IdleMovement, AUnitStepsAsideForASecond) {
  auto& manager = PriorityCollisionManager::Instance();
  engine::SceneObject* goal = engine::SceneObject::Create("goal");
  goal->SetPosition({-10, 0, -3});
  engine::SceneObject* target = goal;
  manager.steering = {[&](const EntityBase&) { return target; },
                      [&](EntityBase&, engine::SceneObject* next) { target = next; },
                      [](const EntityBase&) { return true; }};
  EntityBase* walker = Add(false, {-3, 0, -3});
  EntityBase* blocker = Add(false, {-3.9f, 0, -2.9f});
  const auto step = [&] {
    manager.UpdateSpatialGrid();
    manager.UpdateAvoidanceTargets();
    manager.ProcessForwardAvoidance(*walker);
  };
  step();
  ASSERT_NE(target, goal);
  EXPECT_EQ(target->Position(), (Vec3{-3, 0, -4})) << "away from the blocker";
  blocker->Object().SetPosition({-3, 0, -1.5f});
  for (int frame = 0; frame < 61; ++frame) {
    engine::MainLoop::Frame(1 / 60.);
    step();
  }
  EXPECT_EQ(target, goal);
}

}  // namespace
