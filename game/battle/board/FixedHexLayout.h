#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/battle/board/MapType.h"
#include "game/data/tables/TrainingHexConfig.h"

namespace DataModule {
struct GlobalTrainingMapInfo;
}

namespace GameModule {

// What a guided battle prescribes of its board; everything else is drawn as in any battle.
struct FixedHexLayout {
  std::optional<DataModule::MapType> mapShape;
  // Two places, "x,y,z;x,y,z", the player's first; empty for those of the first arena.
  std::string mainTowerPos;
  std::vector<DataModule::TrainingHexConfig> hexes;
  // Where the camera may stand, "maxX,minX,maxZ,minZ", and after a ":" the event that ends this.
  std::string cameraLimitBounds;
  // "TRUE", and after a ":" places; without any it is every place.
  std::string dragonKnightConfig;

  // A row may have several lists of tiles; this is the one that holds.
  static FixedHexLayout Read(const DataModule::GlobalTrainingMapInfo& row, std::string_view hexConfigs);

  // The last one for a place holds.
  const DataModule::TrainingHexConfig* Find(engine::Vec3 position) const;
  // Whatever was drawn for this tile, a dragon knight comes out of it.
  bool BringsDragonKnight(engine::Vec3 position) const;
};

}  // namespace GameModule
