#pragma once

#include <string>

#include "engine/base/DateTime.h"
#include "game/data/records/Enums.h"
#include "game/data/tables/GlobalInfoBase.h"

namespace DataModule {

// A weekly clash, by the number of its week from the start of the first season. A season holds four. Its dates are
// fixed like those of a season.
class WeeklyClashConfig : public GlobalInfoBase {
 public:
  explicit WeeklyClashConfig(int weeklyClashIndex);

  int weeklyClashIndex;
  // 1 to 4.
  int weeklyClashIndexInSeason;
  std::string belongingSeasonId;

  engine::DateTime GetStartTime() const { return start_; }
  engine::DateTime GetEndTime() const;
  engine::DateTime GetBattleStartTime() const;
  engine::DateTime GetBattleEndTime() const;
  WeeklyClashStatus GetStatus(engine::DateTime now) const;
  // To the end of the present phase; negative once the clash is over.
  engine::TimeSpan GetPhaseRemainingTime(engine::DateTime now) const;
  bool Contains(engine::DateTime time) const { return time >= GetStartTime() && time <= GetEndTime(); }
  std::string GetName() const;
  std::string GetLeaderboardId() const;

 private:
  engine::DateTime start_;
};

}  // namespace DataModule
