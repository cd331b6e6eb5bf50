#pragma once

#include "engine/base/EnumNames.h"

namespace GameModule {

// What something was paid with.
NAMED_ENUM(CurrencyType, woods, gems, coins, iap, none, crystals, skillstones);

}  // namespace GameModule
