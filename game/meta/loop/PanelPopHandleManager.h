#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The panels that open one after another after a battle.
class PanelPopHandleManager : public ToolModule::ManagerBase<PanelPopHandleManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // Gathers what a battle of the arena has to tell.
  void GameEndPanelPopHandle() {}
};

}  // namespace GameModule
