#pragma once

#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/effects/KeptHit.h"

namespace GameModule {

// Fire that rains on a place for a few seconds, whatever becomes of whoever called it.
class HellfireBehaviour final : public engine::Component {
 public:
  // Rains a tenth of a second longer than it is told, four seconds at most.
  static engine::Task<> Call(KeptHit hit, bool isEnemy, engine::Vec3 place, float seconds);

  // Where one of its balls lands.
  void Burn(engine::Vec3 place) const;

 private:
  void Rain(const KeptHit& hit, bool isEnemy, float seconds, AssetsModule::Template fireball);
  engine::Task<> BulletRainRoutine(float seconds, AssetsModule::Template fireball);

  std::optional<KeptHit> hit_;
  bool isEnemy_ = false;
};

// One ball of it. It falls straight down, and bursts in the air when the rain is over.
class DemonLordBulletBehaviour final : public BulletBehaviour {
 public:
  // Right after the launch.
  void Fall(HellfireBehaviour& hellfire, float seconds) {
    hellfire_ = &hellfire;
    secondsLeft_ = seconds;
  }

 protected:
  void OnLaunched() override { hellfire_ = nullptr; }
  void BulletLogic() override;

 private:
  engine::Ref<HellfireBehaviour> hellfire_;
  float secondsLeft_ = 0;
};

}  // namespace GameModule
