#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/data/tables/TrainingHexConfig.h"

namespace GameModule {

// What a guided battle prescribes of its board; everything else is drawn as in any battle.
struct FixedHexLayout {
  std::optional<DataModule::MapType> mapShape;
  // Two places, "x,y,z;x,y,z", the player's first; empty for those of the first arena.
  std::string mainTowerPos;
  std::vector<DataModule::TrainingHexConfig> hexes;
  // Where the camera may stand, "maxX,minX,maxZ,minZ", and after a ":" the event that ends this.
  std::string cameraLimitBounds;

  const DataModule::TrainingHexConfig* Find(engine::Vec3 position) const {
    for (const auto& hex : hexes) {
      if (hex.position == position) return &hex;
    }
    return nullptr;
  }
};

}  // namespace GameModule
