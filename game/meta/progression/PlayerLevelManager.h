#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// What the marks of the experience bar bring: 1 coins, 2 gems.
class PlayerLevelManager : public ToolModule::ManagerBase<PlayerLevelManager> {
 public:
  engine::Task<> Init() override;
  // Draws it where nothing was drawn yet.
  void InitExpConfigData();
  // Draws it anew.
  void UpdateExpConfigData();
};

}  // namespace GameModule
