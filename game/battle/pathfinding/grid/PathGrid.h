#pragma once

#include "engine/scene/Component.h"
#include "game/battle/pathfinding/HexPathfinder.h"

namespace GameModule {

// What the older movement walks on: a graph of its own, since the hex paths have none while their test flag is off.
// Walls are crossed at their price; the units find them along the path and break them.
class PathGrid {
 public:
  static PathGrid& Active();

  // The board must stay until the next scan.
  void Scan(const HexPathBoard& board);
  // Reads the tile at a position and its sides anew.
  void Update(engine::Vec3 position);
  // For the next path only: somebody stands there to strike, which is worth a detour of two tiles, however many do.
  void ApplyOccupancyPenalty(engine::Vec3 position);
  // The points to walk through, the end included; false without a way.
  bool FindPath(engine::Vec3 from, engine::Vec3 to, HexMoveCamp moveCamp, std::vector<engine::Vec3>& points);

 private:
  const HexPathBoard* board_ = nullptr;
  HexPathGraph graph_;
  HexMoveCostProfile costs_;
  HexPathfinder pathfinder_;
  std::vector<HexCoord> hexes_;
  // By node, for the next path; empty when nobody stands anywhere.
  std::vector<int> surcharges_;
};

// Tells the grid that something stands or stood where its object is.
class PathGridArea final : public engine::Component {
 public:
  void Apply();
};

}  // namespace GameModule
