#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Offers packs at the right moment.
class PacksTipManager : public ToolModule::ManagerBase<PacksTipManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace GameModule
