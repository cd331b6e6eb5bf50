/*
 * Turns the opponent's stored deck into card objects, made anew at each call, so that changing
 * them leaves this record as it was.
 */
#include "game/data/records/EnemyBattleDataCofig.h"

#include "game/core/tools/StringTool.h"

namespace DataModule {

RECORD_TABLES(EnemyBattleDataCofig);

SharedList<UserHeroCardData> EnemyBattleDataCofig::GetCardList() const {
  SharedList<UserHeroCardData> cards;
  for (const std::string& id : battleCardIDList) {
    const int* level = cardLevelDic.Find(id);
    // A card stored at level 0 still counts as having a level.
    if (!level || ToolModule::StringTool::IsNullOrEmpty(id)) continue;
    cards.push_back(std::make_shared<UserHeroCardData>());
    cards.back()->id = id;
    cards.back()->level = *level;
  }
  return cards;
}

}  // namespace DataModule
