// What every path query asks and answers.
#pragma once

#include <vector>

#include "engine/base/EnumNames.h"
#include "game/battle/pathfinding/HexMoveCosts.h"

namespace GameModule {

NAMED_ENUM(HexPathStatus,
           // The path reaches the end.
           Success,
           // The end is out of reach or the search was cut off: the path leads to the closest tile reached.
           Partial,
           // The path ends before the first wall of the other side that it would have to cross.
           BlockedByWall, Unreachable, InvalidStart,
           // No such tile, or it cannot be entered and no partial path is wanted.
           InvalidEnd,
           // The search limit was reached.
           Cancelled);
constexpr bool HasPath(HexPathStatus status) {
  return status <= HexPathStatus::BlockedByWall;
}

struct HexPathSearchOptions {
  bool allowPartialPath = false;
  bool returnBlockedByWall = true;
  // The most tiles to expand; the default limit when not above 0.
  int maxSearchNodeCount = 0;
  // Without it no wall is ever reported, and paths cross the other side's walls at their price.
  bool requireWallBlockInfo = true;
  // Status, cost and wall only.
  bool suppressPathOutput = false;

  bool WantsWallBlocks() const { return returnBlockedByWall && requireWallBlockInfo; }
};

struct HexPathOutputOptions {
  bool generateWaypoints = false;
  // Only the ends of straight runs.
  bool smoothPath = false;
  // Half the width of the square around a tile's centre in which its waypoint lies.
  float pathRandomOffset = 0;
  int pathRandomSeed = 0;
};

struct HexPathRequest {
  HexCoord Start, End;
  HexMoveCamp MoveCamp = HexMoveCamp::Player;
  HexPathSearchOptions SearchOptions;
  // For who wants a whole result.
  HexPathOutputOptions OutputOptions;
};

struct HexPathSummary {
  HexPathStatus Status = HexPathStatus::InvalidStart;
  // From the start to the path's last tile.
  int TotalCost = 0;
  // Meant only when HasWallBlock.
  PathWallBlockInfo WallBlock;
  bool HasWallBlock = false;
};

// An answer in lists that are reused from query to query.
struct HexPathResult : HexPathSummary {
  // From the start on; empty unless the status has a path.
  std::vector<HexCoord> PassedHexes;
  // For each of these tiles the cost from the start.
  std::vector<int> PrefixCosts;
  // As the request's output options shape them.
  std::vector<engine::Vec3> Waypoints;
};

}  // namespace GameModule
