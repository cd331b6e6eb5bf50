#pragma once

#include "game/data/tables/GlobalCardTalentInfoColumns.h"

namespace DataModule {

// A talent of the second talent system.
struct GlobalCardTalentInfo : GlobalCardTalentInfoColumns {
  // Throws std::invalid_argument when the column names no event, in exact case, and holds no number.
  GameEventType GetTriggerType() const;
};

}  // namespace DataModule
