#pragma once

#include <optional>

#include "game/battle/units/SpeedLoan.h"

namespace GameModule {

// A raise of one figure that ends. Only its own share is taken back: what others have changed meanwhile stays. It stays
// where it was made.
class StatRaise {
 public:
  // False where the owner has no such figure.
  bool Begin(EntityBase& owner, Stat stat, float percent);
  void Undo(EntityBase& owner);
  bool IsActive() const { return by_ != 0 || speed_; }

  // Adds this much to a figure that grows by shares. False for one that is nothing.
  static bool Add(EntityBase& owner, Stat stat, float amount);

 private:
  Stat stat_ = Stat::None;
  float by_ = 0;
  // A unit's speeds are lent.
  std::optional<SpeedLoan> speed_;
};

}  // namespace GameModule
