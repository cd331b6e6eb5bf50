#pragma once

#include <string>

#include "engine/base/DateTime.h"

namespace DataModule {
struct TimeInfo;
}

namespace TimeModule {

// A named span of time on the game's clock, which goes on while the game is closed. TimeManager makes, keeps and saves
// them.
class Timer {
 public:
  // Starts now. One that is no countdown only counts up and never ends.
  Timer(std::string key, engine::TimeSpan duration, bool isCountdown, bool useStandardNetTime);
  explicit Timer(const DataModule::TimeInfo& timeInfo);

  std::string Key;
  engine::DateTime StartTime, TargetEndTime;
  // Runs on UTC instead of local time.
  bool useStandardNetTime = false;

  void Restart(engine::TimeSpan duration, bool isCountdown);
  // Without saving it.
  void SetTargetEndTime(engine::DateTime targetEndTime) { TargetEndTime = targetEndTime; }
  // Ends later, or earlier.
  void ChangeTime(engine::TimeSpan duration, bool isAdd);
  void ChangeUseStandNetTime(bool useStandard);

  engine::TimeSpan GetElapsedTime() const { return Now() - StartTime; }
  // Negative after the end.
  engine::TimeSpan GetRemainingTime() const { return TargetEndTime - Now(); }
  bool IsCompleted() const { return Now() >= TargetEndTime; }
  // In the styles of TimeSpanExtend; never beyond the timer's length, never below zero.
  std::string GetFormattedElapsedTime(int unit) const;
  std::string GetFormattedRemainingTime(int unit) const;

 private:
  engine::DateTime Now() const;
};

}  // namespace TimeModule
