/*
 * Makes rows for the list of ranks: the player's with the given trophies and a fixed portrait, an
 * opponent's with both drawn at random. The rank table must be loaded before an opponent is made.
 */
#include "game/data/records/RankItemData.h"

#include <algorithm>

#include "engine/base/Dice.h"
#include "game/core/constants/SharedTexts.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalDanInfo.h"

namespace DataModule {

RECORD_TABLES(RankItemData);

RankItemData::RankItemData(int trophyOrDanNum, bool isPlayer, std::string name)
    : iconPath("1003"), name(std::move(name)), trophyNum(trophyOrDanNum), isPlayer(isPlayer) {
  if (isPlayer) return;
  const GlobalInfo& info = *DataManager::GlobalInfo;
  engine::Dice& dice = engine::Dice::Shared();
  iconPath = info.HeadShotIDS[static_cast<std::size_t>(dice.Range(0, static_cast<int>(info.HeadShotIDS.size())))];
  // The highest rank has no upper bound: its players meet the rank below.
  const int dan = std::clamp(trophyOrDanNum, 1, static_cast<int>(info.danInfos.size()) - 1);
  // Rank 3 draws between the requirements of rows 2 and 3. With 10 rows, rank 10 is clamped to 9
  // and uses rows 8 and 9; the clamp needs at least two rows.
  const auto require = [&](int row) { return info.danInfos.at(static_cast<std::size_t>(row)).trophyRequire; };
  trophyNum = dice.Range(require(dan - 1), require(dan));
}

std::string RankItemData::ShownName() const {
  return name == StrConstants::Other::EnemyName ? ToolModule::StringTool::GetLocalization("MainCityEnemy_Name") : name;
}

}  // namespace DataModule
