/*
 * Ties the player's records of seasons and weekly clashes to the calendar that SeasonManager
 * holds. Records find their configuration by id, and a clash finds its season through its
 * configuration. Real scores are worked out anew from the battle logs, clash by clash and then
 * summed for the season, without touching the stored scores. New records take their starting
 * values from the shop and core records, so both must be present by then.
 */
#include "game/data/records/SeasonData.h"

#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/WeeklyClashDifficultyConfig.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/WeeklyClashScoreValidator.h"

namespace DataModule {

using GameModule::SeasonManager;
using GameModule::WeeklyClashScoreValidator;

RECORD_TABLES(SeasonRankData, WeeklyClashBattleLog, SingleSeasonData, SingleWeeklyClashData, SeasonData);

namespace {

// Points into the given vector, so the result holds only until that vector changes.
template <class Config>
const Config* FindConfig(const std::vector<Config>& configs, const std::string& id) {
  const auto found = std::ranges::find(configs, id, &Config::id);
  return found == configs.end() ? nullptr : &*found;
}

// Single records have no link to their owner and reach the others through here.
SeasonData& Seasons() {
  return DataManager::newUserData->playerCoreData->seasonData;
}

}  // namespace

// --- A season

const SeasonConfig* SingleSeasonData::GetConfig() const {
  return FindConfig(SeasonManager::Instance().seasonConfigs, seasonId);
}

SeasonStatus SingleSeasonData::GetStatus() const {
  const SeasonConfig* config = GetConfig();
  return config ? config->GetStatus(TimeModule::TimeManager::Instance().GetNetworkTime()) : SeasonStatus::NoSeason;
}

// The calendar decides which clashes belong to the season; one that the player has no record of
// adds nothing. Two recorded clashes of 30 and 45 give 75.
int SingleSeasonData::CalculateRealScore() const {
  if (!GetConfig()) return 0;
  int sum = 0;
  for (const WeeklyClashConfig& config : SeasonManager::Instance().weeklyClashConfigs) {
    if (config.belongingSeasonId != seasonId) continue;
    if (const auto clash = Seasons().GetWeeklyClashDataById(config.id)) sum += clash->CalculateRealScore();
  }
  return sum;
}

// --- A weekly clash

const WeeklyClashConfig* SingleWeeklyClashData::GetConfig() const {
  return FindConfig(SeasonManager::Instance().weeklyClashConfigs, id);
}

// Though const, it may add a season to the player's data.
std::shared_ptr<SingleSeasonData> SingleWeeklyClashData::GetSeason() const {
  const WeeklyClashConfig* config = GetConfig();
  if (!config) return nullptr;
  const auto season = Seasons().GetSeasonDataById(config->belongingSeasonId);
  return season ? season : Seasons().AddNewSingleSeasonData(config->belongingSeasonId);
}

void SingleWeeklyClashData::ChangeWeeklyClashStatus(WeeklyClashStatus status) {
  // The new status is in place before anything is reported. Setting Settlement again stops here,
  // as old and new are equal; other changes are stored without a report.
  if (std::exchange(weeklyClashStatus, status) == status || status != WeeklyClashStatus::Settlement) return;
  auto& reports = SeasonManager::Instance().seasonTrackCustomEventController;
  reports.TrackWeeklyCompetition_FinishEvent();
  reports.ChampionsRushFinishEvent();
}

int SingleWeeklyClashData::CalculateRealScore() const {
  if (battleLogs.empty()) {
    // The limit itself still counts as possible; zero, negative or higher scores give 0.
    const bool possible = scores > 0 && scores <= WeeklyClashScoreValidator::CalculateMaxPossibleScore(false);
    return possible ? scores : 0;
  }
  const auto& rows = DataManager::GlobalInfo->weeklyClashDifficultyConfigs;
  int total = 0;
  for (const WeeklyClashBattleLog& battle : battleLogs) {
    const WeeklyClashDifficultyConfig* row = rows.Find(battle.difficultyConfigId);
    // An empty or unknown id falls back on the row for the score so far, so the order of the log
    // matters: after battles worth 20 in all, the next is looked up with 20.
    if (!row) row = WeeklyClashScoreValidator::GetConfigByScore(total);
    // One battle without any row voids the whole sum, not just its own share.
    if (!row) return 0;
    total += WeeklyClashScoreValidator::ParseRewardValue(battle.isWin ? row->battleWinReward : row->battleLoseReward,
                                                         WeeklyClashScoreValidator::kSeasonScore);
  }
  return total;
}

// --- All of them

std::shared_ptr<SingleSeasonData> SeasonData::GetSeasonDataById(std::string_view seasonId) const {
  return seasonId.empty() ? nullptr : allSeasonData.Get(seasonId);
}

std::shared_ptr<SingleWeeklyClashData> SeasonData::GetWeeklyClashDataById(std::string_view id) const {
  return id.empty() ? nullptr : allWeeklyClashData.Get(id);
}

std::shared_ptr<SingleSeasonData> SeasonData::AddNewSingleSeasonData(const std::string& newSeasonId) {
  const auto season = std::make_shared<SingleSeasonData>();
  season->seasonId = newSeasonId;
  // The funds are filled in by PlayerShopData::Init. A fund or item not found counts as a pass not
  // bought.
  const auto fund = DataManager::newUserData->playerShopData->fundData.Get(FundType::SeasonPass);
  const auto pass = fund ? fund->GetFundItem(StrConstants::IApId::SeasonPass) : nullptr;
  season->hadBuyPass = pass && pass->hadBuy;
  allSeasonData.TryAdd(newSeasonId, season);
  return season;
}

std::shared_ptr<SingleWeeklyClashData> SeasonData::AddNewSingleWeeklyClashData(const std::string& newWeeklyClashId,
                                                                               int WeeklyClashMaxBattleNumber) {
  const auto clash = std::make_shared<SingleWeeklyClashData>();
  clash->id = newWeeklyClashId;
  clash->remainingBattleNumber = WeeklyClashMaxBattleNumber;
  // Once the week has passed, the counted wins belong to the old one, and the clash starts from 0.
  if (!TimeModule::TimeManager::Instance().HasWeekPassed()) {
    clash->requirementStatusBattleNumber = DataManager::newUserData->playerCoreData->PlayerWeeklyWonGameCount;
  }
  // A start with a wrong date may have opened it before the week's battles.
  if (const auto known = GetWeeklyClashDataById(newWeeklyClashId)) {
    // The larger number wins, so progress is not lost: 2 known and 5 this week give 5, while 5
    // known and 0 stay 5.
    known->requirementStatusBattleNumber =
        std::max(known->requirementStatusBattleNumber, clash->requirementStatusBattleNumber);
  }
  // Has no effect if the id is already there, which is why the known record was updated above.
  allWeeklyClashData.TryAdd(newWeeklyClashId, clash);
  return clash;
}

}  // namespace DataModule
