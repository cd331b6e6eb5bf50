#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"
#include "game/data/records/CardTalents.h"
#include "game/data/records/UserHeroCardData.h"

namespace GameModule {

// How many talents of each colour a card has, which its power follows.
class CardTalentV3PowerService : public engine::Component {
 public:
  struct TalentCounts {
    int blue = 0, purple = 0, gold = 0;
    std::vector<std::string> unlockedTalentIds;
  };

  // None for a record that is not the player's own: a copy for a preview has no talents.
  std::optional<TalentCounts> TryGetPlayerTalentCounts(const DataModule::UserHeroCardData& cardData) const;
  // None for a card without a profile.
  std::optional<TalentCounts> TryGetEnemyTalentCounts(
      std::string_view cardId,
      const engine::OrderedMap<std::string, DataModule::TalentV3EnemyCardProfileData>& enemyTalentProfiles) const;
};

}  // namespace GameModule
