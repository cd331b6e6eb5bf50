/*
 * Tells the player how many wins are still needed to enter the clash; Show writes the wins once,
 * while UpdateCountDown is called by WeeklyClashPanel on its ticks and rechecks eligibility each
 * time.
 */
#include "game/ui/events/WeeklyClashPanel_PreparationStatus.h"

#include "engine/base/Format.h"
#include "game/core/tools/StringExtend.h"
#include "game/data/records/SeasonData.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/events/WeeklyClashGuidePanel.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, WeeklyClashPanel_PreparationStatus);

namespace UIModule {

using GameModule::SeasonManager;

engine::Task<> WeeklyClashPanel_PreparationStatus::Show(PanelArgs args) {
  constexpr engine::Colour kRed = engine::Colour::Rgb(0xff0000), kGreen = engine::Colour::Rgb(0x00ff00);
  co_await WeeklyClashPanel_PreparationStatusComponents::Show(args);
  const auto clash = SeasonManager::Instance().GetCurrentWeeklyClashData();
  // Without a clash the wins count as 0. If 3 were needed, 2 wins would read "2/3" in red and 3
  // wins "3/3" in green.
  const int won = clash ? clash->requirementStatusBattleNumber : 0, needed = SeasonManager::needBattleNumber();
  LabelRequirementsText()->SetText(GetLocalization(
      "Season_WinMatchesOrPurchase", ToolModule::StringExtend::AddConditionalColor(
                                         engine::Format("{0}/{1}", won, needed), won >= needed, kGreen, kRed)));
  ObjectWeeklyClashUnlockCountDownBG()->SetActive(IsNewArt());
}

void WeeklyClashPanel_PreparationStatus::UpdateCountDown(const std::string& text) {
  // The text comes as a finished sentence, already localized by the caller, and is shown as it
  // stands.
  LabelWeeklyClashUnlockCountDownText()->SetText(text);
  // The pass, which can be bought over this view, lets in too.
  ObjectRequirementsText2()->SetActive(SeasonManager::Instance().IsEligibleForCurrentWeeklyClash());
}

void WeeklyClashPanel_PreparationStatus::OnButtonExtendRequirementsBtnClicked() {
  WeeklyClashPanel_PreparationStatusComponents::OnButtonExtendRequirementsBtnClicked();
  WeeklyClashGuidePanel::ShowSchedule();
}

}  // namespace UIModule
