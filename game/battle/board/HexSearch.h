#pragma once

#include <map>
#include <span>
#include <vector>

#include "engine/task/Task.h"
#include "game/battle/board/HexCoord.h"

namespace engine {
class SceneObject;
}

namespace GameModule {

// Ways over the board that count tiles alone. Units walk by the hex paths, which know what a step costs; this serves
// tools and scenes that only ask how far it is.
struct HexSearch {
  struct Way {
    // Steps; -1 without a way.
    int length = -1;
    // From the first tile to the last.
    std::vector<HexCoord> path;
  };
  struct Target {
    engine::SceneObject* object = nullptr;
    Way way;
  };
  using Objects = std::span<engine::SceneObject* const>;

  // Over closed land where that is enough, and over opened land only where it is needed.
  static Way FindPath(HexCoord start, HexCoord end);
  // Both must be over a tile.
  static Way FindPath(const engine::SceneObject* startObj, const engine::SceneObject* endObj);
  // The target with the shortest way, the first of equal ones; those farther off in a straight line don't count.
  static Target FindNearestWithinDistance(const engine::SceneObject* sourceObj, Objects targetObjs,
                                          float maxStraightDistance);
  // The same for each of a group, and back. Who has no way to any other is left out.
  using Pairs = std::map<engine::SceneObject*, Target>;
  static std::pair<Pairs, Pairs> FindMutualNearest(Objects groupA, Objects groupB, float maxStraightDistance);

  // From each tile to each other one that is so many steps away at the most, over whatever stands there. Takes some
  // frames.
  using AllWays = std::map<HexCoord, std::map<HexCoord, Way>>;
  static engine::Task<AllWays> PrecomputeAllDistances(int maxDistance);
  // How much a tile is in the way: a building of the opponent most of all, but less than no tile.
  static int CalculateHexCost(HexCoord coord);
};

}  // namespace GameModule
