#pragma once

#include <array>

#include "game/battle/board/HexCoord.h"

namespace GameModule {

// The orders in which the rules go round a tile. Often the first side that fits wins, and results are told in this
// order, so none of them stands for another.
namespace HexSides {

using Order = std::array<WallType, kHexSides>;

// By column from the left, each upper side before the lower ones: camps, ticks and floods.
constexpr Order Columns{WallType::LeftUp,   WallType::Up,   WallType::RightUp,
                        WallType::LeftDown, WallType::Down, WallType::RightDown};
// Neighbours: lists, what may be opened, where walls are decided.
constexpr Order Links{WallType::LeftUp, WallType::RightUp,  WallType::Up,
                      WallType::Down,   WallType::LeftDown, WallType::RightDown};
// Lists of a tile's walls.
constexpr Order Walls{WallType::LeftUp,   WallType::RightUp,   WallType::Up,
                      WallType::LeftDown, WallType::RightDown, WallType::Down};
// Round the tile: positions of a new board, coordinates.
constexpr Order Clockwise{WallType::LeftUp,    WallType::Up,   WallType::RightUp,
                          WallType::RightDown, WallType::Down, WallType::LeftDown};
// Round the tile from another side on: who stands where.
constexpr Order Occupancy{WallType::LeftDown, WallType::LeftUp,    WallType::Up,
                          WallType::RightUp,  WallType::RightDown, WallType::Down};
// Steps by coordinate, there and back along each axis.
constexpr Order Axes{WallType::RightUp, WallType::LeftDown,  WallType::Up,
                     WallType::Down,    WallType::RightDown, WallType::LeftUp};
// What stands in a unit's way, straight ahead and back first.
constexpr Order Obstacles{WallType::Up,       WallType::Down,    WallType::LeftUp,
                          WallType::LeftDown, WallType::RightUp, WallType::RightDown};
// Who takes a special tile.
constexpr Order Takers{WallType::LeftDown, WallType::Down, WallType::RightDown,
                       WallType::LeftUp,   WallType::Up,   WallType::RightUp};

}  // namespace HexSides

}  // namespace GameModule
