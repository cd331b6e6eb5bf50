#pragma once

#include <compare>
#include <cstddef>
#include <cstdint>
#include <functional>

#include "engine/base/EnumNames.h"
#include "engine/base/Vec.h"

namespace GameModule {

// The axial coordinate of a flat-topped tile: q counts columns to the right, r tiles up within a column. Ordered by q,
// then by r.
struct HexCoord {
  std::int32_t q = 0, r = 0;

  constexpr HexCoord operator+(HexCoord o) const { return {q + o.q, r + o.r}; }
  constexpr HexCoord operator-(HexCoord o) const { return {q - o.q, r - o.r}; }
  constexpr auto operator<=>(const HexCoord&) const = default;
};

constexpr int HexDistance(HexCoord a, HexCoord b) {
  const auto abs = [](int value) { return value < 0 ? -value : value; };
  return (abs(a.q - b.q) + abs(a.r - b.r) + abs(a.q + a.r - b.q - b.r)) / 2;
}

// A side of a tile, and the wall that may stand on it.
NAMED_ENUM_OF(WallType, std::uint8_t, LeftUp, Up, RightUp, LeftDown, Down, RightDown);
constexpr int kHexSides = 6;

// The same side as the tile beyond it sees it.
constexpr WallType Opposite(WallType side) {
  return static_cast<WallType>(kHexSides - 1 - static_cast<int>(side));
}

// From a tile to the one beyond this side.
constexpr HexCoord Across(WallType side) {
  constexpr HexCoord steps[kHexSides] = {{-1, 1}, {0, 1}, {1, 0}, {-1, 0}, {0, -1}, {1, -1}};
  return steps[static_cast<int>(side)];
}

// Names a wall by its tile and the side of that tile it stands on. Never dangles: a wall that has fallen reads as
// absent.
struct HexWall {
  HexCoord Hex;
  WallType Side = WallType::LeftUp;

  constexpr bool operator==(const HexWall&) const = default;
};

// The tile that holds a point. Halves go to the even side, so that a point on an edge always belongs to the same tile.
HexCoord HexCoordAt(engine::Vec3 position);
// The mathematical centre. The tiles of a board stand at positions rounded to hundredths: read theirs where it matters.
engine::Vec3 HexCentre(HexCoord coord);

// The direction in which a side faces, as x and z of a unit vector.
constexpr engine::Vec2 Outwards(WallType side) {
  constexpr float sin60 = 0.8660254f;
  constexpr engine::Vec2 directions[kHexSides] = {{-sin60, .5f},  {0, 1},  {sin60, .5f},
                                                  {-sin60, -.5f}, {0, -1}, {sin60, -.5f}};
  return directions[static_cast<int>(side)];
}

// Where the wall on a side of the tile at this centre stands.
constexpr engine::Vec3 WallPosition(engine::Vec3 tileCentre, WallType side) {
  const engine::Vec2 offset = Outwards(side) * 0.9f;
  return {tileCentre.x + offset.x, -1, tileCentre.z + offset.y};
}

}  // namespace GameModule

template <>
struct std::hash<GameModule::HexCoord> {
  std::size_t operator()(GameModule::HexCoord coord) const noexcept {
    return (static_cast<std::uint32_t>(coord.q) << 16) | (static_cast<std::uint32_t>(coord.r) & 0xFFFF);
  }
};
