/*
 * Replaces the damage of a bullet with a freeze when a duration was set after launch.
 */
#include "game/battle/effects/IceDragonBulletBehaviour.h"

#include "game/battle/units/RoleBehaviour.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

// Without a duration or a target the usual damage applies. A frozen building gets the effect and
// the callbacks, but neither freeze nor damage. The callbacks are run here because this path
// bypasses the base method.
void IceDragonBulletBehaviour::BulletDamageLogic() {
  EntityBase* target = target_.Get();
  if (freezeDuration_ == 0 || !target) return BulletBehaviour::BulletDamageLogic();
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/BulletExplosionFire", target->Place());
  if (RoleBehaviour* unit = target->AsRole()) unit->Freeze(freezeDuration_);
  RunCallBacks();
}

}  // namespace GameModule
