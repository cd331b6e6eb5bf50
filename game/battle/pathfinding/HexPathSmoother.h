#pragma once

#include <span>

#include "game/battle/pathfinding/HexPathRequest.h"

namespace GameModule::HexPathSmoother {

// Empties the list and fills it with the points to walk through: tile centres, or with smoothPath only the ends of
// straight runs. All but the first are scattered by a hash of seed, tile and place, so that units of different seeds do
// not walk in single file, and the same path always gives the same points.
void FillWaypoints(std::span<const HexCoord> path, const HexPathGraph& graph, const HexPathOutputOptions& options,
                   std::vector<engine::Vec3>& waypoints);

}  // namespace GameModule::HexPathSmoother
