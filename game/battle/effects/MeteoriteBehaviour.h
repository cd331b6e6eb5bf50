#pragma once

#include "game/battle/effects/KeptHit.h"

namespace GameModule {

// A meteor that falls on a place within a second, and bursts.
class MeteoriteBehaviour final : public engine::Component {
 public:
  static constexpr float kRange = 3;
  // Whoever called it may be gone by then. Hits twice as hard by this chance.
  static engine::Task<> Drop(KeptHit hit, bool isEnemy, engine::Vec3 place, float explodeRange = kRange,
                             float critObb = 0);

 private:
  engine::Task<> Fall(KeptHit hit, bool isEnemy, engine::Vec3 place, float explodeRange, float critObb);
};

}  // namespace GameModule
