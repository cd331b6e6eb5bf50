#pragma once

#include "game/battle/effects/BulletBehaviour.h"
#include "game/battle/effects/KeptHit.h"

namespace GameModule {

// What the alchemist brews: a bottle that flies in an arc to a point, and runs its callbacks there.
class AlchemistPotionProjectileBehaviour final : public BulletBehaviour {
 public:
  // From above the thrower's head; none before its template is known.
  static engine::Task<AssetsModule::Template> LoadBottle(bool isEnemy);

 protected:
  void OnLaunched() override;
  void BulletLogic() override;

 private:
  engine::Vec3 startPos_;
  float elapsedTime_ = 0, travelTime_ = 0;
};

NAMED_ENUM(PotionType, HealAllies, SlowEnemies, DamageEnemies);

// What a bottle leaves on the ground for a while, whatever becomes of the thrower.
class AlchemistPotionAreaBehaviour final : public engine::Component {
 public:
  struct Brew {
    PotionType type = PotionType::HealAllies;
    float radius = 0, duration = 0;
    // Shares of the thrower's attack for each second; the slow may also be a percentage.
    float healPerSecond = 0, debuffPercent = 0, damagePerSecond = 0;
  };
  // By a blow of the thrower's whole attack.
  static void Spawn(const KeptHit& blow, bool isEnemy, engine::Vec3 position, const Brew& brew);
  // Touches nobody.
  static engine::SceneObject* SpawnVisualOnly(engine::Vec3 position, PotionType type, float duration);

 private:
  void ShowAreaEffect(PotionType type);
  engine::Task<> RunVisualOnlyLifetime(float duration);
  engine::Task<> RunTicks(Brew brew, KeptHit hit, bool isEnemy);
  engine::Task<> RunSlow(Brew brew, bool isEnemy);
};

}  // namespace GameModule
