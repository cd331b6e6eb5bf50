/*
 * Compares the path search, the flow field, the waypoint smoother and the caching service with
 * costs worked out by hand and with a plain second search. Boards are turned into a graph first,
 * and later changes to a board count only once they are reported to the graph or the service. The
 * service tests watch cache sizes to tell whether an answer was stored, reused or dropped, and
 * move the clock by hand because storing and forgetting depend on time.
 */
#include <gtest/gtest.h>

#include <limits>
#include <queue>

#include "engine/base/Clock.h"
#include "game/battle/pathfinding/HexChangeSet.h"
#include "game/battle/pathfinding/HexPathFlowField.h"
#include "game/battle/pathfinding/HexPathService.h"
#include "game/battle/pathfinding/HexPathSmoother.h"
#include "game/battle/pathfinding/HexPathfinder.h"
#include "tests/game/pathfinding/PathBoardKit.h"

namespace {

using namespace GameModule;
using kit::PathBoard;

const HexMoveCostProfile kProfile;
const HexMoveCostEvaluator kCosts(kProfile);

// Gathers the returned summary and the two lists filled through pointers into one result. The cast
// assigns only the summary part, so the lists keep what the search wrote.
HexPathResult Search(const HexPathGraph& graph, const HexPathRequest& request) {
  HexPathfinder pathfinder;
  HexPathResult result;
  static_cast<HexPathSummary&>(result) =
      pathfinder.FindPath(request, graph, kCosts, &result.PassedHexes, &result.PrefixCosts);
  return result;
}

TEST(HexPaths, AnEnemyWallEndsThePathUnlessNobodyAsksForWalls) {
  PathBoard board = PathBoard::Column(5);
  board.SetWall({0, 3}, WallType::Down, HexWallState::Enemy);
  HexPathGraph graph;
  graph.Rebuild(board);

  HexPathRequest request{{0, 0}, {0, 4}};
  HexPathResult result = Search(graph, request);
  EXPECT_EQ(result.Status, HexPathStatus::BlockedByWall);
  // The path stops at (0, 2), before the wall: three tiles, two steps of 10. The segment index is
  // that of the last tile reached.
  EXPECT_EQ(result.PassedHexes.size(), 3u);
  EXPECT_EQ(result.TotalCost, 20);
  EXPECT_EQ(result.WallBlock.SegmentIndex, 2);
  EXPECT_EQ(result.WallBlock.Wall, (HexWall{{0, 3}, WallType::Down}));
  // The edge between z = 4 and z = 6 is at 5; the wall stands .1 towards its own tile. That is why
  // a range of 5 fails below and 5.2 is enough.
  EXPECT_NEAR(result.WallBlock.WallPosition.z, 5.1f, 1e-4f);
  PathWallBlockInfo wall;
  using HexWallBlockResolver::TryGetFirstAttackableEnemyWall;
  EXPECT_FALSE(TryGetFirstAttackableEnemyWall(board, result, HexMoveCamp::Player, {}, 5, wall));
  ASSERT_TRUE(TryGetFirstAttackableEnemyWall(board, result, HexMoveCamp::Player, {}, 5.2f, wall));
  EXPECT_EQ(wall.From, (HexCoord{0, 2}));
  EXPECT_FALSE(TryGetFirstAttackableEnemyWall(board, result, HexMoveCamp::Enemy, {}, 5.2f, wall));

  // Without wall information the wall is only a cost. The step into (0, 3) takes 40 instead of 10,
  // so the sums go from 20 to 60.
  request.SearchOptions.requireWallBlockInfo = false;
  result = Search(graph, request);
  EXPECT_EQ(result.Status, HexPathStatus::Success);
  EXPECT_EQ(result.PrefixCosts, (std::vector{0, 10, 20, 60, 70}));

  request = {{0, 0}, {0, 4}, HexMoveCamp::Enemy};
  result = Search(graph, request);
  EXPECT_EQ(result.Status, HexPathStatus::Success) << "one's own wall is no obstacle";
  // Three steps cost 10 and the one onto the tile with its own wall costs 30.
  EXPECT_EQ(result.TotalCost, 60);

  // Walls of both sides back to back: each side meets the other's.
  board.SetWall({0, 2}, WallType::Up, HexWallState::Player);
  // The graph keeps its own picture of the walls, so the new one has to be reported before the
  // next search.
  graph.NotifyWallChanged(board, {0, 2});
  result = Search(graph, request);
  EXPECT_EQ(result.WallBlock.Wall, (HexWall{{0, 2}, WallType::Up}));
  request.MoveCamp = HexMoveCamp::Player;
  EXPECT_EQ(Search(graph, request).WallBlock.Wall, (HexWall{{0, 3}, WallType::Down}));
}

TEST(HexPaths, EverySituationHasItsStatus) {
  PathBoard board = PathBoard::Column(4);
  // Tile (0, -1) is missing, so this one exists but can't be reached from the column.
  board.Add({0, -2});
  HexPathGraph graph;
  graph.Rebuild(board);
  // The first option allows partial paths, the last limits the searched nodes. With a limit of 1
  // only the start is expanded: a partial path then gets as far as its neighbour, two tiles, and
  // without that permission the search is cancelled. A start or end off the board fails even when
  // partial paths are allowed.
  const HexPathSearchOptions plain, partial{true}, one{false, true, 1}, onePartial{true, true, 1};
  const struct {
    HexCoord start, end;
    HexPathSearchOptions options;
    HexPathStatus status;
    std::size_t tiles;
  } cases[] = {
      {{0, 1}, {0, 1}, plain, HexPathStatus::Success, 1},
      {{0, 0}, {0, 3}, plain, HexPathStatus::Success, 4},
      {{9, 9}, {0, 3}, partial, HexPathStatus::InvalidStart, 0},
      {{0, 0}, {9, 9}, partial, HexPathStatus::InvalidEnd, 0},
      {{0, 0}, {0, -2}, plain, HexPathStatus::Unreachable, 0},
      {{0, 3}, {0, -2}, partial, HexPathStatus::Partial, 4},
      {{0, 0}, {0, 2}, one, HexPathStatus::Cancelled, 0},
      {{0, 0}, {0, 2}, onePartial, HexPathStatus::Partial, 2},
  };
  for (const auto& it : cases) {
    const HexPathResult result = Search(graph, {it.start, it.end, HexMoveCamp::Player, it.options});
    EXPECT_EQ(engine::EnumName(result.Status), engine::EnumName(it.status));
    EXPECT_EQ(result.PassedHexes.size(), it.tiles) << engine::EnumName(it.status);
  }
}

TEST(HexPaths, TilesCostWhatTheirStateMeansToTheMovingSide) {
  HexNode building, walled, bothWalls, marked, ruin, unopened;
  building.IsOpened = building.HasArchitecture = true;
  walled.IsOpened = bothWalls.IsOpened = marked.IsOpened = true;
  // A wall makes the tile dear to the side that owns it and leaves it at 10 for the other; with
  // walls of both sides it is dear to both.
  walled.Walls[0] = bothWalls.Walls[0] = HexWallState::Player;
  bothWalls.Walls[3] = HexWallState::Enemy;
  // Costs the same as if the player's wall stood already.
  marked.ShouldHasWall = true;
  // Destruction outweighs the wall set below: the tile is back at 10 for both sides.
  ruin.IsOpened = ruin.IsDestroy = true;
  ruin.Walls[0] = HexWallState::Player;
  const struct {
    const HexNode* node;
    int player, enemy;
  } cases[] = {{&building, 30, 30}, {&walled, 30, 10},   {&bothWalls, 30, 30},     {&marked, 30, 10},
               {&ruin, 10, 10},     {&unopened, 10, 10}, {nullptr, 100000, 100000}};
  for (const auto& it : cases) {
    EXPECT_EQ(kCosts.GetNodeCost(it.node, HexMoveCamp::Player), it.player) << &it - cases;
    EXPECT_EQ(kCosts.GetNodeCost(it.node, HexMoveCamp::Enemy), it.enemy) << &it - cases;
  }
}

// The search as the rules tell it, with a heap ordered by priority and arrival.
std::vector<HexCoord> Reference(const HexPathGraph& graph, const HexPathRequest& request) {
  // Best known way to a tile. The start keeps -1 as its origin, which ends the walk back from the
  // goal.
  struct Record {
    int cost = std::numeric_limits<int>::max(), from = -1;
    bool closed = false;
  };
  const int end = graph.IndexOf(request.End), start = graph.IndexOf(request.Start);
  std::vector<Record> records(graph.NodeCount());
  // Entries are priority, arrival and node. Compared in that order, the lowest priority comes out
  // first and, among equals, the one pushed earliest.
  std::priority_queue<std::array<int, 3>, std::vector<std::array<int, 3>>, std::greater<>> open;
  int sequence = 0;
  records[start].cost = 0;
  open.push({0, sequence++, start});
  while (!open.empty()) {
    const int node = open.top()[2];
    open.pop();
    // A tile is pushed again whenever a cheaper way to it turns up, and the older entries stay in
    // the heap. The first one taken closes the tile; the rest are skipped.
    if (std::exchange(records[node].closed, true)) continue;
    if (node == end) break;
    for (const auto& step : graph.Steps(node)) {
      const int cost = records[node].cost + kCosts.GetNodeCost(graph.Kind(step.node, request.MoveCamp)) +
                       kCosts.GetEdgeCost(step.kind[static_cast<int>(request.MoveCamp)]);
      // An equal cost doesn't replace the earlier origin. Ties must fall as in the real search,
      // since the paths are compared tile by tile.
      if (records[step.node].closed || cost >= records[step.node].cost) continue;
      records[step.node] = {cost, node};
      // Ten is the cheapest step, so the estimate doesn't exceed the real remainder. From (0, 0)
      // to (0, 4), the step to (0, 1) is pushed with 10 + 30 = 40.
      open.push({cost + 10 * HexDistance(graph.Coord(step.node), request.End), sequence++, step.node});
    }
  }
  std::vector<HexCoord> path;
  // Needs a goal that was reached; otherwise the goal alone would come back as the path.
  for (int node = end; node >= 0; node = records[node].from) path.insert(path.begin(), graph.Coord(node));
  return path;
}

TEST(HexPaths, SearchFieldAndChangedGraphAgreeWithTheRulesOnWholeMaps) {
  PathBoard board = PathBoard::Rectangle();
  ASSERT_EQ(board.Count(), 198);
  HexPathGraph graph;
  graph.Rebuild(board);
  std::mt19937 random(7);
  for (int round = 0; round < 40; ++round) {
    // Every few rounds a part of the map changes and is reported tile by tile.
    if (round % 8 == 0) {
      // Walls add up, 15 at a time in rounds 0, 8, 16, 24 and 32. Only tiles opened by this call
      // change, so reporting all opened ones covers them.
      board.Settle(15, round);
      for (int tile = 0; tile < board.Count(); ++tile) {
        if (board.At(tile).IsOpened) graph.NotifyHexChanged(board, board.At(tile).Coord);
      }
    }
    HexPathRequest request{board.At(random() % board.Count()).Coord, board.At(random() % board.Count()).Coord,
                           static_cast<HexMoveCamp>(random() % 2)};
    // Walls now cost but don't stop anyone, and the rectangle has no gaps, so every pair of tiles
    // must have a path.
    request.SearchOptions.requireWallBlockInfo = false;
    const HexPathResult open = Search(graph, request);
    ASSERT_EQ(open.Status, HexPathStatus::Success);
    EXPECT_EQ(open.PassedHexes, Reference(graph, request));

    HexPathGraph fresh;
    fresh.Rebuild(board);
    // A graph updated in pieces must lead to the same cost as one built anew. Another path of
    // equal cost would pass here.
    EXPECT_EQ(Search(fresh, request).TotalCost, open.TotalCost);

    HexPathFlowField field;
    HexPriorityQueue openSet;
    std::vector<HexCoord> path;
    HexPathSummary summary;
    // The field is built from the goal and then read from the start, so one build could serve many
    // starts.
    ASSERT_TRUE(field.Build(request.End, request.MoveCamp, false, graph, kCosts, openSet));
    ASSERT_TRUE(field.TryBuildPath(request, graph, path, summary));
    EXPECT_EQ(summary.TotalCost, open.TotalCost);

    // Asked for walls, both end on the near side of the first one in their way.
    request.SearchOptions.requireWallBlockInfo = true;
    // Search and field may stop at different walls, so each answer is held against the rules and
    // not against the other. No step may cross a wall of the other side, and a blocked path must
    // end on the tile the wall is reported from.
    const auto check = [&](const HexPathSummary& answer, const std::vector<HexCoord>& passed) {
      for (std::size_t i = 1; i < passed.size(); ++i) {
        EXPECT_FALSE(graph.TryGetWallBetween(passed[i - 1], passed[i], OtherCamp(request.MoveCamp)));
      }
      if (answer.Status != HexPathStatus::BlockedByWall) return;
      EXPECT_EQ(passed.back(), answer.WallBlock.From);
      EXPECT_EQ(answer.WallBlock.SegmentIndex, static_cast<int>(passed.size()) - 1);
      EXPECT_TRUE(HexWallBlockResolver::IsWallStillEnemy(board, answer.WallBlock.Wall, request.MoveCamp));
    };
    const HexPathResult searched = Search(graph, request);
    check(searched, searched.PassedHexes);
    ASSERT_TRUE(field.Build(request.End, request.MoveCamp, true, graph, kCosts, openSet));
    ASSERT_TRUE(field.TryBuildPath(request, graph, path, summary));
    check(summary, path);
  }
}

TEST(HexPaths, WaypointsStandAtTheEndsOfStraightRunsAndScatterBySeed) {
  PathBoard board = PathBoard::Rectangle();
  HexPathGraph graph;
  graph.Rebuild(board);
  // Two steps up, then two to the right and up: a single corner, at (0, 2).
  const std::vector<HexCoord> path{{0, 0}, {0, 1}, {0, 2}, {1, 2}, {2, 2}};
  std::vector<engine::Vec3> points, others;
  HexPathSmoother::FillWaypoints(path, graph, {true, false}, points);
  EXPECT_EQ(points.size(), 5u);
  // Smoothing leaves start, corner and end. The corner may stray up to .18 on each axis, while the
  // start stays exact.
  HexPathSmoother::FillWaypoints(path, graph, {true, true, .18f, 5}, points);
  HexPathSmoother::FillWaypoints(path, graph, {true, true, .18f, 6}, others);
  ASSERT_EQ(points.size(), 3u);
  EXPECT_EQ(points[0], (engine::Vec3{}));
  EXPECT_NEAR(points[1].x, 0, .18f);
  EXPECT_NEAR(points[1].z, 4, .18f);
  EXPECT_NE(points[1], others[1]);
  // With default options nothing is filled, and the points of the former call must be gone.
  HexPathSmoother::FillWaypoints(path, graph, {}, points);
  EXPECT_TRUE(points.empty());
}

class PathService : public testing::Test {
 protected:
  PathService() {
    engine::Clock::Reset();
    // The service answers from its graph, so this comes before any request.
    service_.RebuildGraph(board_);
  }
  // With a limit, as distance estimates ask; without, as units on their way.
  HexPathSummary Find(HexCoord start, HexCoord end, int limit = 768) {
    HexPathRequest request{start, end};
    request.SearchOptions.maxSearchNodeCount = limit;
    return service_.FindMovePath(request, path_);
  }
  void Change(HexCoord hex) {
    HexChangeSet changes;
    changes.Add(hex);
    service_.NotifyChanges(board_, {}, changes.Hexes(), changes);
  }

  PathBoard board_ = PathBoard::Column(8);
  HexPathService service_{kProfile};
  std::vector<HexCoord> path_;
};

TEST_F(PathService, AStoredPathAnswersForItsTilesUntilAChangeTouchesIt) {
  Find({0, 0}, {0, 5});
  EXPECT_EQ(service_.ExactCacheCount(), 1);
  // One entry for each tile from (0, 0) to (0, 5), which is what lets a later start on that path
  // be answered.
  EXPECT_EQ(service_.SuffixCacheCount(), 6);
  EXPECT_EQ(Find({0, 2}, {0, 5}).TotalCost, 30);
  EXPECT_EQ(path_.size(), 4u);
  EXPECT_EQ(service_.ExactCacheCount(), 1) << "answered from the longer path";

  // Not on the stored path, so the path stays; (0, 4) is on it and clears both caches.
  Change({0, 7});
  EXPECT_EQ(service_.ExactCacheCount(), 1);
  Change({0, 4});
  EXPECT_EQ(service_.ExactCacheCount() + service_.SuffixCacheCount(), 0);

  board_.SetWall({0, 3}, WallType::Down, HexWallState::Enemy);
  Change({0, 3});
  EXPECT_EQ(Find({0, 0}, {0, 5}).Status, HexPathStatus::BlockedByWall);
  // Counted from the new start: (0, 1), (0, 2) gives 1, where the longer path had 2.
  EXPECT_EQ(Find({0, 1}, {0, 5}).WallBlock.SegmentIndex, 1);
  board_.SetWall({0, 3}, WallType::Down, HexWallState::None);
  // The blocked path ended at (0, 2), so the changed tile isn't among those it passed, and the
  // stored answer must go all the same.
  Change({0, 3});
  EXPECT_EQ(Find({0, 0}, {0, 5}).Status, HexPathStatus::Success) << "the wall beyond the path's end has fallen";
}

TEST_F(PathService, StoresEightSearchesAFrameAndForgetsFailuresSoon) {
  // Eight different goals, so none is answered from another's path. The ninth request comes at the
  // same clock time and isn't stored.
  for (int start = 0; start < 8; ++start) Find({0, start}, {0, (start + 1) % 8});
  Find({0, 3}, {0, 3});
  EXPECT_EQ(service_.ExactCacheCount(), 8);
  engine::Clock::Advance(.02);
  EXPECT_EQ(Find({0, 0}, {3, 3}).Status, HexPathStatus::InvalidEnd);
  EXPECT_EQ(service_.ExactCacheCount(), 9);
  engine::Clock::Advance(.3);
  board_.Add({3, 3});
  // Only (0, 0) is reported, not the added tile, so the old failure still stands.
  Change({0, 0});
  EXPECT_EQ(Find({0, 0}, {3, 3}).Status, HexPathStatus::InvalidEnd) << "asking again renews its time";
  engine::Clock::Advance(.3);
  EXPECT_EQ(Find({0, 0}, {3, 3}).Status, HexPathStatus::InvalidEnd);
  // This time .6 passes with no request in between to renew the failure. After the rebuild the
  // tile is known but touches no other, hence unreachable instead of invalid.
  engine::Clock::Advance(.3);
  engine::Clock::Advance(.3);
  service_.RebuildGraph(board_);
  EXPECT_EQ(Find({0, 0}, {3, 3}).Status, HexPathStatus::Unreachable);
}

TEST_F(PathService, AGoalThatManyAskForGetsAFlowField) {
  // Three requests for one goal aren't enough; the fourth builds the field, which covers the whole
  // column. None of these unlimited requests leaves a stored path.
  for (int start = 0; start < 3; ++start) Find({0, start}, {0, 7}, 0);
  EXPECT_EQ(service_.FlowFieldCacheCount(), 0);
  EXPECT_EQ(Find({0, 3}, {0, 7}, 0).TotalCost, 40);
  EXPECT_EQ(service_.FlowFieldCacheCount(), 1);
  EXPECT_EQ(service_.FlowFieldNodeCount(), 8);
  EXPECT_EQ(service_.ExactCacheCount(), 0);
  // One changed tile within the field is enough to drop it.
  Change({0, 0});
  EXPECT_EQ(service_.FlowFieldCacheCount(), 0);
  for (int request = 0; request < 8; ++request) {
    Find({0, 0}, {0, 7}, 0);
    // Twice as many requests as before, but .2 apart, so they never count as a crowd.
    engine::Clock::Advance(.2);
  }
  EXPECT_EQ(service_.FlowFieldCacheCount(), 0) << "too seldom";
  // More goals than fields are kept.
  board_ = PathBoard::Rectangle();
  service_.RebuildGraph(board_);
  for (int goal = 0; goal < 120; ++goal) {
    // Four requests each would give 120 fields; the count must stop at 100.
    for (int request = 0; request < 4; ++request) Find({0, 0}, board_.At(goal).Coord, 0);
  }
  EXPECT_EQ(service_.FlowFieldCacheCount(), 100);
}

}  // namespace
