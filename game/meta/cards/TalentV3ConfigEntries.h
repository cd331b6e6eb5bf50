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

// One step of what a card learns.
struct TalentV3CardUnlockEntryConfig : DataModule::GlobalCardTalentV3CardUnlockInfo {
  const TalentV3TalentConfigEntry* talentInfo = nullptr;

  bool IsFree() const { return costType.empty() || costType == TalentV3CostTypes::None || costValue < 1; }
};

}  // namespace GameModule
