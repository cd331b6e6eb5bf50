/*
 * Keeps a start and an end as moments and compares them with TimeManager's clock at each question,
 * so nothing has to tick. Restart, ChangeTime and ChangeUseStandNetTime hand their changes on to
 * TimeManager at once. A timer built from a TimeInfo takes over both moments and so goes on where
 * it was.
 */
#include "game/data/time/Timer.h"

#include "game/data/records/PlayerTimeData.h"
#include "game/data/time/TimeManager.h"
#include "game/data/time/TimeSpanExtend.h"

namespace TimeModule {

using engine::DateTime;
using engine::TimeSpan;

Timer::Timer(std::string key, TimeSpan duration, bool isCountdown, bool useStandardNetTime)
    : Key(std::move(key)), useStandardNetTime(useStandardNetTime) {
  // Key and clock have to be set before this, since Restart reads the time by that clock and hands
  // the timer over to be saved.
  Restart(duration, isCountdown);
}

Timer::Timer(const DataModule::TimeInfo& timeInfo)
    : Key(timeInfo.Key),
      StartTime(timeInfo.StartTime),
      TargetEndTime(timeInfo.TargetEndTime),
      useStandardNetTime(timeInfo.useStandardNetTime) {}

DateTime Timer::Now() const {
  return TimeManager::Instance().GetNetworkTime(useStandardNetTime);
}

void Timer::Restart(TimeSpan duration, bool isCountdown) {
  StartTime = Now();
  // Without a countdown the end is the last possible date, which the clock doesn't reach.
  TargetEndTime = isCountdown ? StartTime + duration : DateTime::Max();
  TimeManager::Instance().InitAddTimeInfo(*this);
}

void Timer::ChangeTime(TimeSpan duration, bool isAdd) {
  TargetEndTime = isAdd ? TargetEndTime + duration : TargetEndTime - duration;
  TimeManager::ChangeTimeInfoEndTime(Key, TargetEndTime);
}

void Timer::ChangeUseStandNetTime(bool useStandard) {
  useStandardNetTime = useStandard;
  TimeManager::Instance().InitAddTimeInfo(*this);
}

std::string Timer::GetFormattedElapsedTime(int unit) const {
  // Stops at the full length: a timer of 10 minutes, looked at after 15, shows 10.
  return ToolModule::TimeSpanExtend::GetFormattedString(std::min(GetElapsedTime(), TargetEndTime - StartTime), unit);
}

std::string Timer::GetFormattedRemainingTime(int unit) const {
  return ToolModule::TimeSpanExtend::GetFormattedRemainingTime(GetRemainingTime(), unit);
}

}  // namespace TimeModule
