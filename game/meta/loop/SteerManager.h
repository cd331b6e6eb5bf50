#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Finds what tutorials point at in the world.
class SteerManager : public ToolModule::ManagerBase<SteerManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace GameModule
