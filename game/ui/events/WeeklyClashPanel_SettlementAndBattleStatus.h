#pragma once

#include "game/ui/bindings/WeeklyClashPanel_SettlementAndBattleStatusComponents.h"

namespace UIModule {

// The time that is left, above the battles and the rewards.
class WeeklyClashPanel_SettlementAndBattleStatus : public WeeklyClashPanel_SettlementAndBattleStatusComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBattleTitleBtnClicked() override;
  void UpdateCountDown(const std::string& text);
};

}  // namespace UIModule
