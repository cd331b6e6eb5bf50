/*
 * Draws one arena of the road in a cell that the list hands from arena to arena. Show takes the
 * arena, looks up its table row and calls UpdateInfo, which fills texts, rewards and gifts and
 * ends in ShowBar; the claim and a chosen gift lead back to UpdateInfo. Two animations take over
 * the bar: one after a victory, guarded by follows_ so that redraws do not disturb it, and one
 * after a tap in the lobby. Taps on rewards are ignored while the manager's celebration flag is
 * set.
 */
#include "game/ui/progress/ArenaProgressItem_Line.h"

#include <algorithm>
#include <cmath>

#include "engine/tween/SceneTweens.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalDanInfo.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/progress/RoadRewards.h"

PANEL_CLASS(UIModule, ArenaProgressItem_Line);

namespace UIModule {

using DataModule::DataManager;
using GameModule::ArenaProgressManager;
using StrConstants::ResourcesId;

namespace {

// Arena ids are numbers counted from here: "1003" is arena 3.
constexpr int kArenas = 1000;
// Where the arena stands at its bar, which leads on from it.
constexpr float kMarker = 0.1f;

// Writes a reward as id and count, such as "7:50" for id 7 and count 50. A count of zero or less
// gives an empty text, which stands for no reward. The chest passes a bool as count, so it becomes
// 1 or nothing.
std::string Entry(std::string_view id, int count) {
  return count > 0 ? engine::Format("{0}:{1}", id, count) : std::string();
}

// How far an arena is complete, from 0 to 1.
float Share(const DataModule::UserArenaData& arena) {
  // A locked or unknown arena counts as empty. With 30 trophies of 120 the share is 0.25; the
  // lower limit of 1 keeps a requirement of zero from dividing by zero.
  const auto* row = DataManager::GlobalInfo->arenaInfoDic.Find(arena.arenaID);
  if (!row || !arena.isUnLock) return 0;
  return static_cast<float>(arena.trophyNum) / static_cast<float>(std::max(row->completeTrophyRequire, 1));
}

}  // namespace

void ArenaProgressItem_Line::OnCreated() {
  // Each line hears the event, so the id picks the one that shows this arena. A cell that has not
  // been filled yet has no data_ and skips it.
  EventManager::Instance().StartListening(Events::ChooseArenaProgressReward, this, [this](const std::string& arenaId) {
    if (data_ && data_->arenaID == arenaId) UpdateInfo({});
  });
}

void ArenaProgressItem_Line::Show(Arena arena) {
  // A fill begun by ClickAnimation for the former arena would go on writing its share into this
  // bar.
  engine::Tween::KillTarget(ImageProgressOwn());
  data_ = std::move(arena);
  arenaInfo = DataManager::GlobalInfo->arenaInfoDic.Find(data_->arenaID);
  // UpdateInfo and ShowBar read arenaInfo without a check, so they must not be reached without a
  // row.
  if (arenaInfo) UpdateInfo({});
}

void ArenaProgressItem_Line::UpdateInfo(const PanelArgs& args) {
  const int number = ToInt(data_->arenaID) - kArenas;
  const auto& ranks = DataManager::GlobalInfo->danInfos;
  // Ranks count from zero: arena 1 takes entry 0. Numbers past either end take the nearest rank.
  const auto& rank = ranks[static_cast<std::size_t>(std::clamp(number - 1, 0, static_cast<int>(ranks.size()) - 1))];
  ObjectArena()->SetActive(true);
  LabelArenaTitle()->SetText(GetLocalization(StrConstants::LocTermKeys::MainReadyPanel_Arena) + std::to_string(number));
  LabelTxtDanName()->SetTerm(rank.danName);
  LabelTrophyRequire()->SetText(std::to_string(arenaInfo->winCountUnLock));
  ShowPicture(ImageImgArenaIcon(), arenaInfo->arenaPath()).Forget();
  ShowPicture(ImageImgDanIcon(), rank.iconPath()).Forget();
  // Each reward has a lock of its own.
  ObjectLock()->SetActive(false);
  for (engine::Image* picture : {ImageImgArenaIcon(), ImageImgUnlockFunction()}) {
    picture->SetColour(data_->isUnLock ? engine::Colour() : RoadRewards::kFar);
  }
  ObjectExpression()->SetActive(false);

  const auto reward = ArenaProgressManager::GetArriveReward(data_->arenaID);
  // The slots and the texts below are matched by position: coins, gems, chest.
  const RoadRewards::Slot rewards[] = {{ObjectImgCoinRewardBg(), RewardItemUINewRewardItemUICoin(),
                                        ObjectImgCoinDuiHao(), ObjectRedDot_UICoin(), ObjectImgCoinLockIcon()},
                                       {ObjectImgGemRewardBg(), RewardItemUINewRewardItemUIGem(), ObjectImgGemDuiHao(),
                                        ObjectRedDot_UIGem(), ObjectImgGemLockIcon()},
                                       {ObjectImgBoxRewardBg(), RewardItemUINewRewardItemUIBox(), ObjectImgBoxDuiHao(),
                                        ObjectRedDot_UIBox(), ObjectImgBoxLockIcon()}};
  const std::string texts[] = {Entry(ResourcesId::OutSideCoin, reward.coins), Entry(ResourcesId::Diamond, reward.gems),
                               Entry(reward.chestId, !reward.chestId.empty())};
  // A locked arena is neither ready nor claimed. An unlocked one is exactly one of the two, by
  // isGetCompleteReward.
  const bool ready = data_->isUnLock && !data_->isGetCompleteReward;
  const bool any = RoadRewards::ShowAll(rewards, texts, data_->isUnLock, data_->isUnLock && data_->isGetCompleteReward);
  ObjectCompleteRewardRoot()->SetActive(any);
  ObjectRewardTitle()->SetActive(any);
  LabelRewardTitle()->SetText(GetLocalization("ArenaProgressPanel_ArenaArrive") + ":");
  // Without any reward the button stays dead even in an unlocked arena.
  ButtonExtendBtnClaimCompleteReward()->SetInteractable(ready && any);

  // A text with "S" in front is a feature that opens.
  const std::string& gifts = arenaInfo->arenaProgressReward;
  // At most one of the two holds: an empty text means neither a feature nor gifts, and both areas
  // are hidden.
  const bool opens = gifts.starts_with('S'), chooses = !gifts.empty() && !opens;
  ObjectUnlockFunction()->SetActive(opens);
  LabelUnlockFunctionText()->SetTerm("ArenaProGressPanel_ArtifactFeature");
  ObjectCard()->SetActive(chooses);
  if (chooses) {
    const RoadRewards::Slot choice[] = {{ObjectBtnRewardOne(), RewardItemUINewRewardItemUIOne(), nullptr,
                                         ObjectRedDot_UIOne(), ObjectImgSelectReward1LockIcon()},
                                        {ObjectBtnRewardTwo(), RewardItemUINewRewardItemUITow(), nullptr,
                                         ObjectRedDot_UITow(), ObjectImgSelectReward2LockIcon()},
                                        {ObjectBtnRewardThere(), RewardItemUINewRewardItemUIThere(), nullptr,
                                         ObjectRedDot_UIThere(), ObjectImgSelectReward3LockIcon()}};
    const bool taken = data_->chaimProgressReward;
    // The id of the gift is passed on once it is taken; before that an empty text says that none
    // is chosen yet.
    RoadRewards::ShowChoice(choice, gifts, taken ? data_->chaimProgressRewardId : "", data_->isUnLock && !taken);
    ImageRewardRoot()->SetEnabled(data_->isUnLock && !taken);
    LabelTxtChooseOne()->SetText(taken ? GetLocalization("MonthlyCardPanel_Claimed")
                                       : GetLocalization("ArenaProgressPanel_ChooseReward") + ":");
  }
  // While the bar follows a victory the tween sets it each frame, and a redraw from an event would
  // make it jump to the stored share.
  if (!follows_) ShowBar(Share(*data_));
}

void ArenaProgressItem_Line::ShowBar(float share) {
  RoadRewards::StandAt(ObjectTrophy(), kMarker);
  ImageProgressOwn()->SetFill(share);
  // It stands at the end of what is filled: that may be a complete arena, while the next one has no trophies.
  const auto* next = ArenaProgressManager::Instance().GetArenaData(std::to_string(ToInt(data_->arenaID) + 1));
  const bool isLast = share > 0 && !(next && next->trophyNum > 0);
  // During the follow animation the bubble stays on even if the next arena already has trophies.
  ObjectProgressBubble()->SetActive(follows_ || isLast);
  // Neither hides it the marker's number, nor does it stand out at the upper end.
  constexpr float kAboveMarker = 0.23f;
  // A share of 0.1 gives 0.23 and 0.5, a share of 0.8 gives 0.8 for both.
  RoadRewards::StandAt(ObjectProgressBubble(), std::max(share, kAboveMarker), std::max(share, 0.5f));
  // Rounded, because the product of a float share can end just below the whole number and would
  // lose a trophy if cut off. An arena that opens at 100 and needs 40 shows 120 at a share of 0.5.
  const long trophies = std::lround(share * static_cast<float>(arenaInfo->completeTrophyRequire));
  LabelProgressBubbleText()->SetText(std::to_string(arenaInfo->winCountUnLock + trophies));
}

// Counts back from a full bar, so it holds just for an arena completed by the last victory: a
// reward of 10 with 40 required gives 0.75.
float ArenaProgressItem_Line::ShareBeforeVictory() const {
  return 1 - static_cast<float>(arenaInfo->trophyReward) /
                 static_cast<float>(std::max(arenaInfo->completeTrophyRequire, 1));
}

void ArenaProgressItem_Line::ShowBeforeVictory() {
  // The list may draw this line again while the animation runs; the bar must not fall back then.
  if (arenaInfo && !follows_) ShowBar(ShareBeforeVictory());
}

engine::Task<> ArenaProgressItem_Line::UpdateUIFollowAnimation() {
  constexpr float kPause = 0.5f, kSeconds = 0.8f;
  const float start = ShareBeforeVictory();
  // Set before the first ShowBar, which needs it to show the bubble, and before the pause, in
  // which a redraw could come.
  follows_ = true;
  ShowBar(start);
  co_await engine::Seconds(kPause);
  co_await engine::Tween::Value(
      start, 1, kSeconds, [this](float share) { ShowBar(share); }, this);
  // From here on UpdateInfo draws the bar again.
  follows_ = false;
}

void ArenaProgressItem_Line::ClickAnimation(int arenaNumber) {
  if (!arenaInfo) return;
  constexpr float kSeconds = 0.5f, kPause = 0.1f, kEarlier = 0.25f, kMost = 10, kLastPart = 0.2f;
  // An earlier pop-up of the same element is ended first, otherwise two tweens would pull at its
  // scale. It starts from nothing and overshoots a little before it rests at full size.
  const auto popUp = [](engine::SceneObject* element, float delay) {
    engine::Tween::KillTarget(element);
    element->SetLocalScale(0);
    engine::ScaleTo(element, 1, kSeconds).SetEase(engine::Ease::OutBack).SetDelay(delay);
  };
  popUp(ObjectImgArenaIcon(), kPause);
  popUp(ObjectCard(), 0);
  popUp(ObjectUnlockFunction(), 0);

  // The bar of an arena without trophies is empty: the one before fills its last part.
  const auto& arenas = ArenaProgressManager::Instance();
  const auto* clicked = arenas.GetArenaData(std::to_string(kArenas + arenaNumber));
  const bool isEmpty = clicked && clicked->trophyNum < 1;
  if (ToInt(data_->arenaID) - kArenas != arenaNumber - isEmpty) return;
  // The arena before starts near its end, at 0.8 for a share of 1; a tapped arena with trophies
  // fills from zero.
  const float share = Share(*data_), from = isEmpty ? std::max(share - kLastPart, 0.f) : 0;
  engine::Image* bar = ImageProgressOwn();
  bar->SetFill(from);
  // The fill begins shortly before the scroll ends: a scroll of 1 second gives a delay of 0.75,
  // one of 0.2 would give -0.05 and is raised to 0. The bar is the tween's target, which is how
  // Show can stop it when the cell is reused.
  engine::Tween::Value(
      from, share, kSeconds, [bar](float fill) { bar->SetFill(fill); }, bar)
      .SetDelay(std::clamp(arenas.ProgressScrollNowTime - kEarlier, 0.f, kMost));
}

void ArenaProgressItem_Line::OnButtonExtendBtnClaimCompleteRewardClicked() {
  if (ArenaProgressManager::Instance().arenaProgressAnimationIng || !data_) return;
  ArenaProgressItem_LineComponents::OnButtonExtendBtnClaimCompleteRewardClicked();
  // It goes on whatever becomes of this cell.
  ArenaProgressManager::ClaimArriveReward(data_->arenaID, ObjectImgCoinRewardBg()->Position(),
                                          ObjectImgGemRewardBg()->Position())
      .Forget();
  // Redraws without waiting for the claim to finish.
  UpdateInfo({});
}

bool ArenaProgressItem_Line::CanChoose() const {
  // These cases are refused silently; the tip is kept for a locked arena.
  if (ArenaProgressManager::Instance().arenaProgressAnimationIng || !data_ || data_->chaimProgressReward) return false;
  if (!data_->isUnLock) TipManager::ShowTip(GetLocalization("ArenaProgressPanel_ArenaLock"));
  return data_->isUnLock;
}

void ArenaProgressItem_Line::Choose(int index) {
  // The popup gets the whole gift text and the place of the tapped gift in it, counted from zero.
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::ChooseArenaProgressRewardPanel, PanelPaths::NewChooseArenaProgressRewardPanel),
                 {data_->arenaID, arenaInfo->arenaProgressReward, index})
      .Forget();
}

void ArenaProgressItem_Line::OnButtonExtendBtnRewardOneClicked() {
  // Asked before the base handler, so a refused tap does not reach it.
  if (!CanChoose()) return;
  ArenaProgressItem_LineComponents::OnButtonExtendBtnRewardOneClicked();
  Choose(0);
}
void ArenaProgressItem_Line::OnButtonExtendBtnRewardTwoClicked() {
  if (!CanChoose()) return;
  ArenaProgressItem_LineComponents::OnButtonExtendBtnRewardTwoClicked();
  Choose(1);
}
void ArenaProgressItem_Line::OnButtonExtendBtnRewardThereClicked() {
  if (!CanChoose()) return;
  ArenaProgressItem_LineComponents::OnButtonExtendBtnRewardThereClicked();
  Choose(2);
}

}  // namespace UIModule
