#pragma once

#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

// A unit walks or strikes so many times as fast as long as one of these lives.
class SpeedLoan {
 public:
  SpeedLoan(RoleBehaviour& unit, Stat stat, float factor) : unit_(&unit), stat_(stat) { unit.Lend(stat, factor, this); }
  ~SpeedLoan() {
    if (unit_) unit_->TakeBack(stat_, this);
  }
  SpeedLoan(const SpeedLoan&) = delete;
  SpeedLoan& operator=(const SpeedLoan&) = delete;

 private:
  engine::Life<RoleBehaviour> unit_;
  Stat stat_;
};

}  // namespace GameModule
