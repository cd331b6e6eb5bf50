#pragma once

#include <array>

#include "game/battle/effects/BulletBehaviour.h"

namespace GameModule {

// A missile on a crooked way of its own, with half the force. It lands where the target stood, and hits the target.
class HelicopterBulletBehaviour final : public BulletBehaviour {
 protected:
  void OnLaunched() override;
  void BulletLogic() override;

 private:
  std::array<engine::Vec3, 4> curve_;
  float seconds_ = 0, passed_ = 0;
};

}  // namespace GameModule
