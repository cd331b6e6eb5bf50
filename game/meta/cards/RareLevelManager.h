#pragma once

#include <string>

#include "engine/base/Colour.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/tables/Enums.h"

namespace GameModule {

// How rarities are called and coloured. Both raise an ArgumentOutOfRange for what is none.
class RareLevelManager : public ToolModule::ManagerBase<RareLevelManager> {
 public:
  engine::Task<> Init() override { co_return; }

  std::string GetRareName(DataModule::RareLevel rareLevel) const;
  engine::Colour GetRareColor(DataModule::RareLevel rareLevel) const;
};

}  // namespace GameModule
