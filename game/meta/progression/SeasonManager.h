#pragma once

#include <string>
#include <vector>

#include "engine/base/TimeSpan.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/records/Enums.h"
#include "game/data/tables/SeasonConfig.h"
#include "game/data/tables/WeeklyClashConfig.h"
#include "game/publisher/SeasonTrackCustomEventController.h"

namespace GameModule {

// The calendar of seasons and weekly clashes.
class SeasonManager : public ToolModule::ManagerBase<SeasonManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // From the first one on, in their order.
  std::vector<DataModule::SeasonConfig> seasonConfigs;
  std::vector<DataModule::WeeklyClashConfig> weeklyClashConfigs;
  SDKModule::SeasonTrackCustomEventController seasonTrackCustomEventController;

  // Of the season whose pictures are shown, also before the records are loaded.
  static int GetCurrentSeasonNumber();

  // There is no season yet.
  DataModule::SeasonStatus GetCurrentSeasonStatus() const { return DataModule::SeasonStatus::NoSeason; }
  // A weekly clash is on, and how long its present phase still lasts.
  bool IsShowWeeklyClashEnterBtn() const { return false; }
  engine::TimeSpan GetCurrentWeeklyClashPhaseRemainingTime() const { return {}; }
  // Points that the season's pass can still get today, and in a day: "500 / 500".
  std::string GetDailySeasonPassScoreString() const { return "500 / 500"; }

  // Battles that a player gets in each clash.
  int WeeklyClashMaxBattleNumber() const;
  // The place of the player's present clash in its season, from 1 on; 0 without one.
  int GetWeeklyClashIndexInSeason() const;
  // Of the season to which the player's present clash belongs; empty without one.
  std::string GetSeasonLeaderboardIdByWeeklyClash() const;
};

}  // namespace GameModule
