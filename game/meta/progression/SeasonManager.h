#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/base/TimeSpan.h"
#include "engine/task/Completion.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/records/Enums.h"
#include "game/data/tables/SeasonConfig.h"
#include "game/data/tables/WeeklyClashConfig.h"
#include "game/meta/reports/SeasonTrackCustomEventController.h"

namespace DataModule {
struct SingleSeasonData;
struct SingleWeeklyClashData;
}  // namespace DataModule

namespace GameModule {

// Seasons of 28 days, and in each of them four weekly clashes. Their dates follow from the first day of the first
// season; the player's records of them begin as they come. WeeklyClashBattle has the battles.
class SeasonManager : public ToolModule::ManagerBase<SeasonManager> {
 public:
  engine::Task<> Init() override;
  bool hadInit = false;

  // From the first one on, in their order, a little beyond the present.
  std::vector<DataModule::SeasonConfig> seasonConfigs;
  std::vector<DataModule::WeeklyClashConfig> weeklyClashConfigs;
  SDKModule::SeasonTrackCustomEventController seasonTrackCustomEventController;

  // --- The calendar
  // Counted from 1, also in the days before the first season; far before it 0 or less.
  static int CalculateCurrentWeeklyIndex(engine::DateTime season1Start, engine::DateTime now);
  static int CalculateCurrentSeasonIndex(engine::DateTime season1Start, engine::DateTime now);
  // The same by the date alone; the clash's is 0 on the days before it begins.
  static int CalculateTotalWeeksSinceEpoch(engine::DateTime date);
  static int CalculateCurrentSeason(engine::DateTime date);
  static int CalculateCurrentWeeklyTournament(engine::DateTime date);
  // Makes the list as long as that takes.
  const DataModule::SeasonConfig& GetOrCreateSeasonConfig(int seasonIndex);
  // The season and the clash of today, as they were when the day began. None between two clashes.
  const DataModule::SeasonConfig* GetCurrentSeasonConfig() const;
  const DataModule::WeeklyClashConfig* GetCurrentWeeklyClash() const;
  // Picks them anew. What has begun gets its record.
  void RefreshCurrentSeason();
  void RefreshCurrentWeeklyClash();

  // Without a season, or a clash, all of it is over.
  DataModule::SeasonStatus GetCurrentSeasonStatus() const;
  DataModule::WeeklyClashStatus GetWeeklyClashStatus() const;
  // As players read it; empty without one.
  std::string GetSeasonStatusName() const;
  std::string GetWeeklyClashStatusName() const;
  engine::TimeSpan GetCurrentSeasonRemainingTime() const;
  engine::TimeSpan GetCurrentWeeklyClashRemainingTime() const;
  engine::TimeSpan GetCurrentSeasonPhaseRemainingTime() const;
  engine::TimeSpan GetCurrentWeeklyClashPhaseRemainingTime() const;
  // Until the battles of the present clash begin or end: zero when they have, the least time that there is without one.
  engine::TimeSpan GetTimeUntilBattleStart() const;
  engine::TimeSpan GetTimeUntilBattleEnd() const;
  // Without a season or a clash, the first date that there is for what begins and the last one for what ends.
  engine::DateTime GetCurrentSeasonStartTime() const;
  engine::DateTime GetCurrentSeasonEndTime() const;
  engine::DateTime GetCurrentSeasonClaimRewardEndTime() const;
  engine::DateTime GetCurrentWeeklyClashStartTime() const;
  engine::DateTime GetCurrentWeeklyClashEndTime() const;
  engine::DateTime GetCurrentWeeklyClashBattleStartTime() const;
  engine::DateTime GetCurrentWeeklyClashBattleEndTime() const;
  // Of the season to which the player's present clash belongs.
  engine::DateTime GetCurrentWeeklyClashSeasonStartTime() const;
  engine::DateTime GetCurrentWeeklyClashSeasonEndTime() const;
  engine::DateTime GetCurrentWeeklyClashSeasonClaimRewardEndTime() const;
  bool IsSeasonActive() const;
  bool IsWeeklyClashActive() const;
  bool IsInWeeklyClashBattleTime() const;
  bool IsShowWeeklyClashEnterBtn() const { return IsWeeklyClashActive(); }
  // The place of the present clash in its season, from 1 on; 0 without one.
  int GetWeeklyClashIndexInSeason() const;

  // Of the season whose pictures are shown, also before the records are loaded.
  static int GetCurrentSeasonNumber();
  // Seasons have banners of their own.
  static constexpr bool UseSeasonContentChanges = true;
  // The banner that a season gives, of the present one without a number; empty if there is none.
  static std::string GetSeasonBannerId(int season = 0);

  static std::string GetWeeklyClashPanelPath();
  // Brings it up to date if it is open.
  void UpdateWeeklyClashPanel();

  // --- The player's records, SeasonRecords.cpp. The clash that began last stays the player's until the next one
  // begins. Wins that it takes to be let in, and battles that a player gets in each clash.
  static int needBattleNumber();
  static int WeeklyClashMaxBattleNumber();
  std::shared_ptr<DataModule::SingleSeasonData> GetCurrentSeasonData() const;
  std::shared_ptr<DataModule::SingleWeeklyClashData> GetCurrentWeeklyClashData() const;
  std::shared_ptr<DataModule::SingleSeasonData> GetCurrentWeeklyClashSeasonData() const;
  bool IsEligibleForCurrentWeeklyClash() const;
  // Empty without a clash.
  std::string GetCurrentWeeklyClashLeaderboardId() const;
  // Of the season to which the player's present clash belongs; empty without one.
  std::string GetSeasonLeaderboardIdByWeeklyClash() const;

  // A battle of the clash is over: it is counted, and the new scores go to the leaderboards. The id names the row that
  // the opponent was made from.
  void ChangeWeeklyClashScores(bool isWin, const std::string& difficultyConfigId);
  // Whoever asks a leaderboard for places does this first: what the game server missed, because it was silent at a
  // battle's end or its file was lost, reaches it now. False when it is silent still: there is no use in asking then.
  engine::Task<bool> ShareScores();
  // For developers. The leaderboards get only what was really won.
  void ChangeWeeklyClashScores(int scoreDelta);

  // --- What places on the leaderboards bring
  // A reward text; empty for no place.
  static std::string GetRewardStringByRank(int rank, bool isWeeklyClash);
  bool IsSeasonRewardClaimed(std::string_view seasonId) const;
  bool IsWeeklyClashRewardClaimed(std::string_view weeklyClashId) const;
  bool IsCurrentWeeklyClashRewardClaimed() const;
  bool IsCurrentWeeklyClashSeasonRewardClaimed() const;
  // Once each. False, with the reason in the log, if there is nothing to give.
  bool ClaimSeasonReward(const std::string& seasonId, int rank);
  bool ClaimWeeklyClashReward(const std::string& weeklyClashId, int rank);
  bool ClaimCurrentWeeklyClashReward(int rank);
  bool ClaimCurrentWeeklyClashSeasonReward(int rank);
  // The red dot of the clash's button: a reward waits.
  void CheckWeeklyClashRedDot();

  // --- Points for the season's pass, for battles won against others
  int CalculatePVPWinSeasonPassExpReward() const;
  // Those that can still be won today, and in a day: "500 / 500".
  std::string GetDailySeasonPassScoreString() const;

 private:
  void ListConfigs();
  void TimeToZero();
  void InitializeNewSeasonData(const std::string& id);
  void InitializeNewWeeklyClashData(const std::string& id);
  void PostScores(int clashScore, int seasonScore) const;
  bool Claim(bool& claimed, const std::string& id, int rank, bool isWeeklyClash);
  void OfferSettlements();
  void OfferSettlement(bool isWeeklyClash);
  engine::Task<> AskForPlace(std::string board, engine::Completion<int> rank);
  engine::Task<> ShowSettlement(bool isWeeklyClash, engine::Completion<int> rank);

  // Places in the lists from 1 on; 0 without one.
  int _currentSeason = 0, _currentWeeklyClash = 0;
  // Those that the game server got last, with their boards.
  std::string sharedScores_;
};

}  // namespace GameModule
