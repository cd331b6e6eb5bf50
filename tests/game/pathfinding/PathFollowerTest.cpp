/*
 * Runs units through real frames and searches a grid directly, on boards laid by hand. The first
 * test scans the shared active grid, sends two units to one goal and then changes their settings
 * between stretches of frames; the second scans a grid of its own and looks for one tile in the
 * found way.
 */
#include <gtest/gtest.h>

#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "game/battle/pathfinding/grid/PathFollower.h"
#include "game/battle/pathfinding/grid/PathGrid.h"
#include "tests/game/pathfinding/PathBoardKit.h"

namespace {

using namespace GameModule;
using engine::Vec3;

TEST(PathFollower, WalksTheGridAndKeepsItsDistance) {
  kit::PathBoard board = kit::PathBoard::Column(6);
  PathGrid::Active().Scan(board);
  engine::SceneObject* goal = engine::SceneObject::Create("goal");
  goal->SetPosition({0, 0, 8});
  const auto make = [&](Vec3 position) {
    engine::SceneObject* unit = engine::SceneObject::Create("unit");
    unit->SetPosition(position);
    unit->Add<DestinationSetter>()->target = goal;
    auto* follower = unit->Add<PathFollower>();
    follower->maxSpeed = 2;
    follower->enableLocalAvoidance = true;
    return follower;
  };
  PathFollower* first = make({});
  // Starts .2 from the first, so the .95 expected below has to come from avoidance.
  PathFollower* second = make({.2f, 0, 0});
  const auto seconds = [](int count) {
    for (int frame = 0; frame < 60 * count; ++frame) engine::MainLoop::Frame(1 / 60.);
  };
  seconds(2);
  std::vector<Vec3> left;
  ASSERT_TRUE(first->GetRemainingPath(left));
  EXPECT_EQ(left.back(), goal->Position());
  // Two seconds at speed 2 cover about 4 of the 8 units.
  EXPECT_NEAR(first->RemainingDistance(), 4, .6f);
  EXPECT_GE(Distance(first->Object().Position(), second->Object().Position()), .95f);

  first->isStopped = true;
  const Vec3 place = first->Object().Position();
  second->enableLocalAvoidance = false;
  seconds(3);
  EXPECT_EQ(first->Object().Position(), place);
  EXPECT_TRUE(second->ReachedDestination());
  second->SetEnabled(false);
  goal->SetPosition({});
  seconds(2);
  EXPECT_NEAR(second->Object().Position().z, 8, .1f);
  engine::Scene::Clear();
}

TEST(PathGrid, GoesRoundWhoStandsOnTheWayForTwoTilesAtMost) {
  const kit::PathBoard board = kit::PathBoard::Rectangle();
  PathGrid grid;
  grid.Scan(board);
  // Each call runs a search, and a search uses up the penalties applied before it.
  const auto passes = [&](Vec3 place) {
    std::vector<Vec3> way;
    EXPECT_TRUE(grid.FindPath({0, 0, -4}, {0, 0, 4}, HexMoveCamp::Player, way));
    return std::ranges::find(way, place) != way.end();
  };
  EXPECT_TRUE(passes({}));
  for (int fighters = 0; fighters < 5; ++fighters) grid.ApplyOccupancyPenalty({});
  EXPECT_FALSE(passes({}));
  EXPECT_TRUE(passes({})) << "he has gone";
  // A whole line of them isn't worth the way round it.
  for (int column = -3; column <= 3; ++column) {
    // Centres of odd columns lie at odd z, so their tiles at 1 and -1 get one penalty each; in
    // even columns both places are the tile at 0, penalised twice.
    const float x = 1.73f * static_cast<float>(column), aside = column % 2 == 0 ? 0 : 1;
    for (const float z : {aside, -aside}) grid.ApplyOccupancyPenalty({x, 0, z});
  }
  EXPECT_TRUE(passes({}));
}

}  // namespace
