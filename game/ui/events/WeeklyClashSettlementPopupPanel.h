#pragma once

#include "game/ui/bindings/WeeklyClashSettlementPopupPanelComponents.h"

namespace UIModule {

// Greets the player after a clash or a season. Opened with the names of season and clash, the places in the clash and
// in the season, the scores of both, the reward, and whether it is about the clash.
class WeeklyClashSettlementPopupPanel : public WeeklyClashSettlementPopupPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendClaimBtnClicked() override;

 private:
  void ShowAnimation();
  void Claim();

  bool isWeeklyClash = false;
  int playerRank = 0;
  // Of the clash or the season; another one may have begun when the player claims.
  std::string id_;
};

}  // namespace UIModule
