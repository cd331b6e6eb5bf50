#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Makes the tutorials ready, and opens features as the player goes on.
class FeatureUnlockManager : public ToolModule::ManagerBase<FeatureUnlockManager> {
 public:
  engine::Task<> Init() override;
};

}  // namespace GameModule
