/*
 * Keeps one hex graph of the scanned board and turns a search between two positions into points to
 * walk through. Scan comes first; penalties laid afterwards count for the following search alone.
 */
#include "game/battle/pathfinding/grid/PathGrid.h"

#include <utility>

#include "engine/scene/SceneObject.h"

namespace GameModule {

PathGrid& PathGrid::Active() {
  static PathGrid grid;
  return grid;
}

void PathGrid::Scan(const HexPathBoard& board) {
  board_ = &board;
  graph_.Rebuild(board);
}

void PathGrid::Update(engine::Vec3 position) {
  if (!board_) return;
  const HexCoord hex = HexCoordAt(position);
  graph_.NotifyHexChanged(*board_, hex);
  graph_.NotifyWallChanged(*board_, hex);
}

void PathGrid::ApplyOccupancyPenalty(engine::Vec3 position) {
  const int node = graph_.IndexOf(HexCoordAt(position));
  // Off the graph there is nothing to charge.
  if (node < 0) return;
  surcharges_.resize(graph_.NodeCount());
  surcharges_[node] = 2 * costs_.groundTileCost;
}

bool PathGrid::FindPath(engine::Vec3 from, engine::Vec3 to, HexMoveCamp moveCamp, std::vector<engine::Vec3>& points) {
  // Taken out before anything can fail, so that a search without a result uses the penalties up as
  // well.
  const std::vector<int> surcharges = std::exchange(surcharges_, {});
  points.clear();
  const HexNode *start = graph_.TryGetNearestNode(from), *end = graph_.TryGetNearestNode(to);
  if (!start || !end) return false;
  HexPathRequest request{start->Coord, end->Coord, moveCamp};
  request.SearchOptions.requireWallBlockInfo = false;
  const HexMoveCostEvaluator costs(costs_, surcharges.empty() ? nullptr : &surcharges);
  const HexPathSummary way = pathfinder_.FindPath(request, graph_, costs, &hexes_);
  if (way.Status != HexPathStatus::Success) return false;
  // The first tile is where the walker stands, and the exact end replaces the centre of the last:
  // four tiles give two centres and the end, a single tile only the end.
  for (std::size_t i = 1; i + 1 < hexes_.size(); ++i) points.push_back(graph_.TryGetNode(hexes_[i])->WorldCenter);
  points.push_back(to);
  return true;
}

void PathGridArea::Apply() {
  PathGrid::Active().Update(Object().Position());
}

}  // namespace GameModule
