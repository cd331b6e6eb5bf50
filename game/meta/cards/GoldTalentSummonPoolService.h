#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/data/tables/Enums.h"

namespace GameModule {

// Gold talents that summon draw from a pool of cards, each as likely as its weight says.
struct GoldTalentSummonPoolService {
  // The queen's court grows with her talent: R cards at its first level, SR ones from the second on, SSR ones from the
  // third. Other pools are open from the start.
  static constexpr std::string_view QueenSummonPoolId = "UndeadBluePurple";

  // What a spawn needs of the drawn card.
  struct SummonPoolPickResult {
    std::string PoolId, CardId, RoleInfoId;
    DataModule::RareLevel RareLevel;
    DataModule::CardFettersType FetterType;
    DataModule::AtkWayType AtkWayType;
  };

  // None for a pool without a card that may come, or when the drawn card has no unit.
  static std::optional<SummonPoolPickResult> TryPick(std::string_view poolId, int talentLevel = 0);
  // So many, or none at all.
  static std::vector<SummonPoolPickResult> TryPickMultiple(std::string_view poolId, int talentLevel, int count);
};

}  // namespace GameModule
