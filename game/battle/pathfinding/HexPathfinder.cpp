/*
 * Searches a way between two tiles with A* and reports how it ended, what it costs and which enemy
 * wall stands first in it. FindPath turns the coordinates into node indexes, lets Search fill the
 * records, then walks the cameFrom links back from the tile where the search ended. The records
 * stay in memory between searches, and a stamp tells whether an entry belongs to the current one.
 * They must therefore be read before the next search begins.
 */
#include "game/battle/pathfinding/HexPathfinder.h"

#include <limits>

namespace GameModule {
namespace {

// Used when the request gives no limit above zero.
constexpr int kDefaultSearchLimit = 3072;

}  // namespace

PathWallBlockInfo MakeWallBlock(const HexPathGraph& graph, int from, int to, int segmentIndex, HexMoveCamp moveCamp) {
  PathWallBlockInfo block{graph.Coord(from), graph.Coord(to), segmentIndex};
  if (const auto wall = graph.TryGetWallBetween(block.From, block.To, OtherCamp(moveCamp))) {
    block.Wall = *wall;
    block.WallPosition = WallPosition(graph.TryGetNode(wall->Hex)->WorldCenter, wall->Side);
  }
  return block;
}

HexPathSummary HexPathfinder::FindPath(const HexPathRequest& request, const HexPathGraph& graph,
                                       const HexMoveCostEvaluator& costs, std::vector<HexCoord>* path,
                                       std::vector<int>* prefixCosts) {
  if (path) path->clear();
  if (prefixCosts) prefixCosts->clear();

  HexPathSummary summary;
  const int start = graph.IndexOf(request.Start), end = graph.IndexOf(request.End);
  // A start outside the graph leaves the summary as it was constructed, while an unknown end is
  // reported as InvalidEnd.
  if (start < 0) return summary;
  const Outcome outcome = end < 0 ? Outcome{HexPathStatus::InvalidEnd} : Search(request, graph, costs, start, end);
  summary.Status = outcome.status;
  if (!HasPath(outcome.status)) return summary;

  // When a wall blocks the way, outcome.end is the tile in front of it. Cost, depth and path thus
  // stop there, and last.depth is that tile's place in the path.
  const Record& last = records_[outcome.end];
  summary.TotalCost = last.cost;
  if (outcome.status == HexPathStatus::BlockedByWall) {
    summary.HasWallBlock = true;
    summary.WallBlock = MakeWallBlock(graph, outcome.wallFrom, outcome.wallTo, last.depth, request.MoveCamp);
  }
  if (request.SearchOptions.suppressPathOutput) return summary;
  // A record's depth is its index in the path, so the lists get depth + 1 places and can be filled
  // from the back. The start has depth 0 and no cameFrom, which ends the loop.
  if (path) path->resize(last.depth + 1);
  if (prefixCosts) prefixCosts->resize(last.depth + 1);
  for (int node = outcome.end; node >= 0; node = records_[node].cameFrom) {
    const Record& record = records_[node];
    if (path) (*path)[record.depth] = graph.Coord(node);
    if (prefixCosts) (*prefixCosts)[record.depth] = record.cost;
  }
  return summary;
}

HexPathfinder::Outcome HexPathfinder::Search(const HexPathRequest& request, const HexPathGraph& graph,
                                             const HexMoveCostEvaluator& costs, int start, int end) {
  const HexPathSearchOptions& options = request.SearchOptions;
  const int camp = static_cast<int>(request.MoveCamp);
  const int blocked = costs.Profile().blockCostThreshold, groundCost = costs.Profile().groundTileCost;
  const int nodeCosts[] = {costs.GetNodeCost(HexNodeKind::Ground), costs.GetNodeCost(HexNodeKind::FriendBuilding),
                           costs.GetNodeCost(HexNodeKind::EnemyBuilding)};
  const int edgeCosts[] = {costs.GetEdgeCost(HexEdgeKind::Open), costs.GetEdgeCost(HexEdgeKind::FriendWall),
                           costs.GetEdgeCost(HexEdgeKind::EnemyWall)};
  const std::vector<int>* surcharges = costs.Surcharges();
  // Surcharges are indexed by node and count towards the blocking threshold too, so a passable
  // kind of tile can become closed through them.
  const auto nodeCost = [&](int node) {
    const int cost = nodeCosts[static_cast<int>(graph.Kind(node, request.MoveCamp))];
    return surcharges ? cost + (*surcharges)[node] : cost;
  };

  const bool endIsBlocked = nodeCost(end) >= blocked;
  if (endIsBlocked && !options.allowPartialPath) return {HexPathStatus::InvalidEnd};

  const bool reportWalls = options.WantsWallBlocks();
  const int limit = options.maxSearchNodeCount > 0 ? options.maxSearchNodeCount : kDefaultSearchLimit;
  const HexCoord goal = graph.Coord(end);

  if (records_.size() < static_cast<std::size_t>(graph.NodeCount())) records_.resize(graph.NodeCount());
  // Starting again from 0 before the number overflows keeps old stamps from looking like current
  // ones. The first search uses 2 for open and 3 for closed.
  if (stamp_ > std::numeric_limits<std::uint32_t>::max() - 4) {
    for (Record& record : records_) record.stamp = 0;
    stamp_ = 0;
  }
  stamp_ += 2;
  const std::uint32_t open = stamp_, closed = stamp_ + 1;

  openSet_.Clear();
  // Resets the whole record, so that cost, cameFrom and walls of an older search don't remain in
  // the start.
  records_[start] = {open};
  int best = start, bestDistance = HexDistance(graph.Coord(start), goal);
  // The closest tile beyond a wall that cannot be crossed at any price.
  int solidFrom = -1, solidTo = -1, solidDistance = std::numeric_limits<int>::max(), solidCost = solidDistance;
  int expanded = 0;
  openSet_.Enqueue(start, groundCost * bestDistance);

  while (!openSet_.Empty()) {
    const int current = openSet_.Dequeue();
    Record& record = records_[current];
    // A tile is queued again each time a cheaper way to it turns up. The first entry taken out
    // closes it; the later ones are stale.
    if (record.stamp == closed) continue;
    record.stamp = closed;

    const int distance = HexDistance(graph.Coord(current), goal);
    if (distance < bestDistance) {
      bestDistance = distance;
      best = current;
    }
    // Tested before the limit, so an end that is taken out just past the limit still counts as
    // found.
    if (current == end && !endIsBlocked) {
      if (record.wallFrom < 0) return {HexPathStatus::Success, end};
      return {HexPathStatus::BlockedByWall, record.wallFrom, record.wallFrom, record.wallTo};
    }
    if (++expanded > limit) break;

    for (const HexPathGraph::Step& step : graph.Steps(current)) {
      Record& next = records_[step.node];
      if (next.stamp == closed) continue;
      const HexEdgeKind edge = step.kind[camp];
      const bool wallAhead = reportWalls && edge == HexEdgeKind::EnemyWall;
      const int edgeCost = edgeCosts[static_cast<int>(edge)];
      // An edge at or above the threshold is never crossed. An enemy wall there is only
      // remembered, by the distance left beyond it and then by the cost of getting to it.
      if (edgeCost >= blocked) {
        const int beyond = HexDistance(graph.Coord(step.node), goal);
        if (wallAhead && (beyond < solidDistance || (beyond == solidDistance && record.cost < solidCost))) {
          solidFrom = current;
          solidTo = step.node;
          solidDistance = beyond;
          solidCost = record.cost;
        }
        continue;
      }
      const int enterCost = nodeCost(step.node);
      if (enterCost >= blocked) continue;
      const int cost = record.cost + enterCost + edgeCost;
      // At equal cost the way found first stays.
      if (next.stamp == open && cost >= next.cost) continue;

      next.stamp = open;
      next.cost = cost;
      // Indexes and depths are held in 16 bits, so a graph may have at most 32768 nodes.
      next.cameFrom = static_cast<std::int16_t>(current);
      next.depth = static_cast<std::int16_t>(record.depth + 1);
      // Later tiles inherit the first wall, so a way through two walls still reports the one met
      // first.
      const bool firstWall = record.wallFrom < 0 && wallAhead;
      next.wallFrom = firstWall ? static_cast<std::int16_t>(current) : record.wallFrom;
      next.wallTo = firstWall ? step.node : record.wallTo;
      openSet_.Enqueue(step.node, cost + groundCost * HexDistance(graph.Coord(step.node), goal));
    }
  }

  // The end was not reached.
  if (options.allowPartialPath && (bestDistance == 1 || best != start)) {
    const Record& record = records_[best];
    if (record.wallFrom < 0) return {HexPathStatus::Partial, best};
    return {HexPathStatus::BlockedByWall, record.wallFrom, record.wallFrom, record.wallTo};
  }
  if (solidFrom >= 0) return {HexPathStatus::BlockedByWall, solidFrom, solidFrom, solidTo};
  return {expanded > limit ? HexPathStatus::Cancelled : HexPathStatus::Unreachable};
}

}  // namespace GameModule
