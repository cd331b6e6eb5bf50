/*
 * Switches the clash's views as the phases change and keeps the countdown running. Display turns
 * the clock's status into the one this player should see, SetStatus shows the views that belong to
 * it, and OnTick compares the two to notice a change. Between changes a tick merely rewrites the
 * times. The countdown follows the real phase, while the view it is written to follows shown_, and
 * the two differ for a player who hasn't qualified.
 */
#include "game/ui/events/WeeklyClashPanel.h"

#include "game/core/constants/Keys.h"
#include "game/data/records/FundData.h"
#include "game/data/records/SeasonData.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/ui/events/WeeklyClashPanel_BattleStatus.h"
#include "game/ui/events/WeeklyClashPanel_PreparationStatus.h"
#include "game/ui/events/WeeklyClashPanel_SettlementAndBattleStatus.h"
#include "game/ui/events/WeeklyClashPanel_SettlementStatus.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/lobby/SeasonPassEntranceBtn.h"

PANEL_CLASS(UIModule, WeeklyClashPanel);

namespace UIModule {

using GameModule::SeasonManager;

void WeeklyClashPanel::OnCreated() {
  // Whoever goes to exchange an artifact would find this over the lobby's page.
  EventManager::Instance().StartListening(Events::HeroCardPanelShowProp, this, [this] {
    // The listener is set up at creation, not in Show, so the event can also come while the panel
    // is hidden.
    if (IsShowing()) Hide();
  });
}

engine::Task<> WeeklyClashPanel::Show(PanelArgs args) {
  co_await WeeklyClashPanelComponents::Show(args);
  if (Wayfinch::TutorialManager::Instance().tutorialing) {
    UIManager::Instance()
        .ShowPanel(PathInArt(PanelPaths::WeeklyClashGuidePanel, PanelPaths::NewWeeklyClashGuidePanel))
        .Forget();
  }
  ShowPass();
  SetStatus(Display());
}

WeeklyClashPanel::Status WeeklyClashPanel::Display() {
  const SeasonManager& seasons = SeasonManager::Instance();
  const Status status = seasons.GetWeeklyClashStatus();
  // A player who qualifies during the battles gets Battle here from then on, and the next tick
  // switches the view without the panel being opened again.
  return status == Status::Battle && !seasons.IsEligibleForCurrentWeeklyClash() ? Status::Preparation : status;
}

// The pass of another season has nothing to do with this clash.
void WeeklyClashPanel::ShowPass() {
  const auto season = SeasonManager::Instance().GetCurrentWeeklyClashSeasonData();
  const auto pass = GameModule::FundManager::Instance().GetFundData(DataModule::FundType::SeasonPass);
  SeasonPassEntranceBtn* entrance = SeasonPassEntranceBtnNewSeasonPassEntranceBtn();
  entrance->placement = StrConstants::IAPPlacement::WeeklyClash;
  // The entrance needs a clash season, a pass, and the season id stored with the pass to be the
  // clash's own; if one of them fails, it is hidden.
  if (season && pass &&
      pass->GetExtraData<std::string>(StrConstants::FundExtraDataId::SeasonFundSeasonId) == season->seasonId) {
    entrance->Show({}).Forget();
  } else {
    entrance->Hide();
  }
}

void WeeklyClashPanel::SetStatus(Status status) {
  // Stored before the early return and before ShowTimes, which picks the view to write to by it.
  // OnTick compares with it as well, so a phase is set up once and not on each tick.
  shown_ = status;
  if (status == Status::NoClash) return Hide();
  const auto clash = SeasonManager::Instance().GetCurrentWeeklyClashData();
  const auto season = clash ? clash->GetSeason() : nullptr;
  // Both names are needed for the title; without them the label stays as it is.
  if (season && season->GetConfig() && clash->GetConfig()) {
    LabelTitle1()->SetText(season->GetConfig()->GetName() + " " + clash->GetConfig()->GetName());
  }
  const auto show = [](UIFramework::UIPanel* view, bool wanted) {
    if (wanted) {
      view->Show({}).Forget();
    } else if (view->IsShowing()) {
      view->Hide();
    }
  };
  show(WeeklyClashPanel_PreparationStatusPreparationStatus(), status == Status::Preparation);
  // This view frames both later phases, so two views are up at once: this one with the battles, or
  // this one with the settlement.
  show(WeeklyClashPanel_SettlementAndBattleStatusSettlementAndBattleStatus(), status != Status::Preparation);
  show(WeeklyClashPanel_BattleStatusBattleStatus(), status == Status::Battle);
  show(WeeklyClashPanel_SettlementStatusSettlementStatus(), status == Status::Settlement);
  ShowTimes();
}

void WeeklyClashPanel::OnTick() {
  // While the panel is closing, a change of phase must not show views in it again.
  if (!IsShowing() || IsShrinking()) return;
  if (const Status status = Display(); status != shown_) {
    SetStatus(status);
  } else {
    ShowTimes();
  }
}

void WeeklyClashPanel::ShowTimes() {
  constexpr int kStyle = 5;
  const SeasonManager& seasons = SeasonManager::Instance();
  const engine::DateTime now = TimeModule::TimeManager::Instance().GetNetworkTime();
  // Who hasn't qualified sees the view of the preparation during the battles, too.
  const Status status = seasons.GetWeeklyClashStatus();
  // In the battle phase an unqualified player therefore reads Season_EndsIn with the time to the
  // end of the battles, although the preparation view is up. Whatever is neither preparation nor
  // battle is counted down as settlement.
  const auto [key, left] = status == Status::Preparation
                               ? std::pair("Season_StartingIn", seasons.GetCurrentWeeklyClashBattleStartTime() - now)
                           : status == Status::Battle
                               ? std::pair("Season_EndsIn", seasons.GetCurrentWeeklyClashBattleEndTime() - now)
                               : std::pair("Season_Completingin", seasons.GetCurrentWeeklyClashRemainingTime());
  const std::string time = ToolModule::TimeSpanExtend::GetFormattedString(left, kStyle);
  const std::string sentence = GetLocalization(key, time);
  // The new art has the time in the phase's view.
  LabelHintText()->SetText(seasons.GetWeeklyClashStatusName() + (IsNewArt() ? "" : "\n" + sentence));
  // The preparation view gets the whole sentence, the shared view the bare time.
  if (shown_ == Status::Preparation) {
    WeeklyClashPanel_PreparationStatusPreparationStatus()->UpdateCountDown(sentence);
  } else {
    WeeklyClashPanel_SettlementAndBattleStatusSettlementAndBattleStatus()->UpdateCountDown(time);
  }
}

void WeeklyClashPanel::OnButtonExtendCloseBtnClicked() {
  WeeklyClashPanelComponents::OnButtonExtendCloseBtnClicked();
  Hide();
}

void WeeklyClashPanel::OnButtonExtendRewardPreviewBtnClicked() {
  WeeklyClashPanelComponents::OnButtonExtendRewardPreviewBtnClicked();
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::WeeklyClashRewardPreviewPanel, PanelPaths::NewWeeklyClashRewardPreviewPanel))
      .Forget();
}

}  // namespace UIModule
