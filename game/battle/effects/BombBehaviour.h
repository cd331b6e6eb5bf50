#pragma once

#include "game/battle/effects/KeptHit.h"

namespace GameModule {

// A bomb that waits out its fuse and then hurts every opposing unit round it, once.
class BombBehaviour final : public engine::Component {
 public:
  // Outlives whoever leaves it there. Its side is the one that it spares.
  static engine::Task<> Drop(KeptHit hit, bool isEnemy, engine::Vec3 place, float delayTime);

 private:
  engine::Task<> Bomb(KeptHit hit, bool isEnemy, float delayTime);
  void GameEnd() { engine::Destroy(&Object()); }
};

}  // namespace GameModule
