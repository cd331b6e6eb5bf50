/*
 * Exposes the limit of a channel and turns the text column for reservation into a bool through
 * StringTool::ToBool.
 */
#pragma once

#include "game/core/tools/StringTool.h"
#include "game/data/tables/GlobalBattleExtraLimitChannelInfoColumns.h"

namespace DataModule {

struct GlobalBattleExtraLimitChannelInfo : GlobalBattleExtraLimitChannelInfoColumns {
  int MaxCount() const { return maxCount; }
  bool ReservationEnabled() const { return ToolModule::StringTool::ToBool(reservationEnabled); }
};

}  // namespace DataModule
