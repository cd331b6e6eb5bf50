/*
 * Flies to a point fixed at launch and explodes there; a launch without an aim takes the place of
 * an entity found by search, or ends at once.
 */
#include "game/battle/effects/DragonKnightBulletBahaviour.h"

#include "game/battle/flow/BattleSearch.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

void DragonKnightBulletBahaviour::OnLaunched() {
  critObb = 0;
  explosionRange = 0.8f;
  if (aimed_) return;
  const EntityBase* anybody = BattleSearch::GetNearObj(shot_.isEnemy, {}, false, true, -1);
  if (!anybody) return End();
  endPos_ = anybody->Place();
}

void DragonKnightBulletBahaviour::BulletLogic() {
  constexpr float kArrived = 0.2f;
  FlyTo(endPos_, Speed());
  if (Distance(Object().Position(), endPos_) > kArrived) return;
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/ExplosionRoundFire",
                                                     Object().Position() + engine::Vec3{0, 1, 0});
  // The floor of 0.1 applies if a caller has set a radius of zero or less.
  Explode(std::max(explosionRange, 0.1f), critObb);
  End();
}

}  // namespace GameModule
