/*
 * Gives the rewards of three days from paired columns: the B column wins when it holds text, and
 * an empty B column falls back to A, so either may be left out.
 */
#pragma once

#include "game/data/tables/GlobaMultistageNewcomerPackageInfoColumns.h"

namespace DataModule {

struct GlobaMultistageNewcomerPackageInfo : GlobaMultistageNewcomerPackageInfoColumns {
  const std::string& day1Rewards() const { return day1RewardsB.empty() ? day1RewardsA : day1RewardsB; }
  const std::string& day2Rewards() const { return day2RewardsB.empty() ? day2RewardsA : day2RewardsB; }
  const std::string& day3Rewards() const { return day3RewardsB.empty() ? day3RewardsA : day3RewardsB; }
};

}  // namespace DataModule
