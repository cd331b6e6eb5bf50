/*
 * Derives the dates of a weekly clash and its place in a season from its running number, with the
 * configured start of season 1 read once in the constructor. The status splits the time from start
 * to end into three phases, and the remaining time builds on the status.
 */
#include "game/data/tables/WeeklyClashConfig.h"

#include "game/core/abtest/ABTestManager.h"
#include "game/core/tools/StringTool.h"

namespace DataModule {

using engine::TimeSpan;

// Number 5 gives (5 - 1) % 4 + 1 = 1 and 4 / 4 + 1 = 2, the first clash of Season2. It starts 7 *
// 5 - 4 = 31 days after season 1 does, which is 3 days into the second season, as number 1 is into
// the first.
WeeklyClashConfig::WeeklyClashConfig(int index)
    : weeklyClashIndex(index),
      weeklyClashIndexInSeason((index - 1) % 4 + 1),
      belongingSeasonId("Season" + std::to_string((index - 1) / 4 + 1)),
      start_(SDKModule::ABTestManager::Instance().seasonConfigZandor().GetSeason1StartTime().AddDays(7 * index - 4)) {
  id = "WeeklyClash" + std::to_string(index);
}

engine::DateTime WeeklyClashConfig::GetEndTime() const {
  return start_.AddDays(6) - TimeSpan::Minutes(1);
}

engine::DateTime WeeklyClashConfig::GetBattleStartTime() const {
  return start_.AddDays(1) + TimeSpan::Hours(20);
}

engine::DateTime WeeklyClashConfig::GetBattleEndTime() const {
  return start_.AddDays(3) + TimeSpan::Hours(23);
}

WeeklyClashStatus WeeklyClashConfig::GetStatus(engine::DateTime now) const {
  if (now < GetStartTime() || now >= GetEndTime()) return WeeklyClashStatus::NoClash;
  if (now < GetBattleStartTime()) return WeeklyClashStatus::Preparation;
  return now < GetBattleEndTime() ? WeeklyClashStatus::Battle : WeeklyClashStatus::Settlement;
}

TimeSpan WeeklyClashConfig::GetPhaseRemainingTime(engine::DateTime now) const {
  // The status serves as the index, so the order must match the values of WeeklyClashStatus:
  // NoClash 0, Preparation 1, Battle 2, Settlement 3. After the end the status is NoClash again,
  // which picks the start and gives the negative result.
  const engine::DateTime ends[] = {GetStartTime(), GetBattleStartTime(), GetBattleEndTime(), GetEndTime()};
  return ends[static_cast<int>(GetStatus(now))] - now;
}

std::string WeeklyClashConfig::GetName() const {
  return ToolModule::StringTool::GetLocalization("Season_WeeklyAbbreviation") +
         std::to_string(weeklyClashIndexInSeason);
}

std::string WeeklyClashConfig::GetLeaderboardId() const {
  return belongingSeasonId + "_WeeklyClash" + std::to_string(weeklyClashIndexInSeason) + "B";
}

}  // namespace DataModule
