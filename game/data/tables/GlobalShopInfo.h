/*
 * Reads the reward of a shop row from the B column and its weekly limit from limitCount.
 */
#pragma once

#include "game/data/tables/GlobalShopInfoColumns.h"

namespace DataModule {

struct GlobalShopInfo : GlobalShopInfoColumns {
  const std::string& reward() const { return rewardB; }
  int EffectiveWeeklyLimitCount() const { return limitCount; }
};

}  // namespace DataModule
