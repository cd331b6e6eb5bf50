#pragma once

#include "engine/base/Ref.h"

namespace GameModule {

class RoleBehaviour;

// Holds a unit for a skill: no steps and no blows as long as one of these lives. However the skill's task ends, the
// unit goes on afterwards, unless it is dead, frozen or stunned, or another life has begun.
//
//   SkillHold hold(*this);
//   co_await engine::Seconds(0.3, Living());
class SkillHold {
 public:
  // With driverOff the skill moves the unit by itself; it is set down where it then is.
  explicit SkillHold(RoleBehaviour& unit, bool driverOff = false);
  ~SkillHold() { Release(); }
  SkillHold(const SkillHold&) = delete;
  SkillHold& operator=(const SkillHold&) = delete;

  // Until then hits don't count.
  void MakeInvincible();
  // Until then nobody aims at it.
  void Hide();
  // Before its end.
  void Release();

 private:
  engine::Life<RoleBehaviour> unit_;
  bool driverOff_, invincible_ = false, hidden_ = false;
};

}  // namespace GameModule
