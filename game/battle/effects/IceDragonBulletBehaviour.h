#pragma once

#include "game/battle/effects/BulletBehaviour.h"

namespace GameModule {

// A ball of ice: it strikes like any other, or freezes a unit without hurting it.
class IceDragonBulletBehaviour final : public BulletBehaviour {
 public:
  // Right after the launch.
  void IsFreezeIceBall(float duration) { freezeDuration_ = std::max(duration, 0.1f); }

 protected:
  void OnLaunched() override { freezeDuration_ = 0; }
  void BulletDamageLogic() override;

 private:
  // 0 for one that strikes.
  float freezeDuration_ = 0;
};

}  // namespace GameModule
