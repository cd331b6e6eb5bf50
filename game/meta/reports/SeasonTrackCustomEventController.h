#pragma once

#include "engine/base/Log.h"

namespace SDKModule {

// Reports of the weekly clash.
class SeasonTrackCustomEventController {
 public:
  void TrackWeeklyCompetition_StartGame() { engine::Log::Info("event custom WeeklyCompetition_StartGame"); }
  void TrackWeeklyCompetition_FinishGame(bool isWin) {
    engine::Log::Info(isWin ? "event custom WeeklyCompetition_Win" : "event custom WeeklyCompetition_Lose");
  }
  void TrackWeeklyCompetition_FinishEvent() { engine::Log::Info("event custom WeeklyCompetition_Finish"); }
  void ChampionsRushFinishEvent() { engine::Log::Info("event custom ChampionsRush_Finish"); }
};

}  // namespace SDKModule
