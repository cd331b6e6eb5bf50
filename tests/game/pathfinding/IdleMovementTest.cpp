/*
 * Checks how a unit that walks to a goal makes way for another one that blocks it. Both are
 * entered in the shared registry, from which the avoidance manager works in three ordered calls:
 * grid, targets, then the walker itself. The result is read from the walker's DestinationSetter,
 * whose next point is either the goal or a detour. Hex movement has to be off for a detour to
 * arise.
 */
#include <gtest/gtest.h>

#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/battle/pathfinding/PriorityCollisionManager.h"
#include "game/battle/pathfinding/grid/PathFollower.h"
#include "tests/game/pathfinding/PathBoardKit.h"

namespace {

using namespace GameModule;
using engine::Vec3;

class IdleMovement : public testing::Test {
 protected:
  IdleMovement() { kit::UseHexMovement(true); }
  ~IdleMovement() override {
    // The registry is a shared one held by reference, so this empties it for the next test too. It
    // goes first, while the units entered in it still exist.
    registry_ = {};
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

TEST_F(IdleMovement, AUnitStepsAsideForASecond) {
  auto& manager = PriorityCollisionManager::Instance();
  engine::SceneObject* goal = engine::SceneObject::Create("goal");
  goal->SetPosition({-10, 0, -3});
  EntityBase* walker = Add(false, {-3, 0, -3});
  auto* destination = walker->Object().Add<DestinationSetter>();
  destination->target = goal;
  walker->Object().Add<PathFollower>();
  // Just ahead on the way towards -x and a tenth to the +z side, which is why the detour leads to
  // -z, from -3 to -4.
  EntityBase* blocker = Add(false, {-3.9f, 0, -2.9f});
  const auto step = [&] {
    manager.UpdateSpatialGrid();
    manager.UpdateAvoidanceTargets();
    manager.ProcessForwardAvoidance(*walker);
  };
  step();
  EXPECT_EQ(destination->Next(), goal) << "units on the hex paths go their way";
  kit::UseHexMovement(false);
  step();
  ASSERT_TRUE(destination->detour);
  EXPECT_EQ(destination->Next()->Position(), (Vec3{-3, 0, -4})) << "away from the blocker";
  blocker->Object().SetPosition({-3, 0, -1.5f});
  // 61 frames of a sixtieth are just over one second, after which the detour has to be over.
  for (int frame = 0; frame < 61; ++frame) {
    engine::MainLoop::Frame(1 / 60.);
    step();
  }
  EXPECT_EQ(destination->Next(), goal);
}

}  // namespace
