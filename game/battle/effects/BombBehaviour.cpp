/*
 * Loads a bomb in the colour of its side, lets it wait out its delay, and then strikes the
 * opposing units within reach, shows the explosion and destroys the model.
 */
#include "game/battle/effects/BombBehaviour.h"

#include "engine/scene/SceneTemplate.h"
#include "engine/task/Waits.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/flow/PerBattle.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

engine::Task<> BombBehaviour::Drop(KeptHit hit, bool isEnemy, engine::Vec3 place, float delayTime) {
  const SameBattle battle;
  const auto model = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
      isEnemy ? "02CoreGameBundle/Prefabs/CoreGame/Bullet/Bomb_Red"
              : "02CoreGameBundle/Prefabs/CoreGame/Bullet/Bomb_Blue");
  // The battle is tested again because it may have ended while the model was loading.
  if (model && battle) model->Instantiate(place)->Add<BombBehaviour>()->Bomb(hit, isEnemy, delayTime).Forget();
}

engine::Task<> BombBehaviour::Bomb(KeptHit hit, bool isEnemy, float delayTime) {
  constexpr float kReach = 2;
  // Before the wait, so that a game that ends during the fuse takes the bomb away.
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::GameEnd, this, &BombBehaviour::GameEnd);
  co_await engine::Seconds(delayTime);
  const engine::Vec3 place = Object().Position();
  // The hit is worked out now, at the explosion, not when the bomb was dropped.
  Targets::Around(place, kReach, isEnemy, BattleSpatialTargetMask::Roles).Seen().Strike(hit.Now());
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/ExplosionRoundFire", place);
  engine::Destroy(&Object());
}

}  // namespace GameModule
