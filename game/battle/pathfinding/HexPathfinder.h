#pragma once

#include "game/battle/pathfinding/HexPathRequest.h"
#include "game/battle/pathfinding/HexPriorityQueue.h"

namespace GameModule {

// A* over the path graph. One search at a time; allocates nothing once it has seen the board.
class HexPathfinder {
 public:
  // Fills the lists that are given, unless the request suppresses the path. Never fails: see the status.
  HexPathSummary FindPath(const HexPathRequest& request, const HexPathGraph& graph, const HexMoveCostEvaluator& costs,
                          std::vector<HexCoord>* path = nullptr, std::vector<int>* prefixCosts = nullptr);

 private:
  struct Record {
    // Twice the search's number, and one more once the tile is closed: anything else is left from an older search.
    std::uint32_t stamp = 0;
    int cost = 0;
    std::int16_t cameFrom = -1;
    std::int16_t depth = 0;
    // The first wall of the other side on the best known way here stands between these two; -1 without one.
    std::int16_t wallFrom = -1, wallTo = -1;
  };
  // Where the search ended.
  struct Outcome {
    HexPathStatus status;
    int end = -1;
    int wallFrom = -1, wallTo = -1;
  };

  Outcome Search(const HexPathRequest& request, const HexPathGraph& graph, const HexMoveCostEvaluator& costs, int start,
                 int end);

  std::vector<Record> records_;
  HexPriorityQueue openSet_;
  std::uint32_t stamp_ = 0;
};

// The report of a wall between two linked tiles, the first of them at this place of the path.
PathWallBlockInfo MakeWallBlock(const HexPathGraph& graph, int from, int to, int segmentIndex, HexMoveCamp moveCamp);

}  // namespace GameModule
