#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

class ShopManager : public ToolModule::ManagerBase<ShopManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // Counts the shop's red dots anew, but not for every request.
  struct {
    int PendingTriggerCount = 0;
    void RegisterOneTrigger() { ++PendingTriggerCount; }
  } redDotThrottleTrigger;
};

}  // namespace GameModule
