#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/records/Enums.h"

namespace GameModule {

// The funds: rewards for what the player does anyway. So much activity reaches a level.
class FundManager : public ToolModule::ManagerBase<FundManager> {
 public:
  engine::Task<> Init() override;
  bool hadInit = false;
  // Records ask for it while they are made ready; such activity counts once all of them are.
  void AddActivity(DataModule::FundType type, int value);
  int GetActivity(DataModule::FundType type) const;
  // Since the last level that was reached, and from there to the next one; 1 when there is none.
  int GetCurrentLevelActivity(DataModule::FundType type) const;
  int GetActivityToNextLevel(DataModule::FundType type) const;
  // A battle brought the season's pass forward; there is a limit to that by the day, see SeasonManager.
  void AddPassPoints(int points);

  engine::OrderedMap<DataModule::FundType, int> addActivityCache;
};

}  // namespace GameModule
