/*
 * Shows one row per player level and scrolls to the current one or, when opened for a fresh level,
 * plays that row's unlocking first and the congratulation after it. Show decides between the two,
 * fills the list and starts the rest without waiting for it. The rows learn from isUpgrad which of
 * them must still look locked, so it has to be set before the list is built. The waiting parts
 * outlive that call and compare show_ with a copy taken at their start to notice a newer show.
 */
#include "game/ui/progress/UpgradeRewardsPreviewPanel.h"

#include <algorithm>

#include "game/data/DataManager.h"
#include "game/data/tables/GlobaUpgradeReward.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/UpgradeRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/progress/UpgradeRewardsItem.h"

PANEL_CLASS(UIModule, UpgradeRewardsPreviewPanel);

namespace UIModule {

void UpgradeRewardsPreviewPanel::OnCreated() {
  SetTweenRoot(ObjectContents());
  EventManager::Instance().StartListening(Events::UpgradeRewardRefreshList, this,
                                          [this] { LoopListScrollView()->Refresh(); });
}

engine::Task<> UpgradeRewardsPreviewPanel::Show(PanelArgs args) {
  if (IsPlayTween()) co_return;
  co_await UpgradeRewardsPreviewPanelComponents::Show(args);
  const auto& rows = DataModule::DataManager::GlobalInfo->globaUpgradeRewards;
  const int level = GameModule::UserResourcesManager::Instance().ExpLevel();
  // A new level needs a row of its own: with 30 rows, level 31 just scrolls, and so does level 1.
  const bool isNew = args.Get<bool>(0) && level > 1 && level <= static_cast<int>(rows.size());
  SetNewLevel(isNew ? level : 0);
  ++show_;
  LoopListScrollView()->Init(static_cast<int>(rows.size()), [this, &rows](int index) {
    engine::SceneObject* item = LoopListScrollView()->New(Here("UpgradeRewardsItem", "NewUpgradeRewardsItem"));
    item->Get<UpgradeRewardsItem>()->Refresh(rows[static_cast<std::size_t>(index)], isUpgrad == index + 1);
    return item;
  });
  if (isNew) {
    ShowNewLevel(level).Forget();
  } else {
    SmoothScroll(level).Forget();
  }
}

void UpgradeRewardsPreviewPanel::SetNewLevel(int level) {
  isUpgrad = level;
  GameModule::UpgradeRewardManager::Instance().SetPresentsLevel(level > 0);
}

engine::Task<> UpgradeRewardsPreviewPanel::SmoothScroll(int level) {
  constexpr float kPause = 0.1f, kSeconds = 0.2f;
  const int show = show_;
  co_await engine::Seconds(kPause);
  // Rows count from 0 and levels from 1, so level 5 scrolls to row 4.
  if (show == show_) co_await LoopListScrollView()->MoveTo(std::max(level - 1, 0), 0, kSeconds);
}

engine::Task<> UpgradeRewardsPreviewPanel::ShowNewLevel(int level) {
  // Lives in the coroutine until it ends, whichever return it takes.
  const GameModule::MaskManager::Hold mask("UpgradeRewardsPreviewPanel");
  const int show = show_;
  co_await SmoothScroll(level);
  if (engine::SceneObject* item = LoopListScrollView()->Shown(level - 1)) {
    co_await item->Get<UpgradeRewardsItem>()->UpgradeRefresh();
  }
  if (show != show_) co_return;
  // Cleared before the refresh, so that the row is redrawn as an ordinary one.
  SetNewLevel(0);
  LoopListScrollView()->Refresh(level - 1);
  co_await GameModule::UpgradeRewardManager::Instance().ShowUpgradeRewardsPanel();
}

}  // namespace UIModule
