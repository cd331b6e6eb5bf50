// What the player has done in seasons and weekly clashes, and what it brings: the part of SeasonManager about records.
#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/task/Completion.h"
#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/tables/GameSettingConfig.h"
#include "game/data/tables/SeasonRankingRewardConfig.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/WeeklyClashScoreValidator.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::SingleSeasonData;
using DataModule::SingleWeeklyClashData;
using DataModule::WeeklyClashStatus;
using engine::Format;
using engine::Log;
using StrConstants::GameSettingConfigId;
using ToolModule::StringTool::ToInt;

namespace {

// The day's ceiling on pass points. A win is paid only as far as this leaves room, and the daily
// score text counts down from it.
constexpr int kPassPointsADay = 500;

// Null before the records are loaded.
DataModule::SeasonData* Record() {
  // Tests newUserData alone, so playerCoreData has to be there as soon as newUserData is.
  return DataManager::newUserData ? &DataManager::newUserData->playerCoreData->seasonData : nullptr;
}

// Season and clash records are part of PlayerCoreData, so this stores them together. Change the
// records first, then call it.
void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

// An unknown id gives an empty view, not an error. The view points into the config table, so don't
// keep it longer than the table lives.
std::string_view Setting(std::string_view id) {
  const auto* row = DataManager::GlobalInfo->gameSettingConfigs.Find(id);
  return row ? std::string_view(row->value) : std::string_view();
}

bool IsOpen() {
  return FeatureUnlockManager::Instance().IsUnlock(StrConstants::FeatureId::Season, false);
}

// What nobody can have won is as good as nothing.
int Bounded(int score, bool ofSeason, std::string_view remark) {
  // The maximum itself still passes. Anything above it becomes 1 and is not cut down to the
  // maximum: with a maximum of 300, 300 stays 300 and 301 becomes 1. There is no lower bound.
  const int most = WeeklyClashScoreValidator::CalculateMaxPossibleScore(ofSeason);
  if (score <= most) return score;
  Log::Warning(
      Format("检测到异常{0}分数{1}: {2}，超过最大值: {3}，已设置为1", ofSeason ? "赛季" : "周赛", remark, score, most));
  return 1;
}

}  // namespace

// --- Records

int SeasonManager::needBattleNumber() {
  return ToInt(Setting(GameSettingConfigId::WeeklyUnlockPVPWinRequirement));
}

int SeasonManager::WeeklyClashMaxBattleNumber() {
  return ToInt(Setting(GameSettingConfigId::SeasonDefaultBattleCount));
}

std::shared_ptr<SingleSeasonData> SeasonManager::GetCurrentSeasonData() const {
  return Record() ? Record()->GetCurrentSeasonData() : nullptr;
}

std::shared_ptr<SingleWeeklyClashData> SeasonManager::GetCurrentWeeklyClashData() const {
  return Record() ? Record()->GetCurrentWeeklyClashData() : nullptr;
}

// Goes by way of the clash, not GetCurrentSeasonData, because the season a clash belongs to can
// already have ended while its rewards are still open.
std::shared_ptr<SingleSeasonData> SeasonManager::GetCurrentWeeklyClashSeasonData() const {
  const auto clash = GetCurrentWeeklyClashData();
  return clash ? clash->GetSeason() : nullptr;
}

bool SeasonManager::IsEligibleForCurrentWeeklyClash() const {
  const auto clash = GetCurrentWeeklyClashData();
  if (!clash || !IsWeeklyClashActive()) return false;
  const auto season = clash->GetSeason();
  // Two ways in: enough battles, or the pass of the clash's own season. A clash without a season
  // only closes the second way.
  return clash->requirementStatusBattleNumber >= needBattleNumber() || (season && season->hadBuyPass);
}

std::string SeasonManager::GetCurrentWeeklyClashLeaderboardId() const {
  const auto* clash = GetCurrentWeeklyClash();
  return clash ? clash->GetLeaderboardId() : std::string();
}

// Empty when there is no clash, season or config. The board is that of the clash's season, in step
// with GetCurrentWeeklyClashSeasonData.
std::string SeasonManager::GetSeasonLeaderboardIdByWeeklyClash() const {
  const auto season = GetCurrentWeeklyClashSeasonData();
  const auto* config = season ? season->GetConfig() : nullptr;
  return config ? config->GetLeaderboardId() : std::string();
}

// --- Scores

void SeasonManager::PostScores(int clashScore, int seasonScore) const {
  // Sends both scores without callbacks, so nobody here learns whether they arrived. ShareScores
  // sends them again and waits for the answers, which is what a question about places needs.
  // Callers bound the scores before they pass them in.
  auto& boards = BFLeaderboardManager::Instance();
  boards.SetLeaderboardScore(clashScore, GetCurrentWeeklyClashLeaderboardId(), nullptr, nullptr);
  boards.SetLeaderboardScore(seasonScore, GetSeasonLeaderboardIdByWeeklyClash(), nullptr, nullptr);
}

// Works both scores out anew from the records, sends them side by side and waits for the answers.
// True means that nothing failed, which includes having nothing to send.
engine::Task<bool> SeasonManager::ShareScores() {
  const auto clash = GetCurrentWeeklyClashData();
  const auto season = clash ? clash->GetSeason() : nullptr;
  // No season is not a failure: AskForPlace may still go on and ask the board.
  if (!season) co_return true;
  // Collects board ids and scores as text, for example "a 120 b 340 ". If the next call builds the
  // same text, the places already known stay valid; if 120 has become 150, they are forgotten.
  // After a failed send the text is not remembered, so the next success still counts as a change.
  std::string scores;
  std::vector<engine::Completion<bool>> answers;
  // A season still pays on the day after its last clash. Whoever has not fought has no place.
  const auto post = [&](const auto& record, bool ofSeason) {
    if (record.battlesNumber < 1) return;
    const int score = Bounded(record.CalculateRealScore(), ofSeason, "");
    const std::string board = record.GetConfig()->GetLeaderboardId();
    scores += Format("{0} {1} ", board, score);
    // The copy in the list and the copies in the callbacks stand for one answer. The callbacks
    // hold it by value because they can run after this coroutine has ended, as when the first send
    // fails and the second is still open.
    auto answer = answers.emplace_back();
    BFLeaderboardManager::Instance().SetLeaderboardScore(
        score, board, [answer]() mutable { answer.Set(true); }, [answer]() mutable { answer.Set(false); });
  };
  // Both sends start before the first wait. Keep the order as well, since the text in scores is
  // compared as a whole.
  post(*clash, false);
  post(*season, true);
  for (const auto& answer : answers) {
    if (!co_await answer) co_return false;
  }
  // Places that were asked for before don't count these yet.
  if (std::exchange(sharedScores_, scores) != scores) BFLeaderboardManager::Instance().ForgetAnswers();
  co_return true;
}

void SeasonManager::ChangeWeeklyClashScores(bool isWin, const std::string& difficultyConfigId) {
  const auto clash = GetCurrentWeeklyClashData();
  // Needs the clash's record and a current clash; if either is missing, the battle is not recorded
  // at all.
  const auto season = clash && GetCurrentWeeklyClash() ? clash->GetSeason() : nullptr;
  if (!season) return;
  const auto now = TimeModule::TimeManager::Instance().GetNetworkTime();
  // The battle goes into the log before the scores are worked out from the records, so that they
  // can take it into account. Its time is network time, not the device's clock.
  clash->battleLogs.push_back({isWin, difficultyConfigId, now.ToUnix()});
  clash->scores = Bounded(clash->CalculateRealScore(), false, "");
  season->score = Bounded(season->CalculateRealScore(), true, "");
  // Stored before it is sent, so the result is kept however the leaderboard answers.
  Save();
  PostScores(clash->scores, season->score);
}

// Shifts the stored scores without logging a battle; a delta of 0 neither saves nor posts. The
// remark passed to Bounded marks its warnings as coming from here.
void SeasonManager::ChangeWeeklyClashScores(int scoreDelta) {
  const auto clash = GetCurrentWeeklyClashData();
  const auto season = clash && GetCurrentWeeklyClash() ? clash->GetSeason() : nullptr;
  if (!season || scoreDelta == 0) return;
  clash->scores += scoreDelta;
  season->score += scoreDelta;
  Save();
  PostScores(Bounded(clash->CalculateRealScore(), false, "（测试）"),
             Bounded(season->CalculateRealScore(), true, "（测试）"));
}

// --- What places bring

std::string SeasonManager::GetRewardStringByRank(int rank, bool isWeeklyClash) {
  // Ranks count from 1; 0 is what a failed request for the place gives.
  if (rank < 1) return {};
  for (const auto& row : DataManager::GlobalInfo->seasonRewardConfigs) {
    // rankHigh is the smaller number and rankLow the larger, with -1 for no end. A row from 4 to
    // 10 passes over rank 3, takes 4 to 10 and passes over 11; a row from 101 to -1 takes
    // everything from 101 on. The first row that fits wins, so the table's order matters if rows
    // overlap.
    if (rank < row.rankHigh || (row.rankLow != -1 && rank > row.rankLow)) continue;
    return isWeeklyClash ? row.weeklyClashRewards : row.seasonRewards;
  }
  return {};
}

// False also means that there is no such record, so it does not by itself prove that something is
// left to claim.
bool SeasonManager::IsSeasonRewardClaimed(std::string_view seasonId) const {
  const auto season = Record() ? Record()->GetSeasonDataById(seasonId) : nullptr;
  return season && season->hadClaimSeasonReward;
}

bool SeasonManager::IsWeeklyClashRewardClaimed(std::string_view weeklyClashId) const {
  const auto clash = Record() ? Record()->GetWeeklyClashDataById(weeklyClashId) : nullptr;
  return clash && clash->hadClaimReward;
}

bool SeasonManager::IsCurrentWeeklyClashRewardClaimed() const {
  const auto clash = GetCurrentWeeklyClash() ? GetCurrentWeeklyClashData() : nullptr;
  return clash && clash->hadClaimReward;
}

bool SeasonManager::IsCurrentWeeklyClashSeasonRewardClaimed() const {
  const auto season = GetCurrentWeeklyClashSeasonData();
  return season && season->hadClaimSeasonReward;
}

// The flag is a reference into the player's own record, so setting it here is what Save then
// stores. The four public claims differ only in how they find the record. The caller must hold
// that record until this returns.
bool SeasonManager::Claim(bool& claimed, const std::string& id, int rank, bool isWeeklyClash) {
  const char *kind = isWeeklyClash ? "周赛" : "赛季", *idName = isWeeklyClash ? "weeklyClashId" : "seasonId";
  if (rank < 1) {
    Log::Error(Format("领取{0}奖励参数错误: {1}={2}, rank={3}", kind, idName, id, rank));
    return false;
  }
  if (claimed) {
    Log::Warning(Format("{0}奖励已领取: {1}", kind, id));
    return false;
  }
  // Looked up before the flag is touched: a rank without a configured reward leaves the claim
  // open.
  const std::string rewards = GetRewardStringByRank(rank, isWeeklyClash);
  if (rewards.empty()) {
    Log::Error(Format("找不到{0}奖励配置: {1}={2}, rank={3}", kind, idName, id, rank));
    return false;
  }
  // Marked and saved before paying, so a second call finds the claim taken.
  claimed = true;
  Save();
  // Has to follow the flag, because the badge is worked out from it.
  CheckWeeklyClashRedDot();
  RewardManager::Instance().RewardUserAndShowPanel({rewards, isWeeklyClash
                                                                 ? CurrencyTransactionSceneType::weeklyClash_leaderboard
                                                                 : CurrencyTransactionSceneType::season_leaderboard});
  Log::Info(Format("成功领取{0}奖励: {1}, 排名{2}, 奖励:{3}", kind, id, rank, rewards));
  return true;
}

bool SeasonManager::ClaimSeasonReward(const std::string& seasonId, int rank) {
  const auto season = Record() ? Record()->GetSeasonDataById(seasonId) : nullptr;
  if (season) return Claim(season->hadClaimSeasonReward, seasonId, rank, false);
  Log::Error("找不到赛季数据: " + seasonId);
  return false;
}

bool SeasonManager::ClaimWeeklyClashReward(const std::string& weeklyClashId, int rank) {
  const auto clash = Record() ? Record()->GetWeeklyClashDataById(weeklyClashId) : nullptr;
  if (clash) return Claim(clash->hadClaimReward, weeklyClashId, rank, true);
  Log::Error("找不到周赛数据: " + weeklyClashId);
  return false;
}

// Pays for the clash that is on now and takes the id from its record, while ClaimWeeklyClashReward
// can also reach an earlier one.
bool SeasonManager::ClaimCurrentWeeklyClashReward(int rank) {
  const auto clash = GetCurrentWeeklyClash() ? GetCurrentWeeklyClashData() : nullptr;
  if (clash) return Claim(clash->hadClaimReward, clash->id, rank, true);
  Log::Error("当前没有活跃周赛");
  return false;
}

// Pays for the season of the current clash, which need not be the season that is running.
bool SeasonManager::ClaimCurrentWeeklyClashSeasonReward(int rank) {
  const auto season = GetCurrentWeeklyClashSeasonData();
  if (season) return Claim(season->hadClaimSeasonReward, season->seasonId, rank, false);
  Log::Error("当前没有活跃赛季");
  return false;
}

void SeasonManager::CheckWeeklyClashRedDot() {
  const auto clash = GetCurrentWeeklyClashData();
  const auto season = clash ? clash->GetSeason() : nullptr;
  // Without a battle there is no place and so nothing to wait for.
  const bool ofClash = clash && !clash->hadClaimReward && clash->battlesNumber > 0;
  // The season that pays may have made room for the next one already.
  const bool ofSeason = season && season->GetStatus() == DataModule::SeasonStatus::Settlement &&
                        !season->hadClaimSeasonReward && season->battlesNumber > 0;
  // The clash must be in settlement in both cases. A season that has ended does not light the
  // badge by itself.
  const bool waits = GetWeeklyClashStatus() == WeeklyClashStatus::Settlement && (ofClash || ofSeason);
  // The truth value serves as the count, 1 or 0, so this also clears the badge after the last
  // claim.
  Pipwork::BadgeManager::Instance().SetBadgeCount(Pipwork::BadgeName::WeeklyClashBtn, waits);
}

// --- Told at the start

static std::string SettlementPanel() {
  using StrConstants::PanelPaths;
  // The queue entry and the panel shown later both take their path from here, so the two agree.
  return StrConstants::PathInArt(PanelPaths::WeeklyClashSettlementPopupPanel,
                                 PanelPaths::NewWeeklyClashSettlementPopupPanel);
}

void SeasonManager::OfferSettlements() {
  const auto clash = GetCurrentWeeklyClashData();
  if (!clash || !IsOpen()) return;
  // A clash that is already claimed skips just its own offer; the season below is tested
  // separately, so one start can queue two panels.
  if (clash->weeklyClashStatus == WeeklyClashStatus::Settlement && !clash->hadClaimReward) OfferSettlement(true);
  const auto season = clash->GetSeason();
  if (!season || season->hadClaimSeasonReward) return;
  if (season->GetStatus() == DataModule::SeasonStatus::Settlement) OfferSettlement(false);
}

// Asks for the place at once; it is shown when the lobby has time.
void SeasonManager::OfferSettlement(bool isWeeklyClash) {
  // Gives the clash its turn before the season when both are waiting.
  constexpr int kClashFirst = 10, kSeasonNext = 11;
  // Joins the two halves: AskForPlace fills it in and ShowSettlement waits for it, whichever comes
  // first.
  const engine::Completion<int> rank;
  AskForPlace(isWeeklyClash ? GetCurrentWeeklyClashLeaderboardId() : GetSeasonLeaderboardIdByWeeklyClash(), rank)
      .Forget();
  GiftPackageManager::Instance().AddGiftPackageNotPlay(
      SettlementPanel(), isWeeklyClash ? kClashFirst : kSeasonNext,
      [this, isWeeklyClash, rank] { return ShowSettlement(isWeeklyClash, rank); });
}

// Takes its arguments by value because it runs on after OfferSettlement has returned. A failed
// share or request sets 0, which means no place; without an answer ShowSettlement would go on
// waiting behind its mask.
engine::Task<> SeasonManager::AskForPlace(std::string board, engine::Completion<int> rank) {
  constexpr int kPlaces = 100;
  // The scores must have arrived first, or the place would be reckoned without them.
  if (!co_await ShareScores()) {
    rank.Set(0);
    co_return;
  }
  BFLeaderboardManager::Instance().GetPlayerRank(
      board, kPlaces,
      [rank](const BFLeaderboardManager::Record& own) mutable { rank.Set(own.PlayerData->PositionInRanking); },
      [rank]() mutable { rank.Set(0); });
}

engine::Task<> SeasonManager::ShowSettlement(bool isWeeklyClash, engine::Completion<int> answer) {
  using UIFramework::UIManager;
  constexpr int kUnknown = 999;
  // Lives as long as the coroutine, so it spans the wait for the rank and the showing of the
  // panel.
  const MaskManager::Hold mask(StrConstants::MaskPanelKeys::SeasonLeaderboard);
  const int rank = co_await answer;
  // Fetched after the wait, since the records may have moved on in the meantime.
  const auto clash = GetCurrentWeeklyClashData();
  const auto season = clash ? clash->GetSeason() : nullptr;
  const std::string panel = SettlementPanel();
  if (rank < 1 || !season || !UIManager::CanShow(panel)) {
    Log::Info(isWeeklyClash ? "周赛排名：没有数据，不显示弹窗" : "赛季排名：没有数据，不显示弹窗");
    // No panel will open, so the queue has to be told here that this entry is finished.
    GiftPackageManager::Instance().GiftDisplayComplete();
    co_return;
  }
  // The panel gets both ranks but only one is real: place 7 in a clash is passed as 7 and 999,
  // place 7 in a season as 0 and 7.
  co_await UIManager::Instance().ShowPanel(
      panel, {season->GetConfig()->GetName(), clash->GetConfig()->GetName(), isWeeklyClash ? rank : 0,
              isWeeklyClash ? kUnknown : rank, clash->CalculateRealScore(), season->CalculateRealScore(),
              GetRewardStringByRank(rank, isWeeklyClash), isWeeklyClash});
}

// --- The season's pass

int SeasonManager::CalculatePVPWinSeasonPassExpReward() const {
  // Works out the points for one win and leaves the day's count as it is; adding them is up to the
  // caller.
  if (!IsOpen() || !GetCurrentSeasonConfig()) return 0;
  const auto range = ToolModule::StringTool::ToList(Setting(GameSettingConfigId::NormalPVPWinSeasonPassExp));
  if (range.size() < 2) return 0;
  const int points = engine::Dice::Seen().Range(ToInt(range[0]), ToInt(range[1]));
  // Cuts the roll to what is left of the day. With a roll of 30, 100 points so far pay 30, 480 pay
  // 20, and 500 or more pay 0.
  return std::clamp(kPassPointsADay - Record()->PlayerDailyGetSeasonPassScore, 0, points);
}

// Shows what can still be earned, not what has been: after 120 points it reads "380 / 500". The
// records must be loaded by then.
std::string SeasonManager::GetDailySeasonPassScoreString() const {
  const int left = std::max(0, kPassPointsADay - Record()->PlayerDailyGetSeasonPassScore);
  return Format("{0} / {1}", left, kPassPointsADay);
}

}  // namespace GameModule
