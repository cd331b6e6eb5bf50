#pragma once

#include "game/data/tables/BasePropertyTemp.h"
#include "game/data/tables/Enums.h"

namespace DataModule {

struct GlobalArchitectureInfo;

struct ArchitecturePropertyTemp : BasePropertyTemp {
  // Throws when a formula of the row can't be evaluated.
  ArchitecturePropertyTemp(const GlobalArchitectureInfo& info, int cardLevel, RareLevel rareLevel);

  std::string type;
  // Milliseconds between two units, shots or payments.
  float spawnTime = 0;
  int attack = 0;
  float range = 0;
  std::string roleID, cardID;
  float defenceRatio = 0;
};

}  // namespace DataModule
