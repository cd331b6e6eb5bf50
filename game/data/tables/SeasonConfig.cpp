/*
 * Derives all dates of a season from its number and the configured start of season 1, which is
 * read once in the constructor. The status and the remaining time follow from these dates and the
 * moment passed in.
 */
#include "game/data/tables/SeasonConfig.h"

#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/StringTool.h"

namespace DataModule {

using engine::TimeSpan;

// Season 1 adds 0 days to the configured start, season 2 adds 28 and season 3 adds 56.
SeasonConfig::SeasonConfig(int index)
    : seasonIndex(index),
      start_(SDKModule::ABTestManager::Instance().seasonConfigZandor().GetSeason1StartTime().AddDays(28 * index - 28)) {
  id = "Season" + std::to_string(index);
}

engine::DateTime SeasonConfig::GetEndTime() const {
  return start_.AddDays(28) - TimeSpan::Minutes(1);
}

// Two minutes short of 31 days after the start, since GetEndTime has already taken off one.
engine::DateTime SeasonConfig::GetRewardEndTime() const {
  return GetEndTime().AddDays(3) - TimeSpan::Minutes(1);
}

// The tests run in order of time, so each needs only its upper bound. The end itself already
// counts as Settlement.
SeasonStatus SeasonConfig::GetStatus(engine::DateTime now) const {
  if (now < GetStartTime()) return SeasonStatus::Preparation;
  if (now < GetEndTime()) return SeasonStatus::InProgress;
  return now < GetRewardEndTime() ? SeasonStatus::Settlement : SeasonStatus::NoSeason;
}

TimeSpan SeasonConfig::GetPhaseRemainingTime(engine::DateTime now) const {
  if (now < GetStartTime()) return GetStartTime() - now;
  return std::max(GetEndTime() - now, TimeSpan());
}

std::string SeasonConfig::GetName() const {
  return ToolModule::StringTool::GetLocalization("Season_SeasonAbbreviation") + std::to_string(seasonIndex);
}

std::string SeasonConfig::GetLeaderboardId() const {
  return id + "B";
}

}  // namespace DataModule
