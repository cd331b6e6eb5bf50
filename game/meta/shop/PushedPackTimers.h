#pragma once

namespace GameModule {

// The time that has to pass until packs are pushed now and then.
struct PushedPackTimers {
  // An old version made some that began or ended in a year long gone.
  static void Repair();
  static void SetUp(bool isFirstThroghGame);
};

}  // namespace GameModule
