/*
 * Reads a board's size, holes and special tiles from table text and answers questions about its
 * tiles. Read fills the map, either from a polygon arena or from the arena's entry for the map
 * type, and the other methods only look at it. GetAllPos gives all tiles within the bounds, holes
 * included, so callers must ask IsHole themselves, as LimitCamera does.
 */
#include "game/battle/board/BoardMap.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/core/tools/GenerateHexTool.h"
#include "game/core/tools/StringTool.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalPolygonArenaInfo.h"

namespace GameModule {

using engine::Split;
using engine::Vec3;
using ToolModule::StringTool::ToFloat;

namespace {

bool Contains(const BoardMap::Positions& positions, Vec3 position) {
  return std::find(positions.begin(), positions.end(), position) != positions.end();
}

}  // namespace

BoardMap::Positions BoardMap::ReadPositions(std::string_view text) {
  Positions positions;
  for (const auto entry : Split(text, ';')) {
    const auto numbers = Split(entry, ',');
    // Entries without exactly three numbers are dropped, so "1,0,2;;3,0,4" gives two positions.
    if (numbers.size() == 3) positions.push_back({ToFloat(numbers[0]), ToFloat(numbers[1]), ToFloat(numbers[2])});
  }
  return positions;
}

BoardMap BoardMap::Read(MapType type, const DataModule::GlobalArenaInfo& arena,
                        const DataModule::GlobalPolygonArenaInfo* polygon) {
  BoardMap map;
  map.type = type;
  std::string_view size;
  if (polygon) {
    size = polygon->arenaMapSize;
    map.holes = ReadPositions(polygon->mapExcludingHexPos);
    const auto sides = Split(polygon->specialPos, ':');
    map.specialPlayerPos = ReadPositions(sides[0]);
    // The player's tiles stand before the colon and the enemy's after it. Without a colon the
    // enemy has none.
    if (sides.size() > 1) map.specialEnemyPos = ReadPositions(sides[1]);
  } else {
    // The text has one size for each map type, in the order of the enum's values. A type without
    // its size makes at() throw.
    size = Split(arena.arenaMapSize, ';').at(static_cast<std::size_t>(type));
    if (type == MapType::BridgeMap) map.holes = ReadPositions(arena.mapExcludingHexPos);
    if (type == MapType::CircleMap) map.holes = {{0, 0, 0}};
  }
  const auto sizes = Split(size, ',');
  // Half sizes, measured from the middle: 10 covers x from -10 to 10.
  map.mapMapSizeX = ToFloat(sizes.at(0));
  map.mapMapSizeZ = ToFloat(sizes.at(1));
  return map;
}

BoardMap::Positions BoardMap::GetAllPos() const {
  // Without the lowest row, both halves have as many tiles.
  const auto isInside = [this](Vec3 at) {
    if (std::abs(at.x) > mapMapSizeX || std::abs(at.z) > mapMapSizeZ) return false;
    constexpr float kHalfColumn = 1.7320508f / 2;
    // The circle takes tiles up to half a column past its radius: for 10 that is just under
    // 10.866. Other boards lose the row at the very bottom.
    return type == MapType::CircleMap ? at.Length() < mapMapSizeZ + kHalfColumn : at.z != -mapMapSizeZ;
  };
  return ToolModule::GenerateHexTool::GetAllPos({}, isInside);
}

bool BoardMap::IsHole(Vec3 position) const {
  return Contains(holes, position);
}

BoardMap::CameraLimits BoardMap::LimitCamera(std::string_view arenaLimits) const {
  // The middle of the view lies so far before the camera.
  constexpr float kAhead = 17.32f;
  const auto limits = Split(arenaLimits, ',');
  // The bounds start inside out, so the first tile that is no hole sets all four.
  CameraLimits board{-1e9f, 1e9f, -1e9f, 1e9f};
  for (const Vec3 tile : GetAllPos()) {
    if (IsHole(tile)) continue;
    // The camera stands behind what it shows: to look at a tile at z = 20 it has to be at 2.68.
    board = {std::max(board.maxX, tile.x), std::min(board.minX, tile.x), std::max(board.maxZ, tile.z - kAhead),
             std::min(board.minZ, tile.z - kAhead)};
  }
  // The stricter of the arena's and the board's limit wins on each side. The text must give four
  // numbers in the order max x, min x, max z, min z.
  return {std::min(ToFloat(limits.at(0)), board.maxX), std::max(ToFloat(limits.at(1)), board.minX),
          std::min(ToFloat(limits.at(2)), board.maxZ), std::max(ToFloat(limits.at(3)), board.minZ)};
}

bool BoardMap::IsEnemy(Vec3 position) const {
  // Asked first, so a special player tile stays the player's even in the upper half.
  if (Contains(specialPlayerPos, position)) return false;
  // The row at z = 0 is the player's, except on the circle, where its left half is the enemy's.
  return position.z > 0 || Contains(specialEnemyPos, position) ||
         (type == MapType::CircleMap && position.z == 0 && position.x < 0);
}

}  // namespace GameModule
