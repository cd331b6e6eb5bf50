#pragma once

#include <string>
#include <string_view>

#include "engine/base/Vec.h"

namespace DataModule {

// Tiles of the main city are known by where they lie: "x_y_z", with two decimals at the most.
std::string ToPositionKey(engine::Vec3 position);
engine::Vec3 FromPositionKey(std::string_view key);

}  // namespace DataModule
