#pragma once

#include <optional>
#include <string>

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"
#include "game/data/records/CardTalents.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/meta/cards/TalentV3ConfigEntries.h"

namespace GameModule {

// How many talents of each colour a card has, which its power follows.
class CardTalentV3PowerService : public engine::Component {
 public:
  // None for a record that is not the player's own: a copy for a preview has no talents.
  std::optional<TalentV3ColourCounts> TryGetPlayerTalentCounts(const DataModule::UserHeroCardData& cardData) const;
  // None for a card without a profile.
  std::optional<TalentV3ColourCounts> TryGetEnemyTalentCounts(
      std::string_view cardId,
      const engine::OrderedMap<std::string, DataModule::TalentV3EnemyCardProfileData>& enemyTalentProfiles) const;
};

}  // namespace GameModule
