// The board as the path-finding sees it: a plain snapshot of each tile, read again only when the tile was reported
// changed. Nothing else of the battle is known to the path graph, the searches and their caches.
#pragma once

#include <array>
#include <vector>

#include "game/battle/board/HexCoord.h"

namespace GameModule {

// The side that moves.
enum class HexMoveCamp : std::uint8_t { Player, Enemy };

constexpr HexMoveCamp OtherCamp(HexMoveCamp camp) {
  return camp == HexMoveCamp::Player ? HexMoveCamp::Enemy : HexMoveCamp::Player;
}

// The standing wall on one side of a tile. A dead, hidden or missing wall is None.
enum class HexWallState : std::uint8_t { None, Player, Enemy };

constexpr HexWallState WallOf(HexMoveCamp camp) {
  return camp == HexMoveCamp::Player ? HexWallState::Player : HexWallState::Enemy;
}

struct HexNode {
  HexCoord Coord;
  engine::Vec3 WorldCenter;
  bool IsOpened = false;
  bool IsDestroy = false;
  bool HasArchitecture = false;
  bool IsEnemyHex = false;
  bool ShouldHasWall = false;
  // The tile's own six walls, by WallType.
  std::array<HexWallState, kHexSides> Walls{};

  bool IsEmptyHex() const { return IsOpened && !IsDestroy && !HasArchitecture; }
  bool IsRuinHex() const { return IsOpened && IsDestroy && !HasArchitecture; }
  bool HasWallOf(HexMoveCamp camp) const {
    for (const HexWallState wall : Walls) {
      if (wall == WallOf(camp)) return true;
    }
    return false;
  }
};

class HexPathBoard {
 public:
  virtual ~HexPathBoard() = default;

  // Every tile, in the order in which ties between equally cheap paths are to fall.
  virtual void ReadTiles(std::vector<HexNode>& tiles) const = 0;
  // The tile as it is now; false when there is none.
  virtual bool ReadTile(HexCoord coord, HexNode& tile) const = 0;

  HexWallState ReadWall(HexWall wall) const {
    HexNode tile;
    return ReadTile(wall.Hex, tile) ? tile.Walls[static_cast<int>(wall.Side)] : HexWallState::None;
  }
};

}  // namespace GameModule
