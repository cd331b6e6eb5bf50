#pragma once

#include "game/battle/effects/BulletBehaviour.h"

namespace GameModule {

// A ball of fire, which bursts where the target stood when it was thrown.
class DragonKnightBulletBahaviour final : public BulletBehaviour {
 public:
  // Both are set after the launch.
  float critObb = 0, explosionRange = 0.8f;

 protected:
  void OnLaunched() override;
  void BulletLogic() override;
};

}  // namespace GameModule
