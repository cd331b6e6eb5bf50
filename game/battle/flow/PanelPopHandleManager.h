#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

enum class GameEndPanelPopType { ClimbPanelEnd, ArenaUnLockEnd, LevelUpEnd, AllPanelEnd };

// Gathers what opens by itself after a battle for an arena, and lets it open when the player is back in the lobby.
class PanelPopHandleManager : public ToolModule::ManagerBase<PanelPopHandleManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // At the end of each battle, if showPanel says so; of those with one group's name only the first.
  void RegisterPanelPop(GameEndPanelPopType type, std::function<bool()> showPanel, std::string panelPath,
                        std::function<engine::Task<>()> showTask, std::string panelGroupName = {});
  // A battle's result is about to be shown. What it changed tells BattleGameManager::battleResult.settlement.
  void GameEndPanelPopHandle();
  // The player is back in the lobby: the rewards fly to their counters, then the panels open.
  engine::Task<> PanelPopPlay();

 private:
  struct Pop {
    std::function<bool()> showPanel;
    std::string panelPath;
    std::function<engine::Task<>()> showTask;
    std::string group;
  };
  void Queue(GameEndPanelPopType type, int priority, std::vector<std::string>& groups);
  void QueueTrophyRoad();
  void QueueLevelUp();

  std::map<GameEndPanelPopType, std::vector<Pop>> pops_;
};

}  // namespace GameModule
