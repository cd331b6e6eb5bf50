#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The panels that open one after another after a battle.
class PanelPopHandleManager : public ToolModule::ManagerBase<PanelPopHandleManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // Gathers what a battle of the arena has to tell.
  void GameEndPanelPopHandle() {}
  // Tells it, back in the lobby; then what was won flies to its counters. There is nothing to tell yet.
  void PanelPopPlay();
};

}  // namespace GameModule
