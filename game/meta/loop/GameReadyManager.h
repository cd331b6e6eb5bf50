#pragma once

#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/RewardConfig.h"

namespace GameModule {

// What the lobby does after a battle.
class GameReadyManager : public ToolModule::ManagerBase<GameReadyManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // While rewards fly to their counters.
  bool isAnimation = false;
  void DoAnimation(RewardConfig cofig, bool isVictory) {}
};

}  // namespace GameModule
