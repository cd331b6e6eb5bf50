/*
 * Removes leaderboard rows whose score can't have been won. The limit comes from playing through a
 * clash in which every battle is won: the score so far picks a difficulty row, and its reward text
 * gives the points to add. Rows without a score from 1 up to that limit go, and the rest can be
 * ranked again.
 */
#include "game/meta/progression/WeeklyClashScoreValidator.h"

#include <algorithm>
#include <functional>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/backend/api/LeaderboardMessages.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/WeeklyClashDifficultyConfig.h"
#include "game/meta/progression/SeasonManager.h"

namespace GameModule {

int WeeklyClashScoreValidator::ParseRewardValue(std::string_view rewardStr, std::string_view resourceId) {
  for (const std::string_view entry : engine::Split(rewardStr, ';')) {
    // The colon must follow at once, so that asking for 2001 doesn't find 20016. From
    // "20016:30,1;7:5" the id 20016 gives 30: the part up to the comma.
    if (!entry.starts_with(resourceId) || entry.substr(resourceId.size(), 1) != ":") continue;
    return ToolModule::StringTool::ToInt(engine::Split(entry.substr(resourceId.size() + 1), ',')[0]);
  }
  return 0;
}

const DataModule::WeeklyClashDifficultyConfig* WeeklyClashScoreValidator::GetConfigByScore(int currentScore) {
  const auto& rows = DataModule::DataManager::GlobalInfo->weeklyClashDifficultyConfigs;
  const auto fits = [&](const auto& row) { return row.score >= currentScore; };
  const auto row = std::ranges::find_if(rows, fits);
  // Takes the first row whose score isn't below the player's, so rows must rise. With rows at 100
  // and 200, a score of 150 gets the second, and 250 falls back to the last.
  return row != rows.end() ? &*row : rows.empty() ? nullptr : &rows.back();
}

int WeeklyClashScoreValidator::CalculateMaxPossibleScore(bool isSeasonLeaderboard) {
  constexpr int kClashesInSeason = 4;
  // Null comes only from an empty table, so one look covers the loop below. The limit of 0 then
  // lets no row through.
  if (!GetConfigByScore(0)) {
    engine::Log::Warning("无法获取周赛难度配置，使用默认值计算");
    return 0;
  }
  const SeasonManager& season = SeasonManager::Instance();
  int score = 0;
  for (int battle = 0; battle < season.WeeklyClashMaxBattleNumber(); ++battle) {
    // The reward depends on the score reached, so battles are added one by one.
    score += ParseRewardValue(GetConfigByScore(score)->battleWinReward, kSeasonScore);
  }
  if (!isSeasonLeaderboard) return score;
  const int clashes = season.GetWeeklyClashIndexInSeason();
  // An index below 1 counts as four clashes: 120 points become 480, while index 2 gives 240.
  return score * (clashes < 1 ? kClashesInSeason : clashes);
}

bool WeeklyClashScoreValidator::IsPossible(const NakamaHttp::LeaderboardPlayerDataRecord& row, int maxScore) {
  // Rows without player data fail here, which lets the sorting below read Points unchecked.
  return row.PlayerData && row.PlayerData->Points > 0 && row.PlayerData->Points <= maxScore;
}

void WeeklyClashScoreValidator::ValidateAndFilterLeaderboard(
    NakamaHttp::LeaderboardPlayerDataRecordList& leaderboardList, bool isSeasonLeaderboard, bool shouldResort) {
  const int maxScore = CalculateMaxPossibleScore(isSeasonLeaderboard);
  for (auto* rows : {&leaderboardList.Records, &leaderboardList.OwnerRecords}) {
    std::erase_if(*rows, [&](const auto& row) { return !IsPossible(row, maxScore); });
  }
  if (!shouldResort) return;
  auto& rows = leaderboardList.Records;
  // Equal scores keep their order but get different places, counted from 1. The owner's rows are
  // filtered but keep the places they came with.
  std::ranges::stable_sort(rows, std::greater(), [](const auto& row) { return row.PlayerData->Points; });
  for (std::size_t i = 0; i < rows.size(); ++i) rows[i].PlayerData->PositionInRanking = static_cast<int>(i) + 1;
}

}  // namespace GameModule
