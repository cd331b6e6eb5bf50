#pragma once

#include "engine/base/Number.h"
#include "game/data/tables/GlobalSummonPoolInfoColumns.h"

namespace DataModule {

struct GlobalSummonPoolInfo : GlobalSummonPoolInfoColumns {
  int Weight() const { return engine::ParseInt(weight).value_or(0); }
};

}  // namespace DataModule
