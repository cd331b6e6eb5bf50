#pragma once

#include <functional>
#include <vector>

#include "engine/base/Vec.h"

namespace ToolModule::GenerateHexTool {

// The centres of all hexagonal tiles inside the bounds, from the first one outwards, ring by ring. Neighbours are 2
// units apart; y stays as it is.
std::vector<engine::Vec3> GetAllPos(engine::Vec3 ori, float xMax, float zMax, float xMin, float zMin);
// The same for any shape; what lies behind a place outside of it is reached round that place or not at all.
std::vector<engine::Vec3> GetAllPos(engine::Vec3 ori, const std::function<bool(engine::Vec3)>& isInside);
// A position as the tiles are told apart: with two decimals.
engine::Vec3 GetKey(engine::Vec3 ori);
void AddWillCreatHexPosToList(std::vector<engine::Vec3>& list, engine::Vec3 value);

}  // namespace ToolModule::GenerateHexTool
