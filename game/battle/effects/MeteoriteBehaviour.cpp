/*
 * Loads a meteor, lets it fall for a second and strikes whatever its side may hit around the
 * landing. Drop creates the object and hands over to Fall, which destroys it at the end in any
 * case.
 */
#include "game/battle/effects/MeteoriteBehaviour.h"

#include "engine/base/Dice.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/flow/PerBattle.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::Vec3;

engine::Task<> MeteoriteBehaviour::Drop(KeptHit hit, bool isEnemy, Vec3 place, float explodeRange, float critObb) {
  constexpr float kHeight = 30;
  // Tested after the load, so that a slow one can't drop a meteor into a later battle.
  const SameBattle battle;
  const auto model = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
      "02CoreGameBundle/Prefabs/CoreGame/Bullet/Meteorite");
  if (!model || !battle) co_return;
  engine::SceneObject* meteor = model->Instantiate({place.x, kHeight, place.z});
  meteor->Add<MeteoriteBehaviour>()->Fall(hit, isEnemy, place, explodeRange, critObb).Forget();
}

engine::Task<> MeteoriteBehaviour::Fall(KeptHit hit, bool isEnemy, Vec3 place, float explodeRange, float critObb) {
  const SameBattle battle;
  const Vec3 end = place + Vec3{0, 1, 0};
  co_await engine::MoveTo(&Object(), end, 1);
  // If the battle has changed during the fall, the meteor vanishes without effect or damage.
  if (battle) {
    AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/NukeExplosionFire", end);
    for (EntityBase* target : Targets::Around(end, std::max(explodeRange, 0.1f), isEnemy)) {
      // A fresh copy for each target, so that a doubled blow doesn't carry over to the next one.
      Hit blow = hit.Now();
      // Each target has its own throw: with 0.25, rolls from 0 to 24 double the damage. At 0 the
      // dice aren't thrown at all.
      if (critObb > 0 && critObb * 100 > static_cast<float>(engine::Dice::Shared().Range(0, 100))) blow.damage *= 2;
      target->Wound(blow);
    }
  }
  engine::Destroy(&Object());
}

}  // namespace GameModule
