#include "game/meta/progression/RewardManager.h"

#include "engine/base/Number.h"
#include "game/core/constants/AssetPaths.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalBannerInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/tables/GlobalExpression.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/data/tables/GlobalRandomHeroCardInfo.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

void RewardManager::RewardUser(const RewardConfig& config) {
  for (const RewardConfig::Entry& entry : config.RewardAssetList) {
    const auto count = engine::ParseInt(entry->Num);
    if (!entry->Info || entry->Info->Id()[0] != '2' || !count) continue;
    UserResourcesManager::Instance().AddResourceCount(entry->Info->Id(), *count, false,
                                                      config.currencyTransactionSceneType);
  }
}

bool RewardManager::IsAnyRewardPanelShowing() {
  using StrConstants::PanelPaths;
  return UIFramework::UIManager::IsShowing(
      StrConstants::PathInArt(PanelPaths::RewardPanel, PanelPaths::NewRewardPanel));
}

const DataModule::IGlobalAssetsInfo* RewardManager::TryFindAssetsInfo(std::string_view id) {
  const auto& tables = DataModule::DataManager::GlobalInfo;
  if (id.empty() || !tables) return nullptr;
  switch (id[0]) {
    case '1':
      return tables->heroCardInfos.Find(id);
    case '2':
      return tables->baseAssetInfos.Find(id);
    case '3':
      return tables->propInfoList.Find(id);
    case '4':
      return tables->boxInfos.Find(id);
    case '5':
      return tables->randomHeroCardInfos.Find(id);
    case '6':
      return tables->GlobalBannerInfos.Find(id);
    case '7':
      return tables->GlobalExpressionInfos.Find(id);
    default:
      return nullptr;
  }
}

}  // namespace GameModule
