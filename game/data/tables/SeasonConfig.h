#pragma once

#include <string>

#include "engine/base/DateTime.h"
#include "game/data/records/Enums.h"
#include "game/data/tables/GlobalInfoBase.h"

namespace DataModule {

// A season of 28 days, by its number from 1. Made by the season's rules, not read from a table. Its dates stay as they
// were when the record was made, whatever the remote configuration says later.
class SeasonConfig : public GlobalInfoBase {
 public:
  explicit SeasonConfig(int seasonIndex);

  int seasonIndex;

  engine::DateTime GetStartTime() const { return start_; }
  engine::DateTime GetEndTime() const;
  // The last moment at which its rewards can be claimed.
  engine::DateTime GetRewardEndTime() const;
  SeasonStatus GetStatus(engine::DateTime now) const;
  // To the end of the present phase; zero after its end.
  engine::TimeSpan GetPhaseRemainingTime(engine::DateTime now) const;
  bool Contains(engine::DateTime time) const { return time >= GetStartTime() && time <= GetEndTime(); }
  std::string GetName() const;
  std::string GetLeaderboardId() const;

 private:
  engine::DateTime start_;
};

}  // namespace DataModule
