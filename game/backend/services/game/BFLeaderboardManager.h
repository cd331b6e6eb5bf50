#pragma once

#include <functional>
#include <string>

#include "engine/base/OrderedMap.h"
#include "game/backend/api/LeaderboardMessages.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The rankings of seasons and weekly clashes, without the rows whose score nobody can have earned.
class BFLeaderboardManager : public ToolModule::ManagerBase<BFLeaderboardManager> {
 public:
  using Record = NakamaHttp::LeaderboardPlayerDataRecord;
  using RecordList = NakamaHttp::LeaderboardPlayerDataRecordList;
  using OnList = std::function<void(const RecordList&)>;
  using OnRecord = std::function<void(const Record&)>;
  using Done = std::function<void()>;

  struct LeaderboardDisplayData {
    std::string name, headShotId;
  };

  engine::Task<> Init() override;

  // The score replaces the one before, so it is the total.
  void SetLeaderboardScore(int score, const std::string& leaderboardId, Done onSuccess, Done onFail);
  // The best rows, numbered from 1; an answer is good for five seconds.
  void GetLeaderboardTop(const std::string& leaderboardId, int count, OnList onSuccess, Done onFail);
  // Rows near the player's, with the places that the server gave them.
  void GetLeaderboardAroundUser(const std::string& leaderboardId, int count, OnList onSuccess, Done onFail);
  // The player's row, with the place they would have without impossible rows above it; without a row the place is -1.
  void GetPlayerRank(const std::string& leaderboardId, int topCount, OnRecord onSuccess, Done onFail);
  Record GetDefaultPlayerLeaderboardData(int initScore);
  // The next questions go to the server, whenever they were last asked.
  void ForgetAnswers() { cache_ = {}; }

  // Others see the player under the name and portrait that the records hold now; the text is not used.
  void UpdatePlayerProfile(const std::string& displayName, Done onSuccess, Done onFail);
  void GetPlayerProfile(std::function<void(const NakamaHttp::PlayerData*)> onSuccess, Done onFail);
  // Name and portrait of a row. They come from other players: show the name without markup.
  static LeaderboardDisplayData GetLeaderboardDisplayData(const std::string& displayName);

  static bool IsSeasonLeaderboard(const std::string& leaderboardId);

 private:
  struct Cached {
    double time;
    RecordList list;
  };

  bool GetCacheData(const std::string& key, const OnList& onSuccess);
  static int MaxScore(const std::string& leaderboardId);

  engine::OrderedMap<std::string, Cached> cache_;
};

}  // namespace GameModule
