#pragma once

#include <string>

#include "engine/base/Colour.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/tables/Enums.h"

namespace GameModule {

// How rarities are called, coloured and lit. All raise an ArgumentOutOfRange for what is none.
class RareLevelManager : public ToolModule::ManagerBase<RareLevelManager> {
 public:
  engine::Task<> Init() override { co_return; }

  std::string GetRareName(DataModule::RareLevel rareLevel) const;
  engine::Colour GetRareColor(DataModule::RareLevel rareLevel) const;
  // What is seen behind a card, for engine::Skeletal; and the effect of the board when it rises.
  static std::string GetLightPath(DataModule::RareLevel rareLevel);
  static std::string GetBuffPath(DataModule::RareLevel rareLevel);
};

}  // namespace GameModule
