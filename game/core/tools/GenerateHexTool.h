#pragma once

#include <vector>

#include "engine/base/Vec.h"

namespace ToolModule::GenerateHexTool {

// The centres of all hexagonal tiles inside the bounds, from the first one outwards, ring by ring. Neighbours are 2
// units apart; y stays as it is.
std::vector<engine::Vec3> GetAllPos(engine::Vec3 ori, float xMax, float zMax, float xMin, float zMin);
// A position as the tiles are told apart: with two decimals.
engine::Vec3 GetKey(engine::Vec3 ori);
void AddWillCreatHexPosToList(std::vector<engine::Vec3>& list, engine::Vec3 value);

}  // namespace ToolModule::GenerateHexTool
