#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

class ShopManager : public ToolModule::ManagerBase<ShopManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // What may be bought or claimed again.
  void DayBegins();
  void WeekBegins();

  // An arena's pack is on offer.
  bool IsShowShopArenaPack() const { return false; }

  // Counts the shop's red dots anew, but not for every request.
  struct {
    int PendingTriggerCount = 0;
    void RegisterOneTrigger() { ++PendingTriggerCount; }
  } redDotThrottleTrigger;

 private:
  static void RefreshUserUniversalCardData();
};

}  // namespace GameModule
