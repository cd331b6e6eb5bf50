#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Gathers what opens by itself after a battle for an arena, see PanelPops, and lets it open when the player is back in
// the lobby.
class PanelPopHandleManager : public ToolModule::ManagerBase<PanelPopHandleManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // A battle's result is about to be shown. What it changed tells BattleGameManager::battleResult.settlement.
  void GameEndPanelPopHandle();
  // The player is back in the lobby: the rewards fly to their counters, then the panels open.
  engine::Task<> PanelPopPlay();

 private:
  void QueueTrophyRoad();
  void QueueLevelUp();
};

}  // namespace GameModule
