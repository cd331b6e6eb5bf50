#include "game/meta/progression/WeeklyClashScoreValidator.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/WeeklyClashDifficultyConfig.h"
#include "game/meta/progression/SeasonManager.h"

namespace GameModule {

int WeeklyClashScoreValidator::ParseRewardValue(std::string_view rewardStr, std::string_view resourceId) {
  for (const std::string_view entry : engine::Split(rewardStr, ';')) {
    if (!entry.starts_with(resourceId) || entry.substr(resourceId.size(), 1) != ":") continue;
    return ToolModule::StringTool::ToInt(engine::Split(entry.substr(resourceId.size() + 1), ',')[0]);
  }
  return 0;
}

const DataModule::WeeklyClashDifficultyConfig* WeeklyClashScoreValidator::GetConfigByScore(int currentScore) {
  const auto& rows = DataModule::DataManager::GlobalInfo->weeklyClashDifficultyConfigs;
  const auto fits = [&](const auto& row) { return row.score >= currentScore; };
  const auto row = std::ranges::find_if(rows, fits);
  return row != rows.end() ? &*row : rows.empty() ? nullptr : &rows.back();
}

int WeeklyClashScoreValidator::CalculateMaxPossibleScore(bool isSeasonLeaderboard) {
  constexpr int kClashesInSeason = 4;
  if (!GetConfigByScore(0)) {
    engine::Log::Warning("无法获取周赛难度配置，使用默认值计算");
    return 0;
  }
  const SeasonManager& season = SeasonManager::Instance();
  int score = 0;
  for (int battle = 0; battle < season.WeeklyClashMaxBattleNumber(); ++battle) {
    score += ParseRewardValue(GetConfigByScore(score)->battleWinReward, kSeasonScore);
  }
  if (!isSeasonLeaderboard) return score;
  const int clashes = season.GetWeeklyClashIndexInSeason();
  return score * (clashes < 1 ? kClashesInSeason : clashes);
}

}  // namespace GameModule
