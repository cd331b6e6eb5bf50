#pragma once

#include <string>

#include "engine/base/DateTime.h"
#include "game/data/records/Enums.h"
#include "game/data/records/UserAssetData.h"

namespace DataModule {

struct UserWeekDailyTaskData {
  RECORD(UserWeekDailyTaskData);
  STORED(taskID, std::string);
  STORED(currentProgress, int) = 0;
  STORED(isCompleted, bool) = false;
  STORED(isClaimed, bool) = false;

  UserWeekDailyTaskData() = default;
  explicit UserWeekDailyTaskData(std::string taskId) : taskID(std::move(taskId)) {}
  // For a new day.
  void Clear() { *this = UserWeekDailyTaskData(taskID); }
};

struct UserWeeklyProgressData {
  RECORD(UserWeeklyProgressData);
  STORED(currentActivityLevel, int) = 0;
  STORED(claimedMilestoneRewards, std::vector<int>);

  // For a new week.
  void Clear() { *this = {}; }
};

// What the player has reached in a week that is not the present one. It may come again, if the clock was wrong.
struct UserLeftWeekData {
  RECORD(UserLeftWeekData);
  // Its Monday.
  STORED(week, engine::DateTime);
  STORED(progress, UserWeeklyProgressData);
  STORED(completeTaskCount, int) = 0;
};

// The weekly card activity.
struct UserWeeklyActivityData {
  RECORD(UserWeeklyActivityData);
  STORED(dailyTasks, SharedList<UserWeekDailyTaskData>);
  STORED(weeklyProgress, UserWeeklyProgressData);
  STORED(unLockActivity, bool) = false;
  STORED(activityUnlockTime, engine::DateTime);
  // The start of the last cycle's week.
  STORED(lastCycleTime, engine::DateTime);
  STORED(cycleCardType, CycleCardType) = CycleCardType::DeathKnight;
  STORED(weeklyCompleteTaskCount, int) = 0;
  // The last few.
  STORED(leftWeeks, std::vector<UserLeftWeekData>);
};

}  // namespace DataModule
