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
  void ShowBoard(const BoardRequest::Board& board);
  void UpdateRemainingBattleText();

  BoardRequest request_;
  BoardRequest::Board board_;
  // When the player could first see it whole.
  double shownAt_ = 0;
  bool hasBoard_ = false;
  int shownBoard_ = 0;
};

}  // namespace UIModule
