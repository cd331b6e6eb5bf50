#pragma once

#include "game/battle/effects/EntityBase.h"

namespace GameModule {

// A unit of a battle.
class RoleBehaviour : public EntityBase {
 public:
  // Given when the battle takes it in, anew in each life; 0 before.
  int _instanceID = 0;
  // It is back in its pool.
  bool hadRecycle = false;
};

}  // namespace GameModule
