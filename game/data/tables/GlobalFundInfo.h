/*
 * Hands out the three fund rewards straight from the B columns, with no flag or fallback
 * consulted.
 */
#pragma once

#include "game/data/tables/GlobalFundInfoColumns.h"

namespace DataModule {

struct GlobalFundInfo : GlobalFundInfoColumns {
  const std::string& reward1() const { return reward1B; }
  const std::string& reward2() const { return reward2B; }
  const std::string& reward3() const { return reward3B; }
};

}  // namespace DataModule
