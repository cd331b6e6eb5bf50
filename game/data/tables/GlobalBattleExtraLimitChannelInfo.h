#pragma once

#include "engine/base/Number.h"
#include "game/data/tables/GlobalBattleExtraLimitChannelInfoColumns.h"
#include "game/data/tables/IsYes.h"

namespace DataModule {

struct GlobalBattleExtraLimitChannelInfo : GlobalBattleExtraLimitChannelInfoColumns {
  int MaxCount() const { return engine::ParseInt(maxCount).value_or(0); }
  bool ReservationEnabled() const { return IsYes(reservationEnabled); }
};

}  // namespace DataModule
