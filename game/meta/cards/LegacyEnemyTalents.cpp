/*
 * Works out the older talents of an opponent's cards from the talent row of the card and its
 * level. Fill leaves out cards that need nothing, then passes the row's lists of plain, epic and
 * gold ids through one helper, which asks a rule how far the talent has risen and stores the
 * raised id.
 */
#include "game/meta/cards/LegacyEnemyTalents.h"

#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/data/tables/GlobalCardTalent2Info.h"
#include "game/data/tables/GlobalUpgradeTalentPriceInfo.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/HeroCardManager.h"

namespace GameModule {

void LegacyEnemyTalents::Fill(DataModule::EnemyBattleDataCofig& enemy, const std::function<int()>& draw) {
  constexpr int kGoldSlot = 3;
  const DataModule::GlobalInfo& tables = *DataModule::DataManager::GlobalInfo;
  for (const std::string& card : enemy.battleCardIDList) {
    const auto* row = tables.globalCardTalent2BaseInfoDic.Find(card);
    // The entry made below counts as filled, so a card that is in the list twice gets its talents
    // once.
    if (!row || card == BattleDeck::GoldMineId || enemy.cardTalentUnLockDic2.Contains(card)) continue;
    const int cardLevel = enemy.cardLevelDic.Get(card);
    std::vector<int>& talents = enemy.cardTalentUnLockDic2[card];
    const auto add = [&](const std::string& ids, const std::function<int(int place)>& rise) {
      int place = 0;
      for (const std::string_view id : engine::Split(ids, ';')) {
        // The rule is asked before the id is looked at, so an empty piece still counts as a place.
        const int risen = rise(place++);
        // Levels have consecutive ids: 1001 that has risen by 2 is stored as 1003.
        if (risen >= 0 && !id.empty()) talents.push_back(ToolModule::StringTool::ToInt(id) + risen);
      }
    };
    const auto drawFor = [&](int slot) {
      const auto* price = tables.upgradeTalentPriceDic.Find(slot);
      // A locked slot, or one without a price row, gives -1 and uses up no draw.
      return price && cardLevel >= price->unlockLevel ? draw() : -1;
    };
    add(row->cardHaveTalent, [](int) { return 0; });
    // Places count from 0 and slots from 1, so the first epic talent asks for the level of slot 1.
    add(row->cardEpicTalent, [&](int place) { return drawFor(place + 1); });
    // Heroes have their skill from the beginning.
    add(row->cardGoldTalent, [&](int) { return HeroCardManager::GetCardIsSSSR(card) ? draw() : drawFor(kGoldSlot); });
  }
}

}  // namespace GameModule
