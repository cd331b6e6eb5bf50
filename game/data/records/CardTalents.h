// What a player's cards, and an opponent's, have of the three talent systems.
#pragma once

#include <algorithm>
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

#include "engine/json/Record.h"

namespace DataModule {

// First system.
struct UserCardTalentData {
  RECORD(UserCardTalentData);
  // The most talents the card has ever held.
  STORED(maxCostTalentNumber, int) = 0;
  STORED(cardTalentList, std::vector<int>);

  // Whether the card now holds more talents than ever.
  bool AddOneCardTalent(int talentId) {
    if (std::ranges::find(cardTalentList, talentId) == cardTalentList.end()) cardTalentList.push_back(talentId);
    const int count = static_cast<int>(cardTalentList.size());
    return count > std::exchange(maxCostTalentNumber, std::max(count, maxCostTalentNumber));
  }
  // By its place in the list; nothing where there is none.
  void RemoveOneCardTalent(int index) {
    if (index >= 0 && index < static_cast<int>(cardTalentList.size())) {
      cardTalentList.erase(cardTalentList.begin() + index);
    }
  }
};

// Second system: one talent of a card.
struct Talent2Data {
  RECORD(Talent2Data);
  // The present level's id, and the talent's own.
  STORED_TEXTS(id, baseId);
  // 0 means locked.
  STORED(level, int) = 0;
  // 0 for the talents that every card has, from 1 on for the epic ones.
  STORED(talentIndex, int) = 0;

  bool IsUnLock() const { return level > 0; }
};

// Third system: one card's progress.
struct TalentV3CardProgressData {
  RECORD(TalentV3CardProgressData);
  STORED(cardId, std::string);
  STORED(unlockedEntryIds, std::vector<std::string>);
  // The talents that these entries give.
  STORED(unlockedTalentIdsCache, std::vector<std::string>);
  STORED(lastUnlockedEntryId, std::string);
  STORED(lastUnlockUnixTime, std::int64_t) = 0;
  STORED(grantedByMigration, bool) = false;
  STORED(schemaVersion, int) = 0;
};

// The same for an opponent's card.
struct TalentV3EnemyCardProfileData {
  RECORD(TalentV3EnemyCardProfileData);
  STORED(cardId, std::string);
  STORED(unlockedEntryIds, std::vector<std::string>);
  STORED(unlockedTalentIdsCache, std::vector<std::string>);
  STORED(schemaVersion, int) = 0;
};

// The one-time move from the second system to the third.
struct TalentV3MigrationData {
  RECORD(TalentV3MigrationData);
  STORED(initialized, bool) = false;
  STORED(initializedFromLegacyV2, bool) = false;
  // Tells what the second system held at the move.
  STORED(legacyProfileHash, std::string);
  STORED(migrationCredit, int) = 0;
  STORED(migrationCreditConsumed, int) = 0;
  STORED(lastMigrationVersion, std::string);
  STORED(migratedAtUnixTime, std::int64_t) = 0;
  STORED(refundedAbilityStone, int) = 0;
  STORED(hadShownRefundPopup, bool) = false;
};

}  // namespace DataModule
