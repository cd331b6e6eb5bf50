/*
 * Turns a path of tiles into world points by walking it once, leaving out the middles of straight
 * runs and tiles the graph doesn't know, and shifting later points by a hash instead of a random
 * generator.
 */
#include "game/battle/pathfinding/HexPathSmoother.h"

namespace GameModule::HexPathSmoother {
namespace {

std::uint32_t HashPathOffset(int seed, HexCoord coord, int pathIndex) {
  std::uint32_t h = static_cast<std::uint32_t>(seed);
  for (const int part : {coord.q, coord.r, pathIndex}) h = h * 397 ^ static_cast<std::uint32_t>(part);
  // The shifts keep the sign.
  const auto shifted = [&h](int bits) { return static_cast<std::uint32_t>(static_cast<std::int32_t>(h) >> bits); };
  h = (h ^ shifted(16)) * 0x7FEB352Du;
  h = (h ^ shifted(15)) * 0x846CA68Bu;
  h ^= shifted(16);
  return h & 0x7FFFFFFFu;
}

}  // namespace

void FillWaypoints(std::span<const HexCoord> path, const HexPathGraph& graph, const HexPathOutputOptions& options,
                   std::vector<engine::Vec3>& waypoints) {
  waypoints.clear();
  if (!options.generateWaypoints) return;
  const int count = static_cast<int>(path.size());
  for (int index = 0; index < count; ++index) {
    const bool inside = index > 0 && index + 1 < count;
    // Equal steps before and after mean no turn: in (0,0), (1,0), (2,0) the middle tile is
    // dropped. The first and last tiles have no such pair and stay.
    if (options.smoothPath && inside && path[index] - path[index - 1] == path[index + 1] - path[index]) continue;
    const HexNode* node = graph.TryGetNode(path[index]);
    if (!node) continue;
    engine::Vec3 point = node->WorldCenter;
    if (index > 0 && options.pathRandomOffset > 0) {
      const std::uint32_t hash = HashPathOffset(options.pathRandomSeed, path[index], index);
      // Ten bits for each axis: 0 gives a shift of -pathRandomOffset, 1023 gives
      // +pathRandomOffset.
      const float u = static_cast<float>(hash & 1023) * (1 / 1023.f);
      const float v = static_cast<float>((hash >> 10) & 1023) * (1 / 1023.f);
      point.x += (2 * u - 1) * options.pathRandomOffset;
      point.z += (2 * v - 1) * options.pathRandomOffset;
    }
    waypoints.push_back(point);
  }
}

}  // namespace GameModule::HexPathSmoother
