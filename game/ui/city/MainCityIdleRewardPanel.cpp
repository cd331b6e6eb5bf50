/*
 * Shows the city's idle rewards and hands them over, plain or doubled after a video. UpdateUI runs
 * on Show and on ticks until the panel shrinks, and it draws the reward cells only when the
 * amounts differ from shown_. Both buttons end in Claim, which takes the rewards and hides the
 * panel.
 */
#include "game/ui/city/MainCityIdleRewardPanel.h"

#include <algorithm>

#include "game/core/constants/Keys.h"
#include "game/core/constants/SharedTexts.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/TimeSpanExtend.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/RewardedVideo.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, MainCityIdleRewardPanel);

namespace UIModule {

using GameModule::HomelLandCtrlNew;

// An empty list and a first amount of 0 both count as nothing to claim.
static bool AnythingToClaim() {
  const auto& rewards = HomelLandCtrlNew::Instance().IdleRewards();
  return !rewards.empty() && rewards.begin()->second > 0;
}

void MainCityIdleRewardPanel::OnCreated() {
  SetTweenRoot(ObjectTop());
  // Has to be read before the first UpdateUI, which switches the same object on and off; later its
  // state no longer tells whether this art has the button.
  hasVideo_ = ObjectAd()->ActiveSelf();
}

engine::Task<> MainCityIdleRewardPanel::Show(PanelArgs args) {
  co_await MainCityIdleRewardPanelComponents::Show(std::move(args));
  // Forgetting the last amounts makes UpdateUI fill the cells again, even if the numbers are the
  // same as at the last opening.
  shown_.clear();
  UpdateUI();
}

void MainCityIdleRewardPanel::Hide() {
  MainCityIdleRewardPanelComponents::Hide();
  // Brings back the city page's widgets: UpgradeMainTowerPanel listens for this and fades its
  // group in.
  EventManager::Instance().TriggerEvent(Events::UpgradeUIGroupShowOrHide, true);
}

void MainCityIdleRewardPanel::UpdateUI() {
  HomelLandCtrlNew& city = HomelLandCtrlNew::Instance();
  city.CheckIdleReward();
  if (const auto timer = TimeModule::TimeManager::Instance().GetTimer(StrConstants::TimerKeys::MainCityIdleTimer)) {
    const auto cap = ToolModule::TimeSpanExtend::GetFormattedString(timer->TargetEndTime - timer->StartTime, 5);
    LabelIdleTime()->SetText(engine::Format("<color=#57E823>{0}</color>/{1}", timer->GetFormattedElapsedTime(5), cap));
    const double full = (timer->TargetEndTime - timer->StartTime).TotalMinutes();
    // A span below one minute counts as one, which keeps the division away from zero. With 120 of
    // 480 minutes gone the bar is filled to 0.25, and past the end the clamp holds it at 1.
    const double share = timer->GetElapsedTime().TotalMinutes() / std::max(full, 1.);
    ImageTimeFill()->SetFill(static_cast<float>(std::clamp(share, 0., 1.)));
  }
  ObjectClaim()->SetActive(AnythingToClaim());
  ObjectIdleSoon()->SetActive(!AnythingToClaim());
  ObjectRewards()->SetActive(AnythingToClaim());
  ObjectButtons()->SetActive(AnythingToClaim());
  ObjectAd()->SetActive(hasVideo_ && AnythingToClaim());
  std::string amounts;
  for (const auto& [id, amount] : city.IdleRewards()) amounts += id + ":" + std::to_string(amount) + ";";
  // The amounts as text, such as "a:5;b:7;", stand for what the cells show. The exchange stores
  // the new text and compares the old one, so a tick without change stops here.
  if (std::exchange(shown_, amounts) == amounts) return;
  auto reward = city.IdleRewards().begin();
  // There are two cells: one without a reward is hidden, and a third reward would not be shown.
  for (RewardItemUI* cell : {RewardItemUINewRewardItemUI1(), RewardItemUINewRewardItemUI2()}) {
    const bool any = reward != city.IdleRewards().end();
    cell->Object().SetActive(any);
    if (!any) continue;
    cell->UpdateInfo(std::make_shared<GameModule::RewardConfigSingle>(
        reward->first, std::vector<std::string>{std::to_string(reward->second)}));
    ++reward;
  }
}

void MainCityIdleRewardPanel::OnButtonExtendClaimClicked() {
  if (IsPlayTween() || !AnythingToClaim()) return;
  MainCityIdleRewardPanelComponents::OnButtonExtendClaimClicked();
  Claim(false);
}

void MainCityIdleRewardPanel::OnButtonExtendAdClicked() {
  if (IsPlayTween() || !AnythingToClaim()) return;
  MainCityIdleRewardPanelComponents::OnButtonExtendAdClicked();
  UIFramework::WatchVideo(StrConstants::RvRewardType::Idle_Double,
                          [panel = engine::Ref<MainCityIdleRewardPanel>(this)] {
                            // The panel may be gone or closed by the time the video calls back;
                            // then nothing is claimed.
                            if (panel && panel->IsShowing()) panel->Claim(true);
                          });
}

void MainCityIdleRewardPanel::Claim(bool doubled) {
  // Taken before Hide. No tick falls between the two, and OnTick rests while the panel shrinks, so
  // the cells don't drop to the emptied amounts.
  HomelLandCtrlNew::Instance().GetIdleReward(doubled);
  Hide();
}

}  // namespace UIModule
