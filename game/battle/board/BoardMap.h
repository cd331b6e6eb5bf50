#pragma once

#include <string>
#include <vector>

#include "engine/base/Vec.h"
#include "game/battle/board/MapType.h"

namespace DataModule {
struct GlobalArenaInfo;
struct GlobalPolygonArenaInfo;
}  // namespace DataModule

namespace GameModule {

// The places of a board's tiles, as the tables describe them: whole columns 1.73 apart, two units from tile to tile.
// The player's half is z <= 0.
struct BoardMap {
  using MapType = DataModule::MapType;
  using Positions = std::vector<engine::Vec3>;

  MapType type = MapType::RectangleMap;
  // Half of what it measures.
  float mapMapSizeX = 10, mapMapSizeZ = 18;
  // Left out.
  Positions holes;
  // On a polygon map these belong to a side wherever they lie.
  Positions specialPlayerPos, specialEnemyPos;

  // The polygon's row is asked for polygon maps alone.
  static BoardMap Read(MapType type, const DataModule::GlobalArenaInfo& arena,
                       const DataModule::GlobalPolygonArenaInfo* polygon);

  // All places in the order in which tiles are made, from the middle outwards, holes included.
  Positions GetAllPos() const;
  bool IsHole(engine::Vec3 position) const;
  bool IsEnemy(engine::Vec3 position) const;

  // Where the camera may stand: within the arena's limits, "maxX,minX,maxZ,minZ", and so that the middle of its view
  // stays on the board.
  struct CameraLimits {
    float maxX, minX, maxZ, minZ;
  };
  CameraLimits LimitCamera(std::string_view arenaLimits) const;

  // "x,y,z;x,y,z"
  static Positions ReadPositions(std::string_view text);
};

}  // namespace GameModule
