#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Hands out rewards that were still waiting when the game ended.
class CheckStayGetRewardManager : public ToolModule::ManagerBase<CheckStayGetRewardManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace GameModule
