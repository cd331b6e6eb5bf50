#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The player's balances.
class UserResourcesManager : public ToolModule::ManagerBase<UserResourcesManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace GameModule
