/*
 * Paints one stage of the weekly activity, with its points, first reward, claimed mark and red
 * dot, and rocks the reward while it can be claimed. UpdateInfo may run again on a stage that is
 * already rocking, so the tween is kept in a field and checked before another starts. The owning
 * panel calls KillTween when it hides.
 */
#include "game/ui/events/GoldCardWeeklyStageRewardRoot.h"

#include <algorithm>

#include "engine/tween/SceneTweens.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/UserWeeklyActivityData.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, GoldCardWeeklyStageRewardRoot);

namespace UIModule {

void GoldCardWeeklyStageRewardRoot::UpdateInfo(const PanelArgs& args) {
  const int need = args.Get<int>(0), id = args.Get<int>(3);
  const auto rewards = args.Get<GameModule::RewardConfig>(1);
  LabelTxtStageNum()->SetText(std::to_string(need));
  // In the old art only the last one of the row is framed.
  if (!IsNewArt()) RewardItemUINewRewardItemUI()->forceHideBG = args.Get<bool>(2);
  if (!rewards.RewardAssetList.empty()) RewardItemUINewRewardItemUI()->UpdateInfo(rewards.RewardAssetList.front());
  const auto& week = DataModule::DataManager::newUserData->playerCoreData->userWeeklyActivityData;
  // Without a weekly record nothing counts as claimed.
  const bool claimed = week && std::ranges::count(week->weeklyProgress.claimedMilestoneRewards, id) > 0;
  const bool canClaim = GameModule::WeeklyCardActivityManager::Instance().GetStageIsCanClaim(need, id);
  ObjectImgDuiHaoStage()->SetActive(claimed);
  ObjectRedDot_UI()->SetActive(canClaim);
  if (!canClaim) return KillTween();
  // Starting again at each refresh would throw the cell back to its first angle.
  if (sequence.IsActive()) return;
  constexpr float kDegrees = 4, kSeconds = 0.3f;
  // Starting at -4 degrees and turning to 4, the endless yoyo swings evenly about the upright.
  ObjectNewRewardItemUI()->SetLocalEuler({0, 0, -kDegrees});
  sequence = engine::TurnLocalTo(ObjectNewRewardItemUI(), {0, 0, kDegrees}, kSeconds);
  sequence.SetLoops(-1, engine::TweenLoop::Yoyo);
}

void GoldCardWeeklyStageRewardRoot::KillTween() {
  sequence.Kill();
  // A killed tween leaves the cell tilted, so it is set upright.
  ObjectNewRewardItemUI()->SetLocalEuler({});
}

}  // namespace UIModule
