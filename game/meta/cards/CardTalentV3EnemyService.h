#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"
#include "game/data/records/CardTalents.h"

namespace GameModule {

// What the cards of an opponent have learnt of the newer talents: the table of its strength tells.
class CardTalentV3EnemyService : public engine::Component {
 public:
  using Profile = DataModule::TalentV3EnemyCardProfileData;
  using Profiles = engine::OrderedMap<std::string, Profile>;

  // By card; the gold mine has none. The trophy row goes before the difficulty level, and may be blank.
  Profiles BuildEnemyTalentProfile(const std::vector<std::string>& battleCardIDList,
                                   const engine::OrderedMap<std::string, int>& cardLevelDic, int difficultLevel,
                                   std::string_view gameType, std::string_view difficultyByTrophyConfigId) const;
};

}  // namespace GameModule
