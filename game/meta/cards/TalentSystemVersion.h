/*
 * Tells the two talent systems apart, with fixed values 2 and 3.
 */
#pragma once

#include "engine/base/EnumNames.h"

namespace DataModule {
NAMED_ENUM(TalentSystemVersion, LegacyV2 = 2, BattleOverhaulV1 = 3);
}
