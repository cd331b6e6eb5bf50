/*
 * Draws one row of the daily task list: its text, its progress, its rewards and the button that
 * fits how far it has come. Show keeps the table row it is given, and UpdateInfo then reads
 * progress and claim state afresh from WeeklyCardActivityManager, so calling it again is enough to
 * bring the row up to date. While a finished task waits to be claimed, the claim button pulses
 * through pulse_. A click either claims through the manager or closes the activity panel and leads
 * to where the task can be worked on.
 */
#include "game/ui/events/WeeklyCardDailyTaskUIItem.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/tween/SceneTweens.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/tables/GlobalWeeklyCardDailyTaskInfo.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, WeeklyCardDailyTaskUIItem);

namespace UIModule {

using GameModule::WeeklyCardActivityManager;

engine::Task<> WeeklyCardDailyTaskUIItem::Show(PanelArgs args) {
  co_await WeeklyCardDailyTaskUIItemComponents::Show(args);
  // Only the pointer is kept, so the table row has to live as long as this item shows it.
  info = args.Get<const DataModule::GlobalWeeklyCardDailyTaskInfo*>(0);
  UpdateInfo({});
}

void WeeklyCardDailyTaskUIItem::UpdateInfo(const PanelArgs& args) {
  constexpr engine::Colour kGreen = engine::Colour::Rgb(0x00ff00), kWhite = engine::Colour::Rgb(0xffffff);
  if (!info) return;
  const WeeklyCardActivityManager& week = WeeklyCardActivityManager::Instance();
  const bool complete = week.GetDailyTaskIsComplete(info->id), claimed = week.GetDailyTaskIsClaim(info->id);
  // Exactly one of three things is seen: the claim button (complete, not claimed), the go-to
  // button (neither), or ImgDuiHao (claimed).
  const bool waits = complete && !claimed;
  ObjectBtnClaim()->SetActive(waits);
  ObjectRedDot_UI()->SetActive(waits);
  ObjectBtnGoTo()->SetActive(!complete && !claimed);
  ObjectImgDuiHao()->SetActive(claimed);
  LabelTxtTaskDes()->SetText(GetLocalization(info->i2Loc_Des, info->value));
  LabelTxtActivityProgress()->SetText(engine::Format("{0}/{1}", week.GetDailyTaskProgress(info->id), info->value));
  for (engine::Label* text : {LabelTxtTaskDes(), LabelTxtActivityProgress()}) {
    text->SetColour(complete ? kGreen : kWhite);
  }
  if (!IsNewArt()) ShowState(complete, claimed);
  // The points are a bare number in the table row, so an "id:amount" string is put together to
  // show them with the same widget as a reward.
  const GameModule::RewardConfig points(
      engine::Format("{0}:{1}", StrConstants::ResourcesId::GoldActivityExp, info->activityNumber),
      GameModule::CurrencyTransactionSceneType::shop_related);
  const GameModule::RewardConfig reward(info->reward, GameModule::CurrencyTransactionSceneType::shop_related);
  // The points stand there as a number in the old art.
  ObjectPoints()->SetActive(!IsNewArt());
  ObjectNewRewardItemUI1()->SetActive(IsNewArt());
  LabelTxtActivityNum()->SetText("x" + std::to_string(info->activityNumber));
  RewardItemUINewRewardItemUI1()->UpdateInfo(points.RewardAssetList.front());
  if (!reward.RewardAssetList.empty()) RewardItemUINewRewardItemUI2()->UpdateInfo(reward.RewardAssetList.front());
  if (!waits) return KillTween();
  // A refresh during the pulse leaves it running; starting anew would make the button jump back to
  // its plain size.
  if (pulse_.IsActive()) return;
  constexpr float kLarge = 1.1f, kSeconds = 1.2f;
  ObjectBtnClaim()->SetLocalScale(1);
  pulse_ = engine::ScaleTo(ObjectBtnClaim(), kLarge, kSeconds);
  pulse_.SetEase(engine::Ease::InOutSine).SetLoops(-1, engine::TweenLoop::Yoyo);
}

// The old art tells it by the row's colour, too, and by a bar.
void WeeklyCardDailyTaskUIItem::ShowState(bool complete, bool claimed) {
  const bool done = complete || claimed;
  // A target of 0 would divide by zero below, so it counts as 1. With progress 3 and value 5 the
  // bar is filled to 0.6.
  const int target = std::max(info->value, 1);
  ImageImgProgressBlue()->SetFill(
      static_cast<float>(WeeklyCardActivityManager::Instance().GetDailyTaskProgress(info->id)) /
      static_cast<float>(target));
  ObjectImgProgressBlue()->SetActive(!done);
  ObjectImgProgressGreen()->SetActive(done);
  ImageWeeklyCardDailyTaskUIItem()->SetColour(engine::Colour{1, 1, 1});
  // Claimed is asked first, because a task that is both complete and claimed must get 17, not 15.
  const int ground = claimed ? 17 : complete ? 15 : 16;
  ShowPicture(ImageWeeklyCardDailyTaskUIItem(),
              engine::Format("SpritesBundle/Dynamic/WeeklyCardActivity/bmp_BF_jkzt_{0}.png", ground))
      .Forget();
}

void WeeklyCardDailyTaskUIItem::KillTween() {
  // Killing the tween leaves the button at whatever size it had reached, so the scale is put back
  // by hand.
  pulse_.Kill();
  ObjectBtnClaim()->SetLocalScale(1);
}

void WeeklyCardDailyTaskUIItem::OnButtonExtendBtnClaimClicked() {
  WeeklyCardDailyTaskUIItemComponents::OnButtonExtendBtnClaimClicked();
  if (!info) return;
  // The claim fills the rows anew, and this one may stand for another task then.
  const std::string id = info->id;
  Once([&] { WeeklyCardActivityManager::Instance().ClaimDailyTaskReward(id); });
}

void WeeklyCardDailyTaskUIItem::OnButtonExtendBtnGoToClicked() {
  WeeklyCardDailyTaskUIItemComponents::OnButtonExtendBtnGoToClicked();
  if (!info) return;
  using Task = DataModule::WeekLyTaskType;
  const Task task = WeeklyCardActivityManager::GetTaskEnum(info->id);
  // Battles begin in the lobby below.
  UIManager::HideIfShowing(WeeklyCardActivityManager::GetWeeklyCardActivityPanelPath());
  // A task of another type than these three just closes the panel.
  if (task == Task::CostDiamonds) {
    // Coins are bought with gems.
    EventManager::Instance().TriggerEvent(Events::JumpToPrimaryResBuy,
                                          std::string(StrConstants::ResourcesId::OutSideCoin));
  } else if (task == Task::CostCoin) {
    GameModule::MetaGameManager::Instance().ShowMetaPanel("10002", false);
  } else if (task == Task::CostWood) {
    GameModule::MetaGameManager::Instance().ShowMetaPanel("10004", true);
  }
}

}  // namespace UIModule
