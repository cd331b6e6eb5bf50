#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The panels that open one after another after a battle.
class PanelPopHandleManager : public ToolModule::ManagerBase<PanelPopHandleManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // Gathers what a battle of the arena has to tell.
  void GameEndPanelPopHandle() {}
  // The player is back in the lobby: the battle's rewards fly to their counters.
  void PanelPopPlay();
};

}  // namespace GameModule
