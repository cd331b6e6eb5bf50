#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/records/Enums.h"

namespace GameModule {

// The funds: rewards for what the player does anyway.
class FundManager : public ToolModule::ManagerBase<FundManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // Records ask for it before the funds are ready; such points are kept until they are.
  void AddActivity(DataModule::FundType type, int value) { addActivityCache[type] += value; }
  // 0 until then.
  int GetActivity(DataModule::FundType type) const { return 0; }

  engine::OrderedMap<DataModule::FundType, int> addActivityCache;
};

}  // namespace GameModule
