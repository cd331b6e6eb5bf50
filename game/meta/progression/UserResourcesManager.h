#pragma once

#include "engine/base/BigInt.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The player's balances.
class UserResourcesManager : public ToolModule::ManagerBase<UserResourcesManager> {
 public:
  engine::Task<> Init() override { co_return; }

  engine::BigInt Trophy() const;
  // Divine crystals.
  engine::BigInt Crystal() const;
};

}  // namespace GameModule
