/*
 * Turns a reward text into a list of rewards and fills one cell with each. Show does this with its
 * first argument once the base panel is shown, and UpdateRewardItemUI can be called again with
 * another text.
 */
#include "game/ui/framework/widgets/RewardItemUIScrollView.h"

#include "game/meta/progression/RewardManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, RewardItemUIScrollView);

namespace UIModule {

engine::Task<> RewardItemUIScrollView::Show(PanelArgs args) {
  co_await RewardItemUIScrollViewComponents::Show(args);
  UpdateRewardItemUI(args.Text(0));
}

void RewardItemUIScrollView::UpdateRewardItemUI(std::string_view rewardStringByRank) {
  const GameModule::RewardConfig rewards = GameModule::RewardManager::Instance().GetRewardConfig(
      rewardStringByRank, GameModule::CurrencyTransactionSceneType::shop_related);
  // The config ends with this call; a cell keeps its reward through its own shared entry.
  UIFramework::FillCells<RewardItemUI>(ObjectContent(), rewards.RewardAssetList,
                                       [](RewardItemUI& cell, const auto& reward) { cell.UpdateInfo(reward); });
}

}  // namespace UIModule
