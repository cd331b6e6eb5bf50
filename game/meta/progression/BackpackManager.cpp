/*
 * Fills the backpack's cells from two sources: the player's balances of the four wild cards and,
 * in group B of the chest test, the stock that BoxManager has counted by kind. Nothing is kept
 * between calls; each one builds the list anew and sorts it.
 */
#include "game/meta/progression/BackpackManager.h"

#include <algorithm>

#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerResourceData.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/meta/progression/BoxManager.h"

namespace GameModule {

using DataModule::DataManager;
using StrConstants::ResourcesId;

std::vector<BackpackData> BackpackManager::GetUniversalCardData() {
  constexpr std::size_t kEmptyCells = 21;
  constexpr std::string_view kWildCards[] = {ResourcesId::UniversalCardR, ResourcesId::UniversalCardSR,
                                             ResourcesId::UniversalCardSSR, ResourcesId::UniversalCardSSSR};
  std::vector<BackpackData> cells;
  for (const auto& row : DataManager::GlobalInfo->baseAssetInfos) {
    if (std::ranges::find(kWildCards, row.id) == std::end(kWildCards)) continue;
    const engine::BigInt count = DataManager::newUserData->playerResourcesData->GetResourceCount(row.id);
    cells.push_back({std::make_shared<RewardConfigSingle>(&row, count.ToString()), count, nullptr, 0});
  }
  cells.resize(cells.size() + kEmptyCells);
  return cells;
}

std::vector<BackpackData> BackpackManager::GetAllBackpackDatas() const {
  std::vector<BackpackData> cells = GetUniversalCardData();
  if (SDKModule::ABTestManager::Instance().ChestImprove01IsBTest()) {
    for (const ChooseBoxData& chests : BoxManager::Instance().GetChestBoxData()) {
      cells.push_back({nullptr, 0, chests.BoxData, chests.BoxCount});
    }
  }
  // Chests compare by BoxCount, the rest by Count. The sort must be stable: a wild card of which
  // there is none ties with the empty cells, and stays in front of them only because it was added
  // first.
  std::ranges::stable_sort(cells, std::greater(), [](const BackpackData& cell) {
    return cell.BoxData ? engine::BigInt(cell.BoxCount) : cell.Count;
  });
  return cells;
}

}  // namespace GameModule
