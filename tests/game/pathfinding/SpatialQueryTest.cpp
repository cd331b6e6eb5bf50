/*
 * Registers entities by side and kind, asks who stands within a circle or along a swept segment,
 * and checks both who is found and in what order. The service and its registry are shared by the
 * whole process, so each test starts and ends with an empty registry. Queries work only while the
 * hex movement flag is on, which the fixture sets before each test.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <random>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"
#include "tests/game/pathfinding/PathBoardKit.h"

namespace {

using namespace GameModule;
using engine::Vec3;
using testing::ElementsAre;
using testing::IsEmpty;

class SpatialQueries : public testing::Test {
 protected:
  SpatialQueries() {
    kit::UseHexMovement(true);
    registry_ = {};
  }
  ~SpatialQueries() override {
    // Emptied before the scene destroys the objects whose entities it lists.
    registry_ = {};
    engine::Scene::Clear();
  }
  EntityBase* Add(BattleEntities& list, bool isEnemy, Vec3 position) {
    EntityBase* entity = engine::SceneObject::Create("entity")->Add<EntityBase>();
    entity->Object().SetPosition(position);
    entity->isEnemy = isEnemy;
    list.Add(*entity);
    return entity;
  }

  BattleSpatialQueryService& service_ = BattleSpatialQueryService::Instance();
  BattleSpatialEntityRegistry& registry_ = service_.Registry();
  BattleSpatialQueryService::Results found_;
};

TEST_F(SpatialQueries, FindWhoStandsNearBySideAndKind) {
  // Just beyond the radius of 3, like the unit at the same place below; only the wall is found.
  EntityBase* wall = Add(registry_.walls, true, {3.25f, 0, 0});
  Add(registry_.walls, false, {1, 0, 0});
  EntityBase* tower = Add(registry_.enemyArchitectures, true, {0, 0, 3});
  EntityBase* far = Add(registry_.enemyRoles, true, {0, 3, 0});
  Add(registry_.enemyRoles, true, {3.25f, 0, 0});
  EntityBase* near = Add(registry_.enemyRoles, true, {1, 0, 0});
  EntityBase* friendly = Add(registry_.playerRoles, false, {2, 0, 0});
  Add(registry_.playerArchitectures, false, {2, 0, 0});

  EXPECT_EQ(service_.QueryEnemyEntitiesInRadiusNonAlloc({}, 3, false, found_), 4);
  // Units come first, then buildings, then walls, each in the order they were added and not by
  // distance. The unit at a height of 3 is included, so height counts and the radius itself is
  // still inside.
  EXPECT_THAT(found_, ElementsAre(far, near, tower, wall)) << "a wall's thickness counts";
  service_.QueryEnemyRolesInRadiusNonAlloc({}, 1, false, found_);
  EXPECT_THAT(found_, ElementsAre(near));
  const auto towersAndWalls = static_cast<BattleSpatialTargetMask>(6);
  service_.QueryEnemyTargetsInRadiusNonAlloc({}, 3, false, towersAndWalls, found_);
  EXPECT_THAT(found_, ElementsAre(tower, wall));
  service_.QueryEntitiesInRadiusNonAlloc({}, 3, false, false, BattleSpatialTargetMask::AllEnemyEntities, found_);
  EXPECT_THAT(found_, ElementsAre(friendly)) << "of the own side only units";

  // Four ways to drop out without leaving the registry: dead, inactive, .01 too far and destroyed.
  far->isDead = true;
  near->Object().SetActive(false);
  tower->Object().SetPosition({0, 0, 3.01f});
  engine::Destroy(&wall->Object());
  EXPECT_EQ(service_.QueryEnemyEntitiesInRadiusNonAlloc({}, 3, false, found_), 0);
  EXPECT_TRUE(registry_.enemyRoles.Remove(*far));
  EXPECT_FALSE(registry_.enemyRoles.Remove(*far));
  // The inactive unit still counts as registered, beside the one at 3.25.
  EXPECT_EQ(registry_.enemyRoles.Count(), 2);

  // Put elsewhere at once, within a frame.
  near->Object().SetActive(true);
  near->Object().SetPosition({9, 0, 9});
  EXPECT_EQ(service_.QueryEnemyRolesInRadiusNonAlloc({9, 0, 9}, 0, false, found_), 1);
}

TEST_F(SpatialQueries, AgreeWithLookingAtEverybody) {
  std::mt19937 random(1);
  // Braces evaluate from left to right, so the seed gives the same places everywhere.
  const auto anywhere = [&] { return Vec3{(random() % 200) / 10.f, 0, (random() % 360) / 10.f}; };
  std::vector<EntityBase*> all;
  for (int i = 0; i < 401; ++i) all.push_back(Add(registry_.playerRoles, false, anywhere()));
  for (int query = 0; query < 200; ++query) {
    const Vec3 centre = anywhere();
    std::vector<EntityBase*> expected;
    for (EntityBase* entity : all) {
      if ((entity->Object().Position() - centre).SquaredLength() <= 9) expected.push_back(entity);
    }
    service_.QueryEnemyRolesInRadiusNonAlloc(centre, 3, true, found_);
    // Compares order too: results must come in the order of registration.
    EXPECT_EQ(found_, expected);
  }
}

TEST_F(SpatialQueries, SweepsTouchWhatLiesAlongTheWay) {
  auto& resolver = BattleProjectileCollisionResolver::Instance();
  EntityBase* second = Add(registry_.walls, true, {0, 0, 4});
  EntityBase* first = Add(registry_.walls, true, {.5f, 0, 2});
  // Exactly .8 from the line and so still touched; the next one at .9 is not.
  EntityBase* unit = Add(registry_.enemyRoles, true, {-.8f, 0, 3});
  Add(registry_.enemyRoles, true, {-.9f, 0, 3});
  EXPECT_EQ(resolver.TryGetFirstEnemyWallOnSegment({}, {0, 0, 5}, false, .8f), first);
  // First means nearest to the segment's start, so turning it round gives the other wall.
  EXPECT_EQ(resolver.TryGetFirstEnemyWallOnSegment({0, 0, 5}, {}, false, .8f), second);
  EXPECT_EQ(resolver.TryGetFirstEnemyWallOnSegment({}, {0, 0, 5}, true, .8f), nullptr);
  resolver.QueryEnemyEntitiesOnSegmentNonAlloc({}, {0, 0, 5}, false, .8f, found_);
  // The full list keeps the order of kind and registration, not the order along the way.
  EXPECT_THAT(found_, ElementsAre(unit, second, first));
  // A segment without length acts as a circle around its point.
  resolver.QueryEnemyEntitiesOnSegmentNonAlloc({0, 0, 2}, {0, 0, 2}, false, .5f, found_);
  EXPECT_THAT(found_, ElementsAre(first));
}

TEST_F(SpatialQueries, WrongCallsAreLoggedAndFindNobody) {
  Add(registry_.enemyRoles, true, {});
  int errors = 0;
  // The handler refers to a local counter, so the former one has to be put back before the test
  // ends.
  const auto former = engine::Log::SetHandler([&](engine::LogLevel level, auto...) {
    if (level > engine::LogLevel::Info) ++errors;
  });
  service_.QueryEnemyEntitiesInRadiusNonAlloc({}, -1, false, found_);
  service_.QueryEntitiesInRadiusNonAlloc({}, 1, false, true, BattleSpatialTargetMask::None, found_);
  BattleProjectileCollisionResolver::Instance().QueryEnemyEntitiesOnSegmentNonAlloc({}, {}, false, -1, found_);
  // With the flag off even a valid query is an error; the next fixture turns it on again.
  kit::UseHexMovement(false);
  service_.QueryEnemyEntitiesInRadiusNonAlloc({}, 1, false, found_);
  engine::Log::SetHandler(former);
  EXPECT_EQ(errors, 4);
  EXPECT_THAT(found_, IsEmpty());
}

}  // namespace
