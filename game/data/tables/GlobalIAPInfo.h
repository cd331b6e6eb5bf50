#pragma once

#include "game/data/tables/GlobalIAPInfoColumns.h"

namespace DataModule {

// A store product and what it grants.
struct GlobalIAPInfo : GlobalIAPInfoColumns {
  std::string reward() const { return GetAdjustedRewardForWeeklyHeroImproveV2(rewardB); }
  const std::string& GetProductId() const { return googleProductId; }
  // The three weekly hero packs grant half of the coins and gems that their row names.
  std::string GetAdjustedRewardForWeeklyHeroImproveV2(const std::string& rewardValue) const;
};

}  // namespace DataModule
