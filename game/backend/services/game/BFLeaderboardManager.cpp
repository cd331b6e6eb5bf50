/*
 * Stands between the game and the Nakama backend for rankings. A request for rows first tries a
 * short-lived cache; otherwise it goes to the backend, and the answer is stripped of impossible
 * scores, cached and handed on. The player's rank builds on the rows around the user, then
 * corrects the place with a second, unfiltered request for the top rows. Name and portrait travel
 * as one text, joined when the profile is sent and split again when a row is shown.
 */
#include "game/backend/services/game/BFLeaderboardManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/NewUserData.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/WeeklyClashScoreValidator.h"

namespace GameModule {

using ToolModule::DebugExtend;
using Zandor::Nakama::Managers::NakamaManager;

namespace {

constexpr double kCacheSeconds = 5;
// As many rows as the server gives at once, so that enough are left.
constexpr int kTopRecords = 100;
constexpr const char* kPlainPortrait = "1003";
constexpr const char* kMissingId = "排行榜ID不可以为空";

// Calls onFail itself for an empty id, so a caller that gets false only has to return.
bool HasId(const std::string& leaderboardId, const BFLeaderboardManager::Done& onFail) {
  if (!ToolModule::StringTool::IsNullOrEmpty(leaderboardId)) return true;
  engine::Log::Error(kMissingId);
  if (onFail) onFail();
  return false;
}

NakamaManager* Backend(const BFLeaderboardManager::Done& onFail) {
  NakamaManager* manager = NakamaManager::Instance();
  if (!manager && onFail) onFail();
  return manager;
}

// The name "Ann" with portrait "1003" becomes "Ann_1003". GetLeaderboardDisplayData cuts at the
// last underscore, so a portrait id must not contain one.
std::string DisplayName() {
  const auto& player = *DataModule::DataManager::newUserData->playerCustomizationData;
  return player.playerName + "_" + player.HeadShotID;
}

}  // namespace

engine::Task<> BFLeaderboardManager::Init() {
  UpdatePlayerProfile("", nullptr, nullptr);
  co_return;
}

// The weekly test comes first, so "WeeklyClash_Season3" is not a season board while "Season3" is.
// An id with neither word counts only if it equals the one the season manager names.
bool BFLeaderboardManager::IsSeasonLeaderboard(const std::string& leaderboardId) {
  if (leaderboardId.empty() || leaderboardId.find("WeeklyClash") != std::string::npos) return false;
  if (leaderboardId.find("Season") != std::string::npos) return true;
  SeasonManager* season = SeasonManager::Existing();
  return season && leaderboardId == season->GetSeasonLeaderboardIdByWeeklyClash();
}

int BFLeaderboardManager::MaxScore(const std::string& leaderboardId) {
  return WeeklyClashScoreValidator::CalculateMaxPossibleScore(IsSeasonLeaderboard(leaderboardId));
}

// True means that the question is settled: onSuccess has then already run, before the caller's own
// call returns. An entry exactly five seconds old counts as stale and is dropped.
bool BFLeaderboardManager::GetCacheData(const std::string& key, const OnList& onSuccess) {
  const Cached* cached = cache_.Find(key);
  if (!cached) return false;
  if (engine::Clock::GameTime() - cached->time >= kCacheSeconds) {
    cache_.Remove(key);
    return false;
  }
  // The callback may ask again or forget the answers, which could destroy the entry behind the
  // pointer, so it is given a copy.
  const RecordList list = cached->list;
  if (onSuccess) onSuccess(list);
  return true;
}

void BFLeaderboardManager::SetLeaderboardScore(int score, const std::string& leaderboardId, Done onSuccess,
                                               Done onFail) {
  if (!HasId(leaderboardId, onFail)) return;
  if (auto* backend = Backend(onFail)) {
    backend->SetPersonalLeaderboardRecord(score, leaderboardId, std::move(onSuccess), std::move(onFail));
  }
}

void BFLeaderboardManager::GetLeaderboardTop(const std::string& leaderboardId, int count, OnList onSuccess,
                                             Done onFail) {
  // The count is part of the key, as in "LeaderboardTop_Season3_10", so a list cut to 10 rows is
  // not handed to someone who asked for 50.
  const std::string key = engine::Format("{0}_{1}_{2}", "LeaderboardTop", leaderboardId, count);
  if (!HasId(leaderboardId, onFail) || GetCacheData(key, onSuccess)) return;
  NakamaManager* backend = Backend(onFail);
  if (!backend) return;
  const int maxScore = MaxScore(leaderboardId);
  backend->GetLeaderboardTop(
      leaderboardId, kTopRecords,
      [self = engine::Ref<BFLeaderboardManager>(this), key, count, maxScore, onSuccess](const RecordList& answer) {
        // The game has begun anew meanwhile.
        if (!self) return;
        RecordList kept;
        for (const Record& record : answer.Records) {
          // With count 3 and the rows A, X, B, C, D, where X is impossible, the list becomes A, B,
          // C with places 1, 2, 3. The size after the push is the new row's place.
          if (static_cast<int>(kept.Records.size()) == count) break;
          if (!WeeklyClashScoreValidator::IsPossible(record, maxScore)) continue;
          kept.Records.push_back(record);
          kept.Records.back().PlayerData->PositionInRanking = static_cast<int>(kept.Records.size());
        }
        // The owner's rows are passed on as they came, neither filtered nor renumbered.
        kept.OwnerRecords = answer.OwnerRecords;
        // Stored before the callback runs, so that the same question asked from inside it is
        // answered from the cache.
        self->cache_.Set(key, {engine::Clock::GameTime(), kept});
        if (onSuccess) onSuccess(kept);
      },
      onFail);
}

void BFLeaderboardManager::GetLeaderboardAroundUser(const std::string& leaderboardId, int count, OnList onSuccess,
                                                    Done onFail) {
  const std::string key = engine::Format("{0}_{1}_{2}", "LeaderboardAroundUser", leaderboardId, count);
  if (!HasId(leaderboardId, onFail) || GetCacheData(key, onSuccess)) return;
  NakamaManager* backend = Backend(onFail);
  if (!backend) return;
  const bool ofSeason = IsSeasonLeaderboard(leaderboardId);
  backend->GetLeaderboardAroundUser(
      leaderboardId, count,
      [self = engine::Ref<BFLeaderboardManager>(this), key, ofSeason, onSuccess](const RecordList& answer) {
        if (!self) return;
        // The answer is const and the filter works in place, hence the copy. Places are not
        // renumbered here, because GetPlayerRank needs the ones that the server gave.
        RecordList kept = answer;
        WeeklyClashScoreValidator::ValidateAndFilterLeaderboard(kept, ofSeason, false);
        self->cache_.Set(key, {engine::Clock::GameTime(), kept});
        if (onSuccess) onSuccess(kept);
      },
      onFail);
}

void BFLeaderboardManager::GetPlayerRank(const std::string& leaderboardId, int topCount, OnRecord onSuccess,
                                         Done onFail) {
  // Lowers the place by the number of impossible rows above it: place 10 with two such rows above
  // becomes 8.
  const auto correct = [leaderboardId, onSuccess](const Record& own) {
    const int rank = own.PlayerData->PositionInRanking;
    NakamaManager* backend = NakamaManager::Instance();
    // Only the first 100 rows can be fetched for counting, so a place beyond them stays as it is,
    // and so does one below 1, which means no place.
    if (rank < 1 || rank > kTopRecords || !backend) return onSuccess(own);
    const int maxScore = MaxScore(leaderboardId);
    // Asks the backend directly. This class's own GetLeaderboardTop has already removed the
    // impossible rows and renumbered the others, so nothing would be left to count.
    backend->GetLeaderboardTop(
        leaderboardId, kTopRecords,
        [own, rank, maxScore, onSuccess](const RecordList& answer) {
          const auto cheaters = std::ranges::count_if(answer.Records, [&](const Record& record) {
            return record.PlayerData && record.PlayerData->PositionInRanking > 0 &&
                   record.PlayerData->PositionInRanking < rank && record.PlayerData->Points > maxScore;
          });
          Record corrected = own;
          // Rows that share a place could make the count reach the rank itself; the floor keeps
          // the result at 1 or more.
          corrected.PlayerData->PositionInRanking = std::max(1, rank - static_cast<int>(cheaters));
          DebugExtend::LogWarning(
              engine::Format("[排行榜排名调整] 玩家原排名: {0}, 前{1}名中作弊数: {2}, 调整后排名: {3}", rank, rank,
                             cheaters, corrected.PlayerData->PositionInRanking));
          onSuccess(corrected);
        },
        [own, onSuccess] { onSuccess(own); });
  };
  GetLeaderboardAroundUser(
      leaderboardId, 1,
      [self = engine::Ref<BFLeaderboardManager>(this), correct, onSuccess](const RecordList& list) {
        // Somebody else's row must never pass for the player's: ranks earn rewards.
        const std::string user = NakamaManager::NakamaServer().UserId();
        const auto isOwn = [&](const Record& record) { return record.PlayerData->UserId == user; };
        const auto own = std::ranges::find_if(list.Records, isOwn);
        // The owner's row is preferred, then a row with the player's user id, and last a default
        // row, which skips the correction. That last case needs the manager itself; if it is gone,
        // neither callback runs.
        if (!list.OwnerRecords.empty()) {
          correct(list.OwnerRecords[0]);
        } else if (own != list.Records.end()) {
          correct(*own);
        } else if (self) {
          onSuccess(self->GetDefaultPlayerLeaderboardData(0));
        }
      },
      std::move(onFail));
}

// Also sends the profile again, without waiting for the outcome. The place -1 marks a player
// without a row.
BFLeaderboardManager::Record BFLeaderboardManager::GetDefaultPlayerLeaderboardData(int initScore) {
  UpdatePlayerProfile("", nullptr, nullptr);
  Record record;
  NakamaHttp::PlayerData& player = record.PlayerData.emplace();
  player.Points = initScore;
  player.PositionInRanking = -1;
  player.DisplayName = DisplayName();
  return record;
}

// The text that is sent comes from the player's records, so a change of name must be stored there
// before this is called.
void BFLeaderboardManager::UpdatePlayerProfile(const std::string&, Done onSuccess, Done onFail) {
  if (auto* backend = Backend(onFail)) {
    backend->UpdatePlayerProfile(DisplayName(), std::move(onSuccess), std::move(onFail));
  }
}

void BFLeaderboardManager::GetPlayerProfile(std::function<void(const NakamaHttp::PlayerData*)> onSuccess, Done onFail) {
  if (auto* backend = Backend(onFail)) backend->GetPlayerProfile(std::move(onSuccess), std::move(onFail));
}

BFLeaderboardManager::LeaderboardDisplayData BFLeaderboardManager::GetLeaderboardDisplayData(
    const std::string& displayName) {
  // Names may have such signs of their own.
  const std::size_t end = displayName.rfind('_');
  // A text without an underscore yields an empty name and an empty portrait.
  if (end == displayName.npos) return {};
  const std::string portrait = displayName.substr(end + 1);
  // Ids come from other players' programs.
  const auto& tables = DataModule::DataManager::GlobalInfo;
  // Until the tables are loaded an id can't be checked and is taken as it is. Afterwards an
  // unknown one is replaced, so "my_name_zzz" gives "my_name" with the plain portrait.
  const bool known = !tables || std::ranges::find(tables->HeadShotIDS, portrait) != tables->HeadShotIDS.end();
  return {displayName.substr(0, end), known ? portrait : kPlainPortrait};
}

}  // namespace GameModule
