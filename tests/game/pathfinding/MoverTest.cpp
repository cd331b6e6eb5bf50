/*
 * Tests the path service and the movers that walk by it, from single queries up to whole walks. A
 * board is turned into a graph, movers ask for paths in their logic step, the scheduler hands
 * these out within limits for a frame, and the main loop then moves the units. The runtime and the
 * clock are shared, so both are set back before every test, and the graph has to be built before
 * paths can be found.
 */
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/battle/pathfinding/RoleHexMover.h"
#include "tests/game/pathfinding/PathBoardKit.h"

namespace {

using namespace GameModule;
using engine::Clock;
using engine::SceneObject;
using engine::Vec3;
using kit::PathBoard;

class Paths : public testing::Test {
 protected:
  Paths() {
    kit::UseHexMovement(true);
    Clock::Reset();
    runtime_.Clear();
  }
  ~Paths() override {
    engine::Scene::Clear();
    runtime_.Clear();
  }

  RoleHexMover& Unit(Vec3 position) {
    SceneObject* unit = SceneObject::Create("unit");
    unit->SetPosition(position);
    return *unit->Add<RoleHexMover>();
  }
  SceneObject* Goal(Vec3 position) {
    SceneObject* goal = SceneObject::Create("goal");
    goal->SetPosition(position);
    return goal;
  }
  // One logic step of each mover and the frame's movement.
  void Frame(std::initializer_list<RoleHexMover*> movers) {
    runtime_.BeginPathRebuildSchedulingFrame();
    for (RoleHexMover* mover : movers) mover->Tick();
    runtime_.ProcessQueuedPathRebuilds();
    engine::MainLoop::Frame(1 / 60.);
  }

  HexPathRuntimeService& runtime_ = HexPathRuntimeService::Instance();
  // Eight tiles in a row, {0, 0} to {0, 7}, with centres two units apart along z. Tile {0, 4} thus
  // lies at z 8 and the last one at 14.
  PathBoard board_ = PathBoard::Column(8);
};

TEST_F(Paths, ChangesWaitForQuietButNotForLong) {
  runtime_.NotifyHexChanged({0, 0});
  ASSERT_TRUE(runtime_.TryRebuildGraph(board_));
  const int start = runtime_.ChangeSetVersion(), graph = runtime_.GraphVersion();
  const std::vector<HexCoord> through{{0, 2}, {0, 3}}, beside{{0, 4}, {0, 5}};

  // Two changes .15 apart end up in one change set. At .30 the last is .15 old and nothing has
  // been published; at .36 it is .21 old and the version has gone up by one, so the quiet time
  // lies between these.
  runtime_.NotifyHexChanged({0, 3});
  Clock::Advance(.15);
  runtime_.NotifyWallChanged({{0, 2}, WallType::Up});
  Clock::Advance(.15);
  EXPECT_EQ(runtime_.ChangeSetVersion(), start);
  Clock::Advance(.06);
  EXPECT_EQ(runtime_.ChangeSetVersion(), start + 1);
  EXPECT_GT(runtime_.GraphVersion(), graph);
  EXPECT_TRUE(runtime_.IsPathAffectedByLatestChanges(through, start));
  EXPECT_FALSE(runtime_.IsPathAffectedByLatestChanges(beside, start));
  // Asked from the newest version on, no later change is left that could touch the path.
  EXPECT_FALSE(runtime_.IsPathAffectedByLatestChanges(through, start + 1));

  // A change every tenth of a second never leaves enough quiet. The version moves on after eight
  // steps all the same, so a change waits for more than .7 and at most about .8 seconds.
  int steps = 0;
  for (; runtime_.ChangeSetVersion() == start + 1; ++steps) {
    runtime_.NotifyHexChanged({0, 3});
    Clock::Advance(.1);
  }
  EXPECT_EQ(steps, 8);
}

TEST_F(Paths, QueriesAreLimitedByFrameAndNeedABoard) {
  HexPathRequest request{{0, 0}, {0, 1}};
  HexPathSummary summary;
  EXPECT_FALSE(runtime_.TryFindPathSummary(request, summary));
  EXPECT_EQ(summary.Status, HexPathStatus::InvalidStart);
  board_ = PathBoard::Rectangle();
  runtime_.TryRebuildGraph(board_);
  // Twelve different ends use up what one frame allows. The last request is then answered again
  // because its result is known, whereas a new end is refused until the clock moves on to another
  // frame.
  for (int search = 0; search < 12; ++search) {
    request.End = board_.At(search).Coord;
    EXPECT_TRUE(runtime_.TryFindPathSummary(request, summary));
  }
  EXPECT_TRUE(runtime_.TryFindPathSummary(request, summary)) << "known already";
  request.End = board_.At(50).Coord;
  EXPECT_FALSE(runtime_.TryFindPathSummary(request, summary));
  Clock::Advance(.01);
  EXPECT_TRUE(runtime_.TryFindPathSummary(request, summary));

  // With hex movement off, queries and rebuilding are both refused, even though a graph was there
  // a moment ago.
  kit::UseHexMovement(false);
  EXPECT_FALSE(runtime_.TryFindPathSummary(request, summary));
  EXPECT_FALSE(runtime_.TryRebuildGraph(board_));
}

TEST_F(Paths, WholeAnswersBringCostsAndWaypoints) {
  HexPathRequest request{{0, 0}, {0, 4}};
  HexPathResult result;
  // Starts with one point in it, to show that a failed call empties the list instead of leaving
  // old waypoints behind.
  std::vector<Vec3> points{{}};
  EXPECT_FALSE(runtime_.TryFindPath(request, result)) << "no board yet";
  EXPECT_FALSE(runtime_.TryFindPathAndFillWaypoints(request, {}, points, result));
  EXPECT_TRUE(points.empty());
  runtime_.TryRebuildGraph(board_);
  const auto cached = [&] { return runtime_.Service().ExactCacheCount(); };

  request.OutputOptions = {.generateWaypoints = true, .smoothPath = true};
  ASSERT_TRUE(runtime_.TryFindPathUncached(request, result));
  // A step to the next tile costs 10 here, and the costs are summed up from the start, which is
  // itself 0.
  EXPECT_EQ(result.PrefixCosts, (std::vector{0, 10, 20, 30, 40}));
  // Smoothing drops the centres between on a straight way, so the two ends remain. Unsmoothed, the
  // same path below has five points, one for every tile.
  EXPECT_EQ(result.Waypoints, (std::vector<Vec3>{{}, {0, 0, 8}}));
  // Here the options of the call count, not those of the request.
  ASSERT_TRUE(runtime_.TryFindPathAndFillWaypoints(request, {.generateWaypoints = true}, points, result));
  EXPECT_EQ(points.size(), 5u);
  EXPECT_TRUE(result.Waypoints.empty());
  // Neither the uncached search nor filling waypoints without the last argument has stored
  // anything. With true as that argument the path is kept.
  EXPECT_EQ(cached(), 0);
  runtime_.TryFindPathAndFillWaypoints(request, {}, points, result, true);
  EXPECT_EQ(cached(), 1);
  ASSERT_TRUE(runtime_.TryFindPath(request, result));
  EXPECT_EQ(result.Waypoints.size(), 2u) << "also of a path that was known";
  runtime_.ClearPathCache();
  EXPECT_EQ(cached(), 0);
}

TEST_F(Paths, FirstPathsComeFirstAndFortyEightAFrame) {
  runtime_.TryRebuildGraph(board_);
  SceneObject* goal = Goal({0, 0, 14});
  std::vector<RoleHexMover*> movers;
  // Fifty units ask in the same frame, two more than are served.
  for (int unit = 0; unit < 50; ++unit) {
    movers.push_back(&Unit({0, 0, 0}));
    movers.back()->SetAttackTarget(goal, HexMoveCamp::Player, 1, 2, .3f, .18f);
    movers.back()->Tick();
  }
  const auto walking = [&] {
    return std::count_if(movers.begin(), movers.end(), [](auto* m) { return m->HasPath(); });
  };
  runtime_.ProcessQueuedPathRebuilds();
  EXPECT_EQ(walking(), 48);
  // A second call in the same frame serves nobody else, as the limit belongs to the frame and not
  // to the call.
  runtime_.ProcessQueuedPathRebuilds();
  EXPECT_EQ(walking(), 48);
  // Destruction takes effect in the frame that follows. From there on the last pointer in movers
  // is stale, so walking(), which looks at all of them, must not be called again.
  engine::Destroy(&movers.back()->Object());
  engine::MainLoop::Frame(1 / 60.);
  EXPECT_EQ(runtime_.RebuildScheduler().PendingCount(), 1) << "the destroyed unit has left the queue";
  // Opening a new frame already serves those left waiting, without a separate call to process
  // them.
  runtime_.BeginPathRebuildSchedulingFrame();
  EXPECT_TRUE(movers[48]->HasPath());

  // Whoever runs his rebuild himself has his share of the frame's twelve.
  HexPathRebuildScheduler& scheduler = runtime_.RebuildScheduler();
  EXPECT_FALSE(scheduler.TryAcquire(*movers[48])) << "that was his for this frame";
  // Movers 0 to 11 take the twelve shares. Asking again, mover 0 still gets a yes because he
  // already holds one, while mover 12 comes too late.
  for (int mover = 0; mover < 12; ++mover) EXPECT_TRUE(scheduler.TryAcquire(*movers[mover]));
  EXPECT_TRUE(scheduler.TryAcquire(*movers[0]));
  EXPECT_FALSE(scheduler.TryAcquire(*movers[12]));
  for (const int mover : {0, 12}) scheduler.Submit(*movers[mover], {0, 0}, {0, 7}, 10);
  scheduler.ProcessPending();
  EXPECT_EQ(scheduler.PendingCount(), 1);
}

TEST_F(Paths, AUnitWalksToItsTargetAndFollowsIt) {
  runtime_.TryRebuildGraph(board_);
  RoleHexMover& mover = Unit({.5f, 1, 0});
  EXPECT_THROW(mover.SetAttackTarget(nullptr, HexMoveCamp::Player, 1, 2, .3f, .18f), engine::InvalidOperation);
  SceneObject* goal = Goal({0, 1, 10});
  // A speed of zero is accepted here and makes the next logic step throw, so the target has to be
  // set again with a proper speed before the walk.
  mover.SetAttackTarget(goal, HexMoveCamp::Player, 1, 0, .3f, .18f);
  EXPECT_THROW(mover.Tick(), engine::InvalidOperation);
  mover.SetAttackTarget(goal, HexMoveCamp::Player, 1, 2, .3f, .18f);
  const auto distance = [&] { return Distance(mover.Object().Position(), goal->Position()); };
  for (int frame = 0; frame < 60; ++frame) Frame({&mover});
  // The fourth argument is the speed: sixty frames are one second, and 2 a second brings the unit
  // from z 0 to about 2. Its height stays as it was.
  EXPECT_NEAR(mover.Object().Position().z, 2, .1f);
  EXPECT_FLOAT_EQ(mover.Object().Position().y, 1);
  EXPECT_GT(mover.Object().Forward().z, .9f);
  // Five seconds in all would cover the 10 units to the goal. The unit stops within the range of 1
  // instead, and the lower bound shows that it does not run on beyond that.
  for (int frame = 0; frame < 240; ++frame) Frame({&mover});
  EXPECT_LE(distance(), 1);
  EXPECT_GT(distance(), .8f);
  EXPECT_FALSE(mover.HasPath());
  // The goal moves back without a new call to SetAttackTarget, so the unit has to notice by itself
  // and turn round.
  goal->SetPosition({0, 1, 2});
  for (int frame = 0; frame < 300; ++frame) Frame({&mover});
  EXPECT_LE(distance(), 1);
  // Gone at once and not at the end of the frame, so the very next logic step meets a target that
  // no longer exists and has to drop the path.
  DestroyNow(goal);
  Frame({&mover});
  EXPECT_FALSE(mover.HasPath());
}

// Two ways round a hole, one from each of two neighbouring tiles. From their common side the straight line of either
// leads over the other tile.
TEST_F(Paths, AUnitKeepsToOneOfTwoWays) {
  PathBoard ring;
  constexpr HexCoord kTiles[] = {{0, -2}, {-1, -1}, {-2, 0}, {-2, 1}, {-2, 2}, {-1, 2}, {0, 2},
                                 {0, -1}, {1, -2},  {2, -3}, {2, -2}, {2, -1}, {2, 0},  {1, 1}};
  for (const HexCoord tile : kTiles) ring.Add(tile);
  ring.SetWall({0, -2}, WallType::Up, HexWallState::Player);
  ring.SetWall({0, -2}, WallType::RightUp, HexWallState::Player);
  ring.SetWall({0, -1}, WallType::LeftDown, HexWallState::Player);
  ring.SetWall({1, -2}, WallType::RightUp, HexWallState::Player);
  ASSERT_TRUE(runtime_.TryRebuildGraph(ring));
  // The common side of {0, -2} and {0, -1} is at z -3, halfway between their centres at -4 and -2.
  // At -3.02 the unit stands barely inside the first.
  RoleHexMover& mover = Unit({-0.1f, 0, -3.02f});
  SceneObject* goal = Goal({0, 0, 4});
  mover.SetAttackTarget(goal, HexMoveCamp::Player, 1, 3, 0.3f, 0);
  // At speed 3 these five seconds allow 15 units of way, and the way by {-1, -1} takes six steps
  // of 2. A unit that kept changing its mind would still be near the start.
  for (int frame = 0; frame < 300; ++frame) Frame({&mover});
  EXPECT_LT(Distance(mover.Object().Position(), goal->Position()), 1.1f);
}

TEST_F(Paths, AUnitWaitsAtAWallUntilItFalls) {
  // This side lies at z 5, between the centres at 4 and 6. The unit therefore comes to rest at
  // about 4.9, just short of the wall.
  board_.SetWall({0, 3}, WallType::Down, HexWallState::Enemy);
  runtime_.TryRebuildGraph(board_);
  RoleHexMover& mover = Unit({});
  mover.SetAttackTarget(Goal({0, 0, 10}), HexMoveCamp::Player, 1, 2, .3f, .18f);
  for (int frame = 0; frame < 300; ++frame) Frame({&mover});
  EXPECT_NEAR(mover.Object().Position().z, 4.9f, .1f);
  PathWallBlockInfo block;
  // A wall block is asked for by the tile at the end of the way and by camp. The goal at z 10
  // stands on {0, 5}, so that is the end to name here.
  ASSERT_TRUE(mover.TryGetCurrentWallBlock({0, 5}, HexMoveCamp::Player, block));
  EXPECT_EQ(block.Wall, (HexWall{{0, 3}, WallType::Down}));
  EXPECT_FALSE(mover.HasCurrentPathWithoutWallBlock({0, 5}, HexMoveCamp::Player));
  mover.ClearWallBlock();
  EXPECT_FALSE(mover.TryGetCurrentWallBlock({0, 5}, HexMoveCamp::Player, block));
  // A block can also be stored from outside, for another end, and is then found under that end. It
  // is stored with the graph version it was found in.
  mover.StoreWallBlock({.Wall = {{0, 3}, WallType::Down}}, {0, 6}, HexMoveCamp::Player, runtime_.GraphVersion());
  EXPECT_TRUE(mover.TryGetCurrentWallBlock({0, 6}, HexMoveCamp::Player, block));

  // Nobody has told the graph yet.
  board_.SetWall({0, 3}, WallType::Down, HexWallState::None);
  EXPECT_FALSE(mover.TryGetCurrentWallBlock({0, 5}, HexMoveCamp::Player, block));
  // Ten frames are enough for the unit to get a path without a wall, although no change was
  // reported to the runtime.
  for (int frame = 0; frame < 10; ++frame) Frame({&mover});
  EXPECT_TRUE(mover.HasCurrentPathWithoutWallBlock({0, 5}, HexMoveCamp::Player));
}

}  // namespace
