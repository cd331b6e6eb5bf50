#pragma once

#include "game/data/records/CardTalents.h"
#include "game/data/records/RankItemData.h"
#include "game/data/records/UserHeroCardData.h"

namespace DataModule {

// The opponent of one battle.
struct EnemyBattleDataCofig {
  RECORD(EnemyBattleDataCofig);
  // Of the main tower.
  STORED(attackLevel, int) = 0;
  STORED(hpLevel, int) = 0;
  STORED(cdLevel, int) = 0;
  // Name, portrait and trophies; may be none.
  STORED(info, std::shared_ptr<RankItemData>);
  STORED(enemyPropId, std::string);
  // The deck in its order, and each card's level.
  STORED(battleCardIDList, std::vector<std::string>);
  STORED(cardLevelDic, engine::OrderedMap<std::string, int>);
  STORED(cardTalentDic, engine::OrderedMap<std::string, int>);
  STORED(cardTalentUnLockDic, engine::OrderedMap<std::string, std::vector<int>>);
  // Talents of the second and of the third system, by card.
  STORED(cardTalentUnLockDic2, engine::OrderedMap<std::string, std::vector<int>>);
  STORED(cardTalentProfileV3, engine::OrderedMap<std::string, TalentV3EnemyCardProfileData>);
  STORED(difficultLevel, int) = 0;
  STORED(difficultyByTrophyConfigId, std::string);
  STORED(blessId, std::string);

  // The deck as new cards with their levels; cards without a level are left out.
  SharedList<UserHeroCardData> GetCardList() const;
  void SetDifficultLevel(int num) { difficultLevel = num; }
};

}  // namespace DataModule
