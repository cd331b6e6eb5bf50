#include "game/ui/framework/widgets/RewardItemUIScrollView.h"

#include "engine/ui/Layouts.h"
#include "engine/ui/PartType.h"
#include "game/meta/progression/RewardManager.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, RewardItemUIScrollView);

namespace UIModule {

engine::Task<> RewardItemUIScrollView::Show(PanelArgs args) {
  co_await RewardItemUIScrollViewComponents::Show(args);
  UpdateRewardItemUI(args.Text(0));
}

void RewardItemUIScrollView::UpdateRewardItemUI(std::string_view rewardStringByRank) {
  if (_rewardItemCache.empty()) _rewardItemCache = ObjectContent()->AllBelow<RewardItemUI>(true);
  for (RewardItemUI* cell : _rewardItemCache) cell->Object().SetActive(false);
  const GameModule::RewardConfig rewards = GameModule::RewardManager::Instance().GetRewardConfig(
      rewardStringByRank, GameModule::CurrencyTransactionSceneType::shop_related);
  for (std::size_t i = 0; i < rewards.RewardAssetList.size(); ++i) {
    if (i == _rewardItemCache.size()) {
      engine::SceneObject* another = engine::Layouts::MakeAnother(_rewardItemCache[0]->Object(), ObjectContent());
      _rewardItemCache.push_back(another->Get<RewardItemUI>());
    }
    _rewardItemCache[i]->Object().SetActive(true);
    _rewardItemCache[i]->UpdateInfo(rewards.RewardAssetList[i]);
  }
}

}  // namespace UIModule
