#pragma once

#include "game/ui/bindings/WeeklyClashPanel_BattleStatusComponents.h"
#include "game/ui/events/BoardRequest.h"

namespace UIModule {

// The battles of the clash, with its boards.
class WeeklyClashPanel_BattleStatus : public WeeklyClashPanel_BattleStatusComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnButtonExtendPVPBtnClicked() override;

 private:
  void Load(int index);
  void ShowTop(const std::vector<BoardRequest::Record>& top);
  void ShowOwn(const BoardRequest::Record& own);
  void UpdateRemainingBattleText();

  BoardRequest request_;
  std::vector<BoardRequest::Record> top_;
  // The player's on the board that was asked for last; below 1 until it is known.
  int playerRank = -1;
  // The boards whose places are seen.
  int topOf_ = 0, ownOf_ = 0;
};

}  // namespace UIModule
