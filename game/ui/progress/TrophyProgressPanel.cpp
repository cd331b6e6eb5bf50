/*
 * Fills the trophy road with one item per step, chooses where it opens, and leads the player
 * through the celebration of a newly reached arena. Show reads the celebration flag and keeps the
 * arena id and waits_ for what follows. While the flag is set, scrolling and the back button are
 * off. The flow scrolls to the arena's step, lets its bar grow and opens the arena panel. If it
 * does not get that far, or the road is hidden first, the pending celebration is ended from here.
 */
#include "game/ui/progress/TrophyProgressPanel.h"

#include <algorithm>

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/TrophyProgressManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/progress/TrophyProgressItem.h"
#include "game/ui/progress/TrophyRoadRules.h"

PANEL_CLASS(UIModule, TrophyProgressPanel);

namespace UIModule {

using DataModule::DataManager;
using GameModule::ArenaProgressManager;
using GameModule::TrophyProgressManager;

namespace {

// Hands out the player's own list by reference. A position in it is the index that the list, the
// scroll target and TrophyRoadRules share.
const auto& Steps() {
  return DataManager::newUserData->playerArenaData->trophyProgressRewardDataList;
}

}  // namespace

void TrophyProgressPanel::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::TrophyProgressRewardClaimed, this, [this] { LoopListLoopScrollView()->Refresh(); });
  events.StartListening(Events::ArenaUnLockAnimationEnd, this, &TrophyProgressPanel::OnArenaUnlockAnimationEnd);
}

engine::Task<> TrophyProgressPanel::Show(PanelArgs args) {
  co_await TrophyProgressPanelComponents::Show(args);
  const bool celebrates = ArenaProgressManager::Instance().arenaProgressAnimationIng;
  // The id and waits_ must be set before UpdateUI, because the item callback reads both to decide
  // which step is shown with its old bar.
  _autoPopupArenaId = celebrates ? GameModule::ArenaManager::Instance().GetNowPlayArenaInfo().id : std::string();
  waits_ = celebrates;
  RefreshInteractionState();
  UpdateUI();
  // Not awaited, so Show finishes while the flow is still running.
  if (celebrates) TryPlayAutoUnlockFlowAsync(_autoPopupArenaId).Forget();
}

void TrophyProgressPanel::Hide() {
  // Must run while the id is still known, so that closing the road does not leave the celebration
  // flag set.
  CompleteAutoPopupFlowIfNeeded();
  TrophyProgressPanelComponents::Hide();
}

void TrophyProgressPanel::OnButtonExtendBtnBackClicked() {
  if (ArenaProgressManager::Instance().arenaProgressAnimationIng) return;
  TrophyProgressPanelComponents::OnButtonExtendBtnBackClicked();
}

// --- The road

void TrophyProgressPanel::UpdateUI() {
  if (Steps().empty()) return engine::Log::Warning("TrophyProgressRewardDataList is empty");
  engine::LoopList* list = LoopListLoopScrollView();
  // The step and waits_ are looked up at each call instead of being captured, so an item built
  // later shows the state of that moment.
  list->Init(static_cast<int>(Steps().size()), [this, list](int index) -> engine::SceneObject* {
    const auto& step = Steps()[static_cast<std::size_t>(index)];
    const auto* row = step->GetConfig();
    std::string kind = row ? row->NodeAwardType : "Default";
    const std::string prefix = Here("TrophyProgressItem_", "NewTrophyProgressItem_");
    if (!engine::Layouts::Has(prefix + kind)) {
      engine::Log::Error("Unknown nodeAwardType: " + kind);
      kind = "Default";
    }
    engine::SceneObject* item = list->New(prefix + kind);
    auto* node = item->Get<TrophyProgressItem>();
    node->Show(step, index);
    if (waits_ && row && !row->Arena.empty() && row->Arena == _autoPopupArenaId) node->ShowBeforeVictory();
    return item;
  });
  constexpr float kSeconds = 0.3f;
  list->MoveTo(GetScrollIndex(), 0, kSeconds);
}

// The first rule that fits wins: the training step, the card lesson, the first claimable reward,
// then the player's place by trophies.
int TrophyProgressPanel::GetScrollIndex() const {
  const auto& lessons = Wayfinch::TutorialManager::Instance();
  const int training = TrophyRoadRules::GetTrainingRewardIndex();
  if (IsNewArt() && training >= 0 && GameModule::PlayerProgress::IsInTraining()) return training;
  using StrConstants::TutorialIds;
  // Between these two lessons the road opens at its first step, even if a claimable reward lies
  // further on.
  if (lessons.IsStepComplete(TutorialIds::TutorialUniversalCard) &&
      !lessons.IsStepComplete(TutorialIds::TutorialClaimUniversalCard)) {
    return 0;
  }
  if (const int claimable = TrophyProgressManager::Instance().GetFirstClaimableIndex(); claimable >= 0)
    return claimable;
  const int trophies = TrophyProgressManager::ReachedTrophies();
  const auto ahead = std::ranges::find_if(
      Steps(), [trophies](const auto& step) { return TrophyRoadRules::GetTrophyRequire(step.get()) > trophies; });
  // The step before the first one still out of reach. With needs of 0, 100 and 200 and 150
  // trophies, ahead is index 2 and the result 1. If all are reached it is the last step, and max
  // keeps it at 0 when even the first is ahead.
  return std::max(static_cast<int>(ahead - Steps().begin()) - 1, 0);
}

// --- A new arena

engine::Task<> TrophyProgressPanel::TryPlayAutoUnlockFlowAsync(std::string arenaId) {
  // A second call while the flow runs leaves at once, without touching the state of the first.
  if (std::exchange(_isPlayingAutoUnlockFlow, true)) co_return;
  bool goesOn = false;
  try {
    const int index = TrophyProgressManager::Instance().GetRewardIndexByArenaId(arenaId);
    goesOn = index >= 0 && co_await PlayAutoUnlockFlow(index);
  } catch (const engine::Cancelled&) {
    // The step went away meanwhile; the road itself is still there.
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("The new arena cannot be shown: ") + error.what());
  }
  _isPlayingAutoUnlockFlow = false;
  // goesOn stays false for an unknown arena, a cancelled wait or an error, and the celebration
  // then ends here. When it is true, the arena panel is open and ends it on closing.
  if (!goesOn) CompleteAutoPopupFlowIfNeeded();
  RefreshInteractionState();
}

engine::Task<bool> TrophyProgressPanel::PlayAutoUnlockFlow(int index) {
  constexpr float kSeconds = 0.2f;
  constexpr int kMostFrames = 30;
  co_await engine::NextFrame();
  co_await LoopListLoopScrollView()->MoveTo(index, 0, kSeconds);
  engine::SceneObject* item = nullptr;
  // The item may not exist right after the scroll, so it is looked for during at most 30 frames.
  // Without it only the growing bar is left out, and the arena panel still follows.
  for (int frame = 0; !item && frame < kMostFrames; ++frame) {
    co_await engine::NextFrame();
    item = LoopListLoopScrollView()->Shown(index);
  }
  // Cleared before the bar grows, so that an item rebuilt from now on is not set back to the old
  // trophies.
  waits_ = false;
  if (item) co_await item->Get<TrophyProgressItem>()->PlayAutoUnlockFlow();
  // Somebody may have closed the road.
  if (!ArenaProgressManager::Instance().arenaProgressAnimationIng) co_return false;
  co_await ArenaProgressManager::Instance().ShowUnLockArenaTipPanel();
  // False tells the caller that no panel is there to end the celebration.
  co_return UIManager::IsShowing(PathInArt(PanelPaths::UnLockArenaTipPanel, PanelPaths::NewUnLockArenaTipPanel));
}

void TrophyProgressPanel::CompleteAutoPopupFlowIfNeeded() {
  // The id is emptied first, which makes a repeated call return early.
  const std::string arenaId = std::exchange(_autoPopupArenaId, {});
  if (arenaId.empty() || !ArenaProgressManager::Instance().arenaProgressAnimationIng) return;
  ArenaProgressManager::Instance().EndCelebration(arenaId);
}

void TrophyProgressPanel::OnArenaUnlockAnimationEnd(const engine::EventArgument& arenaId) {
  // The controls are refreshed for whichever arena ended, but the id is dropped only if it is the
  // one celebrated here.
  if (arenaId.Text() == _autoPopupArenaId) _autoPopupArenaId.clear();
  RefreshInteractionState();
}

void TrophyProgressPanel::RefreshInteractionState() {
  const bool free = !ArenaProgressManager::Instance().arenaProgressAnimationIng;
  ScrollRectLoopScrollView()->SetEnabled(free);
  ButtonExtendBtnBack()->SetInteractable(free);
}

}  // namespace UIModule
