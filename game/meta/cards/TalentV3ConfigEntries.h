// The rows of the newer talent system as it works with them: checked, and tied to each other.
#pragma once

#include "game/core/constants/Constants.h"
#include "game/data/tables/GlobalCardTalentV3CardUnlockInfo.h"
#include "game/data/tables/GlobalCardTalentV3TalentInfo.h"
#include "game/meta/cards/TalentV3ParsedJsonArgs.h"

namespace GameModule {

struct TalentV3TalentColors {
  CONSTANTS(NAMED(Blue), NAMED(Purple), NAMED(Gold));
};
struct TalentV3CostTypes {
  CONSTANTS(NAMED(None), NAMED(AbilityStone), NAMED(MigrationCredit));
};

// One level of a talent.
struct TalentV3TalentConfigEntry : DataModule::GlobalCardTalentV3TalentInfo {
  TalentV3ParsedJsonArgs parsedJsonArgs;
};

// How many talents of each colour.
struct TalentV3ColourCounts {
  int blue = 0, purple = 0, gold = 0;

  void Add(const TalentV3TalentConfigEntry& talent) {
    blue += talent.talentColor == TalentV3TalentColors::Blue;
    purple += talent.talentColor == TalentV3TalentColors::Purple;
    gold += talent.talentColor == TalentV3TalentColors::Gold;
  }
};

// One step of what a card learns.
struct TalentV3CardUnlockEntryConfig : DataModule::GlobalCardTalentV3CardUnlockInfo {
  const TalentV3TalentConfigEntry* talentInfo = nullptr;

  bool IsFree() const { return costType.empty() || costType == TalentV3CostTypes::None || costValue < 1; }
};

}  // namespace GameModule
