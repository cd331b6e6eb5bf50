/*
 * Shows the arenas as a scrolling list, moves to the one that matters now and, after a new arena
 * was won, plays its celebration. While the manager's arenaProgressAnimationIng is set, scrolling
 * and the back button are locked; Show then scrolls, lets the completed line fill its bar and
 * opens the greeting. Each way out of that sequence, Hide included, has to see the flag ended, or
 * the road stays locked. The lines are drawn in the list's callback, which reads clicked_ and
 * waits_, so both are set before a refresh.
 */
#include "game/ui/progress/ArenaProgressPanel.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/progress/ArenaProgressItem_Line.h"

PANEL_CLASS(UIModule, ArenaProgressPanel);

namespace UIModule {

using GameModule::ArenaManager;
using GameModule::ArenaProgressManager;

void ArenaProgressPanel::OnCreated() {
  ArenaProgressManager::Instance().panel = this;
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::ArenaUnLockAnimationEnd, this, [this] { UpdateInfo({}); });
  events.StartListening(StrConstants::UIEvents::OnArenaUIBGItemBtnButtonArenaClicked, this, [this](int arenaNumber) {
    // Stored first, since Refresh draws the lines again and the callback passes the number on.
    clicked_ = arenaNumber;
    LoopListLoopScrollView()->Refresh();
  });
}

engine::Task<> ArenaProgressPanel::Show(PanelArgs args) {
  co_await ArenaProgressPanelComponents::Show(args);
  // A copy of the flag, because the line needs its old share just until its animation starts,
  // while the celebration lasts longer.
  waits_ = ArenaProgressManager::Instance().arenaProgressAnimationIng;
  arenaDataList = args.Get<std::vector<std::shared_ptr<DataModule::UserArenaData>>>(0);
  engine::LoopList* list = LoopListLoopScrollView();
  list->Init(static_cast<int>(arenaDataList.size()), [this, list](int index) {
    engine::SceneObject* item = list->New("ArenaProgressItem_Line");
    auto* line = item->Get<ArenaProgressItem_Line>();
    // Comes first: the two calls after it work on the arena and the table row that it stores.
    line->Show(arenaDataList[static_cast<std::size_t>(index)]);
    if (clicked_ > 0) line->ClickAnimation(clicked_);
    if (waits_ && index == GetScrollIndex()) line->ShowBeforeVictory();
    return item;
  });
  ScrollRefreshState();
  ScrollToItem(GetScrollIndex(), waits_).Forget();
}

// What waits longest is claimed first; a new arena is reached from the one before.
int ArenaProgressPanel::GetScrollIndex() {
  // With 5 arenas unlocked the current one has index 4; with none it is 0.
  const int current = std::max(ArenaManager::Instance().GetUnLockArenaCount() - 1, 0);
  const ArenaProgressManager& arenas = ArenaProgressManager::Instance();
  // With those 5 arenas a celebration goes to index 3, the arena just completed.
  if (arenas.arenaProgressAnimationIng) return std::max(current - 1, 0);
  const int waits = arenas.GetArenaStayChainReward();
  // The manager counts from 1 and gives less if nothing waits: 3 leads to index 2.
  return waits < 1 ? current : waits - 1;
}

engine::Task<> ArenaProgressPanel::ScrollToItem(int index, bool follows) {
  constexpr float kPause = 0.1f, kSeconds = 0.2f, kFromEdge = 450;
  {
    // The mask lasts as long as this block, so it is gone before the follow animation begins.
    const GameModule::MaskManager::Hold mask("ArenaProgress");
    ArenaProgressManager::Instance().ProgressScrollNowTime = kSeconds;
    co_await engine::Seconds(kPause);
    // One also sees where the bar of the arena before ends.
    co_await LoopListLoopScrollView()->MoveTo(index, index > 0 ? kFromEdge : 0, kSeconds);
  }
  // Lines that come into view during the scroll still pop up; later ones are drawn plainly.
  clicked_ = 0;
  if (follows) co_await PlayFollowAnimation(index);
}

engine::Task<> ArenaProgressPanel::PlayFollowAnimation(int index) {
  co_await engine::NextFrame();
  // From now on a redraw must show the real share, not the one before the victory.
  waits_ = false;
  ArenaProgressManager& arenas = ArenaProgressManager::Instance();
  const std::string greeting = PathInArt(PanelPaths::UnLockArenaTipPanel, PanelPaths::NewUnLockArenaTipPanel);
  try {
    // If the line is not in view there is no bar to fill, and the greeting follows directly.
    if (engine::SceneObject* item = LoopListLoopScrollView()->Shown(index)) {
      co_await item->Get<ArenaProgressItem_Line>()->UpdateUIFollowAnimation();
    }
    // Somebody may have closed the road.
    if (arenas.arenaProgressAnimationIng) co_await arenas.ShowUnLockArenaTipPanel();
  } catch (const engine::Cancelled&) {
    // The line went away meanwhile; the road itself is still there.
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("The new arena cannot be shown: ") + error.what());
  }
  // Nobody stays locked in on the road.
  if (!arenas.arenaProgressAnimationIng || UIManager::IsShowing(greeting)) co_return;
  // Reached when the celebration is still on but no greeting is open, for instance after an error
  // above.
  arenas.EndCelebration(ArenaManager::Instance().GetNowPlayArenaInfo().id);
}

void ArenaProgressPanel::UpdateInfo(const PanelArgs& args) {
  ScrollRefreshState();
  LoopListLoopScrollView()->Refresh();
}

void ArenaProgressPanel::ScrollRefreshState() {
  // Runs at opening and again in UpdateInfo, which the end of the unlock animation triggers; that
  // is what gives scrolling and the button back.
  const bool free = !ArenaProgressManager::Instance().arenaProgressAnimationIng;
  ScrollRectLoopScrollView()->SetEnabled(free);
  ButtonExtendBtnBack()->SetInteractable(free);
}

void ArenaProgressPanel::OnButtonExtendBtnBackClicked() {
  if (!ArenaProgressManager::Instance().arenaProgressAnimationIng) {
    ArenaProgressPanelComponents::OnButtonExtendBtnBackClicked();
  }
}

void ArenaProgressPanel::Hide() {
  ArenaProgressPanelComponents::Hide();
  ArenaProgressManager& arenas = ArenaProgressManager::Instance();
  // Closing the road in the middle of a celebration ends it here, so the flag does not lock the
  // next opening.
  if (!arenas.arenaProgressAnimationIng) return;
  arenas.EndCelebration(ArenaManager::Instance().GetNowPlayArenaInfo().id);
}

}  // namespace UIModule
