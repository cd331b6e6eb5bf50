/*
 * Ties a chest to its table row by position and turns the contents of an older chest into the text
 * of boxRewardCofig. The conversion reads both the chest row and the arena row, so boxID and
 * arenaID must be set before it.
 */
#include "game/data/records/UserBoxData.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"

namespace DataModule {

using ToolModule::StringTool::ToInt;

RECORD_TABLES(UserBoxData);

void UserBoxData::SetBoxId(std::string_view boxId) {
  // Only the last character counts: an id ending in 3 gives position 2, and one ending in 0 gives
  // -1, for which GetInfo finds nothing.
  boxID = boxId.empty() ? 0 : ToInt(boxId.substr(boxId.size() - 1)) - 1;
}

const GlobalBoxInfo* UserBoxData::GetInfo() const {
  const auto& table = DataManager::GlobalInfo->boxInfos;
  return boxID >= 0 && static_cast<std::size_t>(boxID) < table.size() ? &table[static_cast<std::size_t>(boxID)]
                                                                      : nullptr;
}

void UserBoxData::ConvertOldRewards() {
  const GlobalBoxInfo* info = GetInfo();
  const GlobalArenaInfo* arena = DataManager::GlobalInfo->arenaInfoDic.Find(arenaID);
  // Rewards that are already there are kept, so a second call changes nothing.
  if (!boxRewardCofig.empty() || !info || !arena) return;
  const std::string_view row = info->boxCardNumCofig;
  const std::vector<std::string_view> amounts = engine::Split(row.substr(0, row.find(';')), ',');
  // Such a factor may have decimals; all that comes out of it is whole.
  const float fold = arena->boxRewardFold;
  std::string rewards;
  for (std::size_t i = 0; i < amounts.size(); ++i) {
    if (i > 0) rewards += ',';
    // The arena's factor applies to the first four amounts only: at 1.5, "10,4,2,0,1" becomes
    // "15,6,3,0,1".
    rewards += i < 4 ? std::to_string(engine::RoundToInt(fold * static_cast<float>(ToInt(amounts[i]))))
                     : std::string(amounts[i]);
  }
  const std::string coins = std::to_string(coinRewardCount);
  // The one old coin count fills both places after the semicolon: 200 gives ";200,200".
  boxRewardCofig = rewards + ";" + coins + "," + coins;
}

}  // namespace DataModule
