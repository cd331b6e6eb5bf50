/*
 * Draws one step of the trophy road and takes its claims. Show stores the step and its table row,
 * and UpdateUI works out isUnlocked_ first, because the parts for coins, card and emotes and the
 * claim handlers all read it. Claims go through TrophyProgressManager, after which the cell is
 * drawn again from the step's flags; the card is the exception, as another panel finishes that.
 * The bar is drawn by ShowBar, either for the present trophies or, after a victory, for a count
 * that runs up from the one before it.
 */
#include "game/ui/progress/TrophyProgressItem.h"

#include <algorithm>
#include <cmath>

#include "game/battle/flow/BattleGameManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/TrophyProgressManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/UIEffectTools.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/progress/RoadRewards.h"
#include "game/ui/progress/TrophyRoadRules.h"

PANEL_CLASS(UIModule, TrophyProgressItem);

namespace UIModule {

using DataModule::DataManager;
using engine::SceneObject;
using GameModule::ArenaProgressManager;
using GameModule::TrophyProgressManager;
using StrConstants::LocTermKeys;
using StrConstants::ResourcesId;
using ToolModule::UIEffectTools;

namespace {

// An emote at rest, at the end of its first clip.
void ShowEmote(engine::Skeletal* view, std::string_view id) {
  // The clip does not loop, so a jump of 60 seconds holds its last pose. The time scale is put to
  // 0 afterwards, which keeps the view still until PlayExpressionAnimation sets it back to 1.
  constexpr float kEnd = 60;
  const auto* row = DataManager::GlobalInfo->GlobalExpressionInfos.Find(id);
  if (row) view->SetKey(row->SpinePath);
  if (!row || !view->State()) return;
  view->SetTimeScale(1);
  view->Play(0, "", false);
  view->State()->Advance(kEnd);
  view->SetTimeScale(0);
  view->Refresh();
}

void PlayExpressionAnimation(engine::Skeletal* view) {
  if (!view->State()) return;
  view->SetTimeScale(1);
  view->Play(0, "", false);
}

}  // namespace

bool TrophyProgressItem::IsTraining() const {
  return _row->NodeAwardType == "Training";
}

void TrophyProgressItem::Show(Step rewardData, int index) {
  _rewardData = std::move(rewardData);
  _row = _rewardData ? _rewardData->GetConfig() : nullptr;
  _index = index;
  if (!_row) return;
  // Lessons look for it.
  if (IsTraining()) Object().SetName("TrophyProgressItem_Training_Guid");
  UpdateUI();
}

void TrophyProgressItem::UpdateUI() {
  // In the old art the training counts as done by whoever sees the road.
  isUnlocked_ = (!IsNewArt() && IsTraining()) || TrophyProgressManager::ReachedTrophies() >= _row->TrophyRequire;
  LabelTrophyRequire()->SetText(std::to_string(_row->TrophyRequire));
  const auto* arena = _row->Arena.empty() ? nullptr : DataManager::GlobalInfo->arenaInfoDic.Find(_row->Arena);
  ObjectArena()->SetActive(arena);
  ObjectRewardTitle()->SetActive(arena);
  if (arena) {
    constexpr int kArenas = 1000;
    // Ids count on from 1000: 1003 is shown as 3, and the result never falls below 1.
    LabelArenaTitle()->SetText(GetLocalization(LocTermKeys::MainReadyPanel_Arena) +
                               std::to_string(std::max(ToInt(_row->Arena) - kArenas, 1)));
    LabelRewardTitle()->SetText(GetLocalization("ArenaProgressPanel_ArenaArrive") + ":");
    ShowPicture(ImageImgArenaIcon(), arena->arenaPath()).Forget();
    ImageImgArenaIcon()->SetColour(IsNewArt() || isUnlocked_ ? engine::Colour() : RoadRewards::kFar);
  }
  UpdateNormalReward();
  UpdateCardReward();
  UpdateExpressionReward();
  UpdateFeature();
  ObjectLock()->SetActive(IsNewArt() && !isUnlocked_);
  // The running flow owns the bar; a claim in the middle of it would otherwise make it jump to the
  // present count. The flow calls UpdateUI itself when it is done.
  if (!_isPlayingAutoUnlockFlow) UpdateProgressBar();
}

// --- The bar

int TrophyProgressItem::PreviousRequire() const {
  const auto& steps = DataManager::newUserData->playerArenaData->trophyProgressRewardDataList;
  // The first step starts from 0, and so does an index beyond the list.
  if (_index < 1 || _index >= static_cast<int>(steps.size())) return 0;
  return std::max(TrophyRoadRules::GetTrophyRequire(steps[static_cast<std::size_t>(_index - 1)].get()), 0);
}

float TrophyProgressItem::MarkerShare() const {
  return IsTraining() || !_row->Arena.empty() ? 0.88f : 0.85f;
}

// From 100 to 200 with the marker at 0.88, 150 trophies fill 0.44, 200 exactly 0.88 and 201 the
// whole bar. The two early returns leave only from < trophies < to, so the division is never by
// zero.
static float FillOf(int from, int to, int trophies, float marker) {
  if (trophies >= to) return trophies > to ? 1 : marker;
  return trophies <= from ? 0 : marker * static_cast<float>(trophies - from) / static_cast<float>(to - from);
}

void TrophyProgressItem::ShowBar(int trophies, bool bubble) {
  const int from = PreviousRequire(), to = _row->TrophyRequire;
  float filled;
  if (IsNewArt()) {
    filled = TrophyRoadRules::ShouldFillProgressBarToEnd(_index, to, trophies)
                 ? 1
                 : FillOf(from, to, trophies, MarkerShare());
    ImageProgressHistory()->SetFill(filled);
  } else {
    // The marker stands higher than the bar of the present trophies reaches.
    const float end = !_row->Arena.empty() ? 0.88f : !_row->Expression.empty() ? 0.75f : 0.6f;
    filled = IsTraining() ? 1 : FillOf(from, to, trophies, end);
    ImageProgressOwn()->SetFill(filled);
  }
  ObjectProgressBubble()->SetActive(bubble);
  // It hides no marker's number: with an empty bar it stands on the lower edge, and under the marker once that is
  // reached.
  constexpr float kUnderMarker = 1.6f;
  // At a marker of 0.88, a fill of 0.44 gives a pivot of 0.8. At the marker and beyond it stays
  // 1.6, a point 0.6 of the bubble's height above its upper edge, so the bubble hangs below the
  // marker.
  const float place = std::min(filled, MarkerShare());
  RoadRewards::StandAt(ObjectProgressBubble(), place, kUnderMarker * place / MarkerShare());
  LabelProgressBubbleText()->SetText(IsTraining() && !IsNewArt() ? "100%" : std::to_string(trophies));
}

void TrophyProgressItem::UpdateProgressBar() {
  RoadRewards::StandAt(ObjectTrophy(), MarkerShare());
  const int trophies = TrophyProgressManager::ReachedTrophies(), from = PreviousRequire(), to = _row->TrophyRequire;
  // Returns early: the highest count below is drawn in the old art only, since ShowBar uses the
  // same image for the present trophies in the new one.
  if (IsNewArt()) return ShowBar(trophies, TrophyRoadRules::ShouldShowProgressBubble(_index, from, to, trophies));
  constexpr float kHistoryEnd = 0.85f;
  ImageProgressHistory()->SetFill(
      FillOf(from, to, DataManager::newUserData->playerCoreData->TheHighestTrophy.ToInt(), kHistoryEnd));
  const bool hides = !_row->Arena.empty() && ArenaProgressManager::Instance().arenaProgressAnimationIng;
  // Both comparisons are strict, so the bubble shows only inside the step's range, not on its
  // ends; the training shows it in any case.
  ShowBar(trophies, IsTraining() || (from < trophies && trophies < to && !hides));
}

// With 230 trophies now, 30 of them just won and a previous step at 210, the run starts at 210
// rather than 200, the lower end of this bar. If the previous step lies above the present count,
// the result is that count, so the start never exceeds the end.
int TrophyProgressItem::TrophiesBeforeVictory() const {
  const int now = TrophyProgressManager::ReachedTrophies();
  const int before = now - GameModule::BattleGameManager::GameSuccessGetTrophyNumber();
  return std::min(std::max(before, PreviousRequire()), now);
}

void TrophyProgressItem::ShowBeforeVictory() {
  if (_row && !_isPlayingAutoUnlockFlow) ShowBar(TrophiesBeforeVictory(), IsNewArt());
}

engine::Task<> TrophyProgressItem::PlayAutoUnlockFlow() {
  constexpr float kPause = 0.5f, kSeconds = 0.8f;
  if (_isPlayingAutoUnlockFlow || !_row) co_return;
  // Nothing here may write to the step from a destructor: what waits is cleaned up after the step is gone.
  _isPlayingAutoUnlockFlow = true;
  // Both ends are read once, so a count that changes during the run does not bend it; the closing
  // UpdateUI then shows the present one.
  const int start = TrophiesBeforeVictory(), now = TrophyProgressManager::ReachedTrophies();
  ShowBar(start, IsNewArt());
  co_await engine::Seconds(kPause);
  // Takes 0.8 seconds for any distance; each value is rounded to whole trophies, as the bubble
  // shows the number.
  co_await engine::Tween::Value(
      static_cast<float>(start), static_cast<float>(now), kSeconds,
      [this](float value) { ShowBar(static_cast<int>(std::lround(value)), IsNewArt()); }, this);
  // Cleared before UpdateUI, which leaves the bar alone while the flag is set.
  _isPlayingAutoUnlockFlow = false;
  UpdateUI();
}

// --- Coins, gems, a chest; wild cards for the training

void TrophyProgressItem::UpdateNormalReward() {
  const bool claimed = _rewardData->IsNormalRewardClaimed, ready = isUnlocked_ && !claimed;
  // A count of 0 gives a blank text, and a blank text hides its slot.
  const auto text = [](std::string_view id, int count) {
    return count > 0 ? engine::Format("{0}:{1}", id, count) : std::string();
  };
  // Coin, gem, chest: the reward texts below must keep this order, as ShowAll pairs them by
  // position.
  RoadRewards::Slot slots[] = {{ObjectImgCoinRewardBg(), RewardItemUINewRewardItemUICoin(), ObjectImgCoinDuiHao(),
                                ObjectRedDot_UICoin(), ObjectImgCoinLockIcon()},
                               {ObjectImgGemRewardBg(), RewardItemUINewRewardItemUIGem(), ObjectImgGemDuiHao(),
                                ObjectRedDot_UIGem(), ObjectImgGemLockIcon()},
                               {ObjectImgBoxRewardBg(), RewardItemUINewRewardItemUIBox(), ObjectImgBoxDuiHao(),
                                ObjectRedDot_UIBox(), ObjectImgBoxLockIcon()}};
  // The new art has one lock for the whole step.
  if (IsNewArt()) {
    for (RoadRewards::Slot& slot : slots) slot.lock = nullptr;
  }
  // The training puts its wild cards in the gem's place if it has them. For the chest the number
  // is the id and the count comes from the comparison: 5 becomes "5:1", 0 a blank.
  const std::string rewards[] = {
      text(ResourcesId::OutSideCoin, _row->Gold),
      IsTraining() && !_row->UniversalCard.empty() ? _row->UniversalCard : text(ResourcesId::Diamond, _row->Diamond),
      text(std::to_string(_row->TreasureBox), _row->TreasureBox > 0)};
  const bool any = RoadRewards::ShowAll(slots, rewards, isUnlocked_, claimed);
  ObjectCompleteRewardRoot()->SetActive(any);
  // An unlocked step with nothing in the three slots must not take the tap.
  ButtonExtendBtnClaimCompleteReward()->SetInteractable(ready && any);
}

void TrophyProgressItem::OnButtonExtendBtnClaimCompleteRewardClicked() {
  const bool isArena = _row && !_row->Arena.empty();
  // While the arena animation runs only arena steps refuse this claim.
  if (!_row || (isArena && ArenaProgressManager::Instance().arenaProgressAnimationIng)) return;
  TrophyProgressItemComponents::OnButtonExtendBtnClaimCompleteRewardClicked();
  if (!isUnlocked_ || _rewardData->IsNormalRewardClaimed) return;
  if (IsTraining()) {
    TrophyProgressManager::Instance().ClaimTrainingReward(_rewardData);
  } else {
    // It goes on whatever becomes of this cell.
    TrophyProgressManager::ClaimNormalReward(_rewardData, ObjectImgCoinRewardBg()->Position(),
                                             ObjectImgGemRewardBg()->Position())
        .Forget();
  }
  UpdateUI();
}

// --- One card of three

void TrophyProgressItem::UpdateCardReward() {
  ObjectCard()->SetActive(!_row->Card.empty());
  if (_row->Card.empty()) return;
  const std::string& chosen = _rewardData->ClaimedCardId;
  // The choice itself marks the claim: an empty ClaimedCardId means that no card was taken yet.
  const bool ready = isUnlocked_ && chosen.empty();
  RoadRewards::Slot slots[] = {{ObjectBtnRewardOne(), RewardItemUINewRewardItemUIOne(), nullptr, ObjectRedDot_UIOne(),
                                ObjectImgSelectReward1LockIcon()},
                               {ObjectBtnRewardTwo(), RewardItemUINewRewardItemUITow(), nullptr, ObjectRedDot_UITow(),
                                ObjectImgSelectReward2LockIcon()},
                               {ObjectBtnRewardThere(), RewardItemUINewRewardItemUIThere(), nullptr,
                                ObjectRedDot_UIThere(), ObjectImgSelectReward3LockIcon()}};
  if (IsNewArt()) {
    // Marks that are null are skipped by ShowChoice, so the new art shows none on the single
    // cards.
    for (RoadRewards::Slot& slot : slots) slot.dot = slot.lock = nullptr;
  }
  RoadRewards::ShowChoice(slots, _row->Card, chosen, ready);
  // In the old art only what is claimed by itself rocks.
  if (!IsNewArt()) {
    for (const RoadRewards::Slot& slot : slots) RoadRewards::Rock(slot.place, false);
  }
  ImageRewardRoot()->SetEnabled(ready);
  LabelTxtChooseOne()->SetText(chosen.empty() ? GetLocalization("ArenaProgressPanel_ChooseReward") + ":"
                                              : GetLocalization("MonthlyCardPanel_Claimed"));
}

void TrophyProgressItem::OnButtonExtendRewardRootClicked() {
  TrophyProgressItemComponents::OnButtonExtendRewardRootClicked();
  // The whole root opens the choice in the new art only; in the old art a tap must hit one of the
  // cards.
  if (IsNewArt()) SelectCardReward(0);
}
void TrophyProgressItem::OnButtonExtendBtnRewardOneClicked() {
  TrophyProgressItemComponents::OnButtonExtendBtnRewardOneClicked();
  SelectCardReward(0);
}
void TrophyProgressItem::OnButtonExtendBtnRewardTwoClicked() {
  TrophyProgressItemComponents::OnButtonExtendBtnRewardTwoClicked();
  SelectCardReward(1);
}
void TrophyProgressItem::OnButtonExtendBtnRewardThereClicked() {
  TrophyProgressItemComponents::OnButtonExtendBtnRewardThereClicked();
  SelectCardReward(2);
}

void TrophyProgressItem::SelectCardReward(int index) {
  if (!_row || _row->Card.empty() || ArenaProgressManager::Instance().arenaProgressAnimationIng) return;
  if (!isUnlocked_) return TipManager::ShowTip(GetLocalization("ArenaProgressPanel_ArenaLock"));
  if (_rewardData->IsCardRewardClaimed()) return;
  // The order is the one that panel's Show reads: id, gifts, marked gift, road. The last one sends
  // the claim to the trophy manager; nothing is claimed before the player confirms there.
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::ChooseArenaProgressRewardPanel, PanelPaths::NewChooseArenaProgressRewardPanel),
                 {_rewardData->ConfigId, _row->Card, IsNewArt() ? 0 : index, true})
      .Forget();
}

// --- Emotes

void TrophyProgressItem::UpdateExpressionReward() {
  ObjectExpression()->SetActive(!_row->Expression.empty());
  if (_row->Expression.empty()) return;
  const bool claimed = _rewardData->IsExpressionRewardClaimed, ready = isUnlocked_ && !claimed;
  // The exchange hands back the text of the last draw, so emotes load only when it differs. The
  // redraw after a claim therefore leaves the clip that the tap started running; ShowEmote would
  // freeze it.
  const bool loads = std::exchange(_lastExpressionConfig, _row->Expression) != _row->Expression;
  const auto entries = ToolModule::StringTool::ToList(_row->Expression, ';');
  struct Slot {
    SceneObject *place, *frame, *tick, *dot;
    engine::Skeletal* view;
  };
  const Slot slots[] = {{ObjectSpineIcon_1(), ObjectSpineIconBg_1(), ObjectTick_1(), ObjectRed_1(), SkeletalSpine_1()},
                        {ObjectSpineIcon_2(), ObjectSpineIconBg_2(), ObjectTick_2(), ObjectRed_2(), SkeletalSpine_2()}};
  for (std::size_t i = 0; i < std::size(slots); ++i) {
    const Slot& slot = slots[i];
    const bool shown = i < entries.size() && !entries[i].empty();
    slot.place->SetActive(shown);
    if (!shown) continue;
    slot.tick->SetActive(claimed);
    slot.dot->SetActive(ready);
    slot.view->SetColour(IsNewArt() || isUnlocked_ ? engine::Colour() : RoadRewards::kFar);
    if (!IsNewArt()) UIEffectTools::SetGrayState(slot.frame, isUnlocked_ ? 0 : 1);
    RoadRewards::Rock(slot.frame, ready);
    if (loads) ShowEmote(slot.view, entries[i].substr(0, entries[i].find(':')));
  }
  ButtonExtendBackground()->SetInteractable(ready);
}

void TrophyProgressItem::OnButtonExtendBackgroundClicked() {
  TrophyProgressItemComponents::OnButtonExtendBackgroundClicked();
  if (!_row || !isUnlocked_ || _rewardData->IsExpressionRewardClaimed) return;
  for (engine::Skeletal* view : {SkeletalSpine_1(), SkeletalSpine_2()}) PlayExpressionAnimation(view);
  TrophyProgressManager::Instance().ClaimExpressionReward(_rewardData);
  UpdateUI();
}

// --- What opens here

void TrophyProgressItem::UpdateFeature() {
  // Name and picture are read from the row the manager returns rather than from _row; null hides
  // the block.
  const Row* opens = TrophyProgressManager::GetUnlockFunctionDisplayConfig(*_row);
  ObjectUnlockFunction()->SetActive(opens);
  if (!opens) return;
  LabelUnlockFunctionText()->SetTerm(opens->UnlockFunctionName);
  ShowPicture(ImageImgUnlockFunction(), opens->UnlockFunction).Forget();
}

}  // namespace UIModule
