#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

enum class GameEndPanelPopType { ClimbPanelEnd, ArenaUnLockEnd, LevelUpEnd, AllPanelEnd };

// What wants to open by itself after battles for an arena.
class PanelPops : public ToolModule::ManagerBase<PanelPops> {
 public:
  engine::Task<> Init() override { co_return; }

  // At the end of each battle, if showPanel says so; it hears whether the player has won. Of those with one group's
  // name only the first opens, yet all are asked.
  void RegisterPanelPop(GameEndPanelPopType type, std::function<bool(bool isVictory)> showPanel, std::string panelPath,
                        std::function<engine::Task<>()> showTask, std::string panelGroupName = {});

  // One end of a battle.
  class BattleEnd {
   public:
    explicit BattleEnd(bool isVictory) : isVictory_(isVictory) {}
    // They open when the lobby is back. Tells how many.
    int Queue(GameEndPanelPopType type, int priority);

   private:
    bool isVictory_;
    std::vector<std::string> groups_;
  };

 private:
  struct Pop {
    std::function<bool(bool isVictory)> showPanel;
    std::string panelPath;
    std::function<engine::Task<>()> showTask;
    std::string group;
  };
  std::map<GameEndPanelPopType, std::vector<Pop>> pops_;
};

}  // namespace GameModule
