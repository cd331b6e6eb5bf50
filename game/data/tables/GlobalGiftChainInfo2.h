/*
 * Hands out the rewards of a gift chain row from the B column.
 */
#pragma once

#include "game/data/tables/GlobalGiftChainInfo2Columns.h"

namespace DataModule {

struct GlobalGiftChainInfo2 : GlobalGiftChainInfo2Columns {
  const std::string& rewards() const { return rewardsB; }
};

}  // namespace DataModule
