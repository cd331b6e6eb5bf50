#pragma once

#include "game/data/records/BFServerBaseData.h"

namespace DataModule {

struct PlayerCoreData : BFServerBaseData {
  RECORD(PlayerCoreData, BFServerBaseData);
  // Set once; the minimum before.
  STORED(firstEnterGameTime, engine::DateTime);
  // Timers of an older form have been moved to the time record.
  STORED_AS(playerTimeInfoConverted, "ptic", bool) = false;
};

}  // namespace DataModule
