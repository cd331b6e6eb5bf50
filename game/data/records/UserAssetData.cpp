/*
 * Creates an asset record with a fresh id and its default amount, finds its table row by infoId,
 * and changes amounts kept as text.
 */
#include "game/data/records/UserAssetData.h"

#include "engine/base/Packing.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalAssetInfo.h"

namespace DataModule {

RECORD_TABLES(UserDataBase, UserAssetData);

UserAssetData::UserAssetData(const GlobalAssetInfo& info) : infoId(info.id), count(std::to_string(info.defaultValue)) {
  id = engine::NewGuid();
}

const GlobalAssetInfo* UserAssetData::GetInfo() const {
  return DataManager::GlobalInfo->baseAssetInfos.Find(infoId);
}

void ChangeCount(std::string& count, int delta) {
  // Added in 64 bits so that nothing overflows before the clamp: 2147483647 plus 5 stays
  // 2147483647.
  const std::int64_t sum = std::int64_t{ToolModule::StringTool::ToInt(count)} + delta;
  constexpr std::int64_t kMost = std::numeric_limits<int>::max();
  count = std::to_string(std::clamp(sum, -kMost, kMost));
}

}  // namespace DataModule
