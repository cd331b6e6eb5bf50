#pragma once

#include "game/battle/effects/BulletBehaviour.h"

namespace GameModule {

// A stone in a high arc, which bursts where the target stood when it was thrown. From near by it hits harder.
class CatapultsBulletBehaviour final : public BulletBehaviour {
 public:
  static constexpr float kRange = 0.7f;
  // Set after the launch.
  float exploseRange = kRange;

 protected:
  void OnLaunched() override;
  void BulletLogic() override {}

 private:
  void Burst();
};

}  // namespace GameModule
