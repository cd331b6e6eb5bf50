#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "engine/scene/Component.h"
#include "game/data/records/CardTalents.h"
#include "game/data/records/UserHeroCardData.h"
#include "game/meta/cards/TalentV3ConfigEntries.h"

namespace GameModule {

// What a card has learnt, which its power follows.
struct CardTalentV3Counts : TalentV3ColourCounts {
  // Each talent once.
  std::vector<std::string> talentIds;
};

class CardTalentV3PowerService : public engine::Component {
 public:
  // None for a record that is not the player's own: a copy for a preview has no talents.
  std::optional<CardTalentV3Counts> TryGetPlayerTalentCounts(const DataModule::UserHeroCardData& cardData) const;
  // None for a card without a profile.
  std::optional<CardTalentV3Counts> TryGetEnemyTalentCounts(
      std::string_view cardId,
      const engine::OrderedMap<std::string, DataModule::TalentV3EnemyCardProfileData>& enemyTalentProfiles) const;
};

}  // namespace GameModule
