/*
 * Exposes the weight column of a summon pool row unchanged.
 */
#pragma once

#include "game/data/tables/GlobalSummonPoolInfoColumns.h"

namespace DataModule {

struct GlobalSummonPoolInfo : GlobalSummonPoolInfoColumns {
  int Weight() const { return weight; }
};

}  // namespace DataModule
