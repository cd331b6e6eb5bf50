/*
 * Frames both the battles and the settlement with the time that is left, which WeeklyClashPanel
 * hands over as bare text without a sentence around it, and opens the schedule from its title
 * button.
 */
#include "game/ui/events/WeeklyClashPanel_SettlementAndBattleStatus.h"

#include "game/ui/events/WeeklyClashGuidePanel.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, WeeklyClashPanel_SettlementAndBattleStatus);

namespace UIModule {

engine::Task<> WeeklyClashPanel_SettlementAndBattleStatus::Show(PanelArgs args) {
  co_await WeeklyClashPanel_SettlementAndBattleStatusComponents::Show(args);
  ObjectBattleTitleBG()->SetActive(IsNewArt());
}

void WeeklyClashPanel_SettlementAndBattleStatus::UpdateCountDown(const std::string& text) {
  LabelCountDownText()->SetText(text);
}

void WeeklyClashPanel_SettlementAndBattleStatus::OnButtonExtendBattleTitleBtnClicked() {
  WeeklyClashPanel_SettlementAndBattleStatusComponents::OnButtonExtendBattleTitleBtnClicked();
  WeeklyClashGuidePanel::ShowSchedule();
}

}  // namespace UIModule
