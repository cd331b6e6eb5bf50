#pragma once

namespace GameModule {

// Gives the systems of a running battle their share of time: each has its own interval, and what exceeds it is dropped.
// Without the test flag PerformanceImproveV1 all of them run together, fifty times a second.
class BattleSchedule {
 public:
  void Tick(float deltaTime);
  // Before the next battle.
  void Reset() { *this = {}; }

 private:
  void TickAll(float deltaTime);

  bool begun_ = false;
  float timers_[4] = {};
  float legacyTimer_ = 0, mineTimer_ = 0;
};

}  // namespace GameModule
