#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// What the lobby does after a battle.
class GameReadyManager : public ToolModule::ManagerBase<GameReadyManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // While rewards fly to their counters.
  bool isAnimation = false;
};

}  // namespace GameModule
