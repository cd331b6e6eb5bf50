/*
 * Searches outwards from the goal once and leaves in each reached tile the next tile towards it,
 * the cost left and the first enemy wall ahead. TryBuildPath then only follows these links. It may
 * be called only after a Build that returned true: a failed one leaves the entries of an earlier
 * build in place.
 */
#include "game/battle/pathfinding/HexPathFlowField.h"

#include <limits>

#include "engine/base/Clock.h"
#include "game/battle/pathfinding/HexPathfinder.h"

namespace GameModule {
namespace {

constexpr int kLongestPath = 256;
constexpr int kUnreached = std::numeric_limits<int>::max();

}  // namespace

bool HexPathFlowField::Build(HexCoord goal, HexMoveCamp moveCamp, bool reportWalls, const HexPathGraph& graph,
                             const HexMoveCostEvaluator& costs, HexPriorityQueue& openSet) {
  const int blocked = costs.Profile().blockCostThreshold;
  const int nodeCosts[] = {costs.GetNodeCost(HexNodeKind::Ground), costs.GetNodeCost(HexNodeKind::FriendBuilding),
                           costs.GetNodeCost(HexNodeKind::EnemyBuilding)};
  const int edgeCosts[] = {costs.GetEdgeCost(HexEdgeKind::Open), costs.GetEdgeCost(HexEdgeKind::FriendWall),
                           costs.GetEdgeCost(HexEdgeKind::EnemyWall)};
  const auto nodeCost = [&](int node) { return nodeCosts[static_cast<int>(graph.Kind(node, moveCamp))]; };

  reached_ = 0;
  goal_ = graph.IndexOf(goal);
  if (goal_ < 0 || nodeCost(goal_) >= blocked) return false;

  entries_.assign(graph.NodeCount(), {kUnreached, 0, -1, -1, -1, false});
  entries_[goal_].costToEnd = 0;
  openSet.Clear();
  openSet.Enqueue(goal_, 0);
  while (!openSet.Empty()) {
    const int current = openSet.Dequeue();
    Entry& entry = entries_[current];
    // A tile is queued again whenever a cheaper way turns up; the outdated copies are dropped
    // here. This relies on the queue handing out the lowest cost first.
    if (entry.closed) continue;
    entry.closed = true;
    ++reached_;
    // The step into this tile pays for it, whichever neighbour it comes from.
    const int enterCost = nodeCost(current);
    for (const HexPathGraph::Step& step : graph.Steps(current)) {
      Entry& next = entries_[step.node];
      // The search runs against the walking direction, which is fine because the graph gives both
      // directions of a side the same kind.
      const HexEdgeKind edge = step.kind[static_cast<int>(moveCamp)];
      const int stepCost = enterCost + edgeCosts[static_cast<int>(edge)];
      // For ground at 10 and a friendly wall at 20, the goal's open neighbour gets 0 + 10 = 10,
      // and a tile behind a friendly wall from there 10 + 10 + 20 = 40. The tile's own cost is not
      // in it, as a start is free.
      const int cost = entry.costToEnd + stepCost;
      if (next.closed || next.costToEnd <= cost) continue;
      if (edgeCosts[static_cast<int>(edge)] >= blocked || nodeCost(step.node) >= blocked) continue;
      next = {cost, stepCost, static_cast<std::int16_t>(current), entry.wallFrom, entry.wallTo, false};
      // Replaces the inherited wall: this one lies farther from the goal, so the walker meets it
      // first.
      if (reportWalls && edge == HexEdgeKind::EnemyWall) {
        next.wallFrom = step.node;
        next.wallTo = static_cast<std::int16_t>(current);
      }
      openSet.Enqueue(step.node, cost);
    }
  }
  Touch();
  return true;
}

bool HexPathFlowField::TryBuildPath(const HexPathRequest& request, const HexPathGraph& graph,
                                    std::vector<HexCoord>& path, HexPathSummary& summary) {
  path.clear();
  summary = {HexPathStatus::Unreachable};
  Touch();
  int current = graph.IndexOf(request.Start);
  if (current < 0 || entries_[current].costToEnd == kUnreached) return false;

  const bool reportWalls = request.SearchOptions.WantsWallBlocks();
  const int totalCost = entries_[current].costToEnd;
  int walked = 0;
  path.push_back(request.Start);
  for (int steps = 0; steps <= kLongestPath; ++steps) {
    const Entry& entry = entries_[current];
    if (current == goal_) {
      summary.Status = HexPathStatus::Success;
      summary.TotalCost = totalCost;
      return true;
    }
    // The path ends on the tile before the wall, and its cost covers only the steps walked so far.
    // The loop counter equals the place of this tile in the path.
    if (reportWalls && entry.wallFrom == current) {
      summary.Status = HexPathStatus::BlockedByWall;
      summary.TotalCost = walked;
      summary.HasWallBlock = true;
      summary.WallBlock = MakeWallBlock(graph, current, entry.wallTo, steps, request.MoveCamp);
      return true;
    }
    current = entry.next;
    walked += entry.nextStepCost;
    path.push_back(graph.Coord(current));
  }
  // After 256 steps without an end the walk is given up; the tiles gathered so far stay in the
  // path.
  summary.Status = HexPathStatus::Cancelled;
  return false;
}

void HexPathFlowField::Touch() {
  lastAccessFrame_ = engine::Clock::Frame();
  lastAccessTime_ = engine::Clock::GameTime();
}

}  // namespace GameModule
