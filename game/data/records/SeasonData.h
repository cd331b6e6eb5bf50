#pragma once

#include <cstdint>
#include <string>

#include "game/data/records/Enums.h"
#include "game/data/records/FundData.h"
#include "game/data/records/UserAssetData.h"
#include "game/data/tables/SeasonConfig.h"
#include "game/data/tables/WeeklyClashConfig.h"

namespace DataModule {

struct SeasonRankData {
  RECORD(SeasonRankData);
  STORED(playerName, std::string);
  STORED(score, int) = 0;
  STORED(rank, int) = 0;
};

struct WeeklyClashBattleLog {
  RECORD(WeeklyClashBattleLog);
  STORED(isWin, bool) = false;
  // The row that the opponent was made from; may be empty.
  STORED(difficultyConfigId, std::string);
  // Unix seconds of the local network time at its end.
  STORED(battleTimestamp, std::int64_t) = 0;
};

struct SingleSeasonData {
  RECORD(SingleSeasonData);
  STORED(hadPlayedIntroAnimation, bool) = false;
  STORED(hadBuyPass, bool) = false;
  STORED(seasonId, std::string);
  STORED(hadClaimSeasonReward, bool) = false;
  // As last computed and posted.
  STORED(score, int) = 0;
  STORED(battlesNumber, int) = 0;
  STORED(winBattlesNumber, int) = 0;
  STORED(rankData, std::vector<SeasonRankData>);
  // On the season's leaderboard: 0 not asked yet, -1 none.
  STORED(rank, int) = 0;
  // Its pass, as it stood when another season took its place. None while the season runs.
  STORED(pass, std::shared_ptr<FundData>);

  // None for a season that the calendar lacks.
  const SeasonConfig* GetConfig() const;
  SeasonStatus GetStatus() const;
  // What all its clashes come to.
  int CalculateRealScore() const;
};

struct SingleWeeklyClashData {
  RECORD(SingleWeeklyClashData);
  STORED(id, std::string);
  // Wins that count towards taking part.
  STORED(requirementStatusBattleNumber, int) = 0;
  STORED(remainingBattleNumber, int) = 0;
  STORED(battlesNumber, int) = 0;
  STORED(winBattlesNumber, int) = 0;
  STORED(hadClaimReward, bool) = false;
  STORED(scores, int) = 0;
  STORED(battleLogs, std::vector<WeeklyClashBattleLog>);
  STORED(weeklyClashStatus, WeeklyClashStatus) = WeeklyClashStatus::NoClash;
  STORED(rankData, std::vector<SeasonRankData>);
  STORED(rank, int) = 0;

  const WeeklyClashConfig* GetConfig() const;
  // Its season's record, made if need be; none for a clash that the calendar lacks.
  std::shared_ptr<SingleSeasonData> GetSeason() const;
  // Reports the end of the battles once.
  void ChangeWeeklyClashStatus(WeeklyClashStatus status);
  // From the log of its battles; a stored score counts only without one, and only if it is possible.
  int CalculateRealScore() const;
};

// Seasons and weekly clashes. Nothing here saves: the core record holds it.
struct SeasonData {
  RECORD(SeasonData);
  // Experience of the season pass received today: how often, and how much.
  STORED(PlayerDailyGetSeasonPassCount, int) = 0;
  STORED(PlayerDailyGetSeasonPassScore, int) = 0;
  // Battles of all clashes.
  STORED(battlesNumber, int) = 0;
  STORED(winBattleNumber, int) = 0;
  STORED(currentSeasonId, std::string);
  STORED(allSeasonData, SharedMap<SingleSeasonData>);
  STORED(currentWeeklyClashId, std::string);
  STORED(allWeeklyClashData, SharedMap<SingleWeeklyClashData>);

  // None for an empty or unknown id.
  std::shared_ptr<SingleSeasonData> GetSeasonDataById(std::string_view seasonId) const;
  std::shared_ptr<SingleWeeklyClashData> GetWeeklyClashDataById(std::string_view id) const;
  std::shared_ptr<SingleSeasonData> GetCurrentSeasonData() const { return GetSeasonDataById(currentSeasonId); }
  std::shared_ptr<SingleWeeklyClashData> GetCurrentWeeklyClashData() const {
    return GetWeeklyClashDataById(currentWeeklyClashId);
  }

  // A present record stays, but that it gets the week's wins; the new one is then in no map.
  std::shared_ptr<SingleSeasonData> AddNewSingleSeasonData(const std::string& newSeasonId);
  std::shared_ptr<SingleWeeklyClashData> AddNewSingleWeeklyClashData(const std::string& newWeeklyClashId,
                                                                     int WeeklyClashMaxBattleNumber);
};

}  // namespace DataModule
