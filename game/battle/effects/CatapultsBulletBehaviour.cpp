/*
 * Picks a damage bonus and a flight time from the throwing distance, then sends the stone along an
 * arc and explodes it on landing with the radius it holds by then.
 */
#include "game/battle/effects/CatapultsBulletBehaviour.h"

#include "engine/tween/SceneTweens.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

void CatapultsBulletBehaviour::OnLaunched() {
  exploseRange = kRange;
  if (!aimed_) return End();
  struct Throw {
    float farthest, bonus, seconds;
  };
  constexpr Throw kThrows[] = {{2, 0.9f, 0.4f}, {4, 0.6f, 0.6f}, {6, 0.3f, 0.8f}, {1e9f, 0, 1}};
  const float distance = Distance(Object().Position(), endPos_);
  // The 1e9 band always ends this search. At distance 3 the second band applies: an attack of 100
  // becomes 160, and the flight lasts 0.6 seconds.
  const Throw* thrown = kThrows;
  while (distance > thrown->farthest) ++thrown;
  shot_.attack += static_cast<int>(thrown->bonus * static_cast<float>(shot_.attack));
  if (engine::SceneObject* fire = Object().Find("Fire")) fire->SetActive(true);
  engine::JumpTo(&Object(), endPos_, 2, 1, thrown->seconds).OnComplete([this] { Burst(); });
}

void CatapultsBulletBehaviour::Burst() {
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/Boom", Object().Position());
  Explode(exploseRange);
  End();
}

}  // namespace GameModule
