#pragma once

#include <optional>

#include "engine/base/EventBus.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// Hands out what was won and has still to be shown: chests of completed arenas, chests and new cards of new levels. The
// newest chest comes first; after the last one comes a card.
class CheckStayGetRewardManager : public ToolModule::ManagerBase<CheckStayGetRewardManager> {
 public:
  engine::Task<> Init() override;

  // Gives the last card of those that wait. To a player who has all cards none of them is new.
  void GetLastCardAndShowPanel(bool ShowGetNewCardPanel);
  // The last card that waits; where none does, the chests.
  void GetNewCardAni();

 private:
  // An event with an argument asks for one chest alone.
  void ShowOpenBoxPanel(const engine::EventArgument& argument) { Run(!argument.Empty()).Forget(); }
  void OpenBoxPanelEnd() { _isOpenBoxPanelIng = false; }
  engine::Task<> Run(bool onlyOneChest);
  engine::Task<> HandOut(bool onlyOneChest);
  engine::Task<> OpenLastChest();

  bool _isOpenBoxPanelIng = false, running_ = false;
  // What was asked for meanwhile.
  std::optional<bool> again_;
};

}  // namespace GameModule
