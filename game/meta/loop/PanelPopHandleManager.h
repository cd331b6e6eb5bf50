#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The panels that open one after another after a battle.
class PanelPopHandleManager : public ToolModule::ManagerBase<PanelPopHandleManager> {
 public:
  engine::Task<> Init() override { co_return; }
};

}  // namespace GameModule
