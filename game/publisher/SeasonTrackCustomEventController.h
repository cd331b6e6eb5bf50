#pragma once

#include "engine/base/Log.h"

namespace SDKModule {

// Reports of the weekly clash.
class SeasonTrackCustomEventController {
 public:
  void TrackWeeklyCompetition_FinishEvent() { engine::Log::Info("event custom WeeklyCompetition_Finish"); }
  void ChampionsRushFinishEvent() { engine::Log::Info("event custom ChampionsRush_Finish"); }
};

}  // namespace SDKModule
