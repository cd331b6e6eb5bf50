#pragma once

#include "game/battle/pathfinding/HexPathRequest.h"
#include "game/battle/pathfinding/HexPriorityQueue.h"

namespace GameModule {

// The cheapest way to one goal from every tile that can reach it, for one side and one state of the graph. Built once,
// then read by everybody who walks there.
class HexPathFlowField {
 public:
  // False when the goal does not exist or cannot be entered. The queue is lent for the time of the call.
  bool Build(HexCoord goal, HexMoveCamp moveCamp, bool reportWalls, const HexPathGraph& graph,
             const HexMoveCostEvaluator& costs, HexPriorityQueue& openSet);
  // Follows the field from the request's start. False when the start cannot reach the goal. The graph must be as it was
  // when the field was built.
  bool TryBuildPath(const HexPathRequest& request, const HexPathGraph& graph, std::vector<HexCoord>& path,
                    HexPathSummary& summary);

  // Tiles that can reach the goal, the goal included.
  int NodeCount() const { return reached_; }
  // The frame and game time of the last build or read.
  std::int64_t LastAccessFrame() const { return lastAccessFrame_; }
  double LastAccessTime() const { return lastAccessTime_; }

 private:
  struct Entry {
    int costToEnd;
    int nextStepCost;
    // -1 at the goal.
    std::int16_t next;
    // The first wall of the other side on the way stands between these two; -1 without one.
    std::int16_t wallFrom, wallTo;
    bool closed;
  };

  void Touch();

  std::vector<Entry> entries_;
  int goal_ = -1, reached_ = 0;
  std::int64_t lastAccessFrame_ = -1;
  double lastAccessTime_ = 0;
};

}  // namespace GameModule
