#pragma once

#include "engine/base/OrderedMap.h"
#include "game/data/records/BFServerBaseData.h"

namespace DataModule {

// A named timer as it is saved.
struct TimeInfo {
  RECORD(TimeInfo);
  STORED(Key, std::string);
  STORED(StartTime, engine::DateTime);
  STORED(TargetEndTime, engine::DateTime);
  STORED(useStandardNetTime, bool) = false;
};

// The time service's own record.
struct PlayerTimeData : BFServerBaseData {
  RECORD(PlayerTimeData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerTimeData";
  STORED_AS(timeInfoDic, "tid", engine::OrderedMap<std::string, TimeInfo>);
  // When the player last left the game, by the network's local time; the minimum before the first time.
  STORED_AS(lastExitGameTime, "legt", engine::DateTime);
};

}  // namespace DataModule
