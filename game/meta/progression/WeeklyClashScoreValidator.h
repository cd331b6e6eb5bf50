#pragma once

#include <string_view>

namespace DataModule {
struct WeeklyClashDifficultyConfig;
}
namespace NakamaHttp {
struct LeaderboardPlayerDataRecord;
struct LeaderboardPlayerDataRecordList;
}  // namespace NakamaHttp

namespace GameModule {

// The highest scores that the game makes possible.
struct WeeklyClashScoreValidator {
  // The resource that counts as score.
  static constexpr std::string_view kSeasonScore = "20016";

  // How much of a resource a reward text holds.
  static int ParseRewardValue(std::string_view rewardStr, std::string_view resourceId);
  // The opponents for a player with this score; none for an empty table.
  static const DataModule::WeeklyClashDifficultyConfig* GetConfigByScore(int currentScore);
  // With every battle won: of one clash, or of the season up to the present clash.
  static int CalculateMaxPossibleScore(bool isSeasonLeaderboard);
  // A row with a score that somebody can have won.
  static bool IsPossible(const NakamaHttp::LeaderboardPlayerDataRecord& row, int maxScore);
  // Removes all others; sorted anew, the rest gets new places.
  static void ValidateAndFilterLeaderboard(NakamaHttp::LeaderboardPlayerDataRecordList& leaderboardList,
                                           bool isSeasonLeaderboard, bool shouldResort);
};

}  // namespace GameModule
