#pragma once

#include "game/battle/effects/EntityBase.h"

namespace GameModule {

// A raise of one figure that ends. Only its own share is taken back: what others have changed meanwhile stays.
class StatRaise {
 public:
  // False where the owner has no such figure.
  bool Begin(EntityBase& owner, Stat stat, float percent);
  void Undo(EntityBase& owner);
  bool IsActive() const { return by_ != 0; }

  // Adds this much to a figure that grows by shares. False for one that is nothing.
  static bool Add(EntityBase& owner, Stat stat, float amount);

 private:
  Stat stat_ = Stat::None;
  float by_ = 0;
};

}  // namespace GameModule
