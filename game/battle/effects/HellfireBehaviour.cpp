/*
 * Drops waves of fireballs around a fixed place, each of which strikes the units near its landing.
 * Call loads the models and sets up the fire, Rain starts the routine that launches the balls, and
 * each ball reports back through Burn. The hit is kept by value, so the rain doesn't depend on the
 * caller staying alive.
 */
#include "game/battle/effects/HellfireBehaviour.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/task/Waits.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/PerBattle.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::Vec3;

namespace {

constexpr float kRadius = 3, kHeight = 10, kBetween = 0.05f, kLongest = 4;
constexpr int kWave = 5;
constexpr float kFallSpeed = 18, kOnGround = 0.2f, kBurst = 1.5f;

}  // namespace

engine::Task<> HellfireBehaviour::Call(KeptHit hit, bool isEnemy, Vec3 place, float seconds) {
  // Taken before the first wait and tested after the loads, so that a rain called in one battle
  // doesn't start in the next.
  const SameBattle battle;
  auto& assets = AssetsModule::AssetsManager::Instance();
  const auto ground = co_await assets.LoadAssetOrNone<engine::SceneTemplate>(
      isEnemy ? "02CoreGameBundle/Prefabs/CoreGame/Bullet/HellFireBlue"
              : "02CoreGameBundle/Prefabs/CoreGame/Bullet/HellFireGreen");
  const auto fireball = co_await assets.LoadAssetOrNone<engine::SceneTemplate>(
      isEnemy ? "02CoreGameBundle/Prefabs/CoreGame/Bullet/FireballSharpMissilePurple"
              : "02CoreGameBundle/Prefabs/CoreGame/Bullet/FireballSharpMissileGreen");
  if (!ground || !fireball || !battle) co_return;
  engine::SceneObject* fire = ground->Instantiate(place);
  fire->SetLocalScale(2);
  BattleGameSceneManager::Instance().AddHellfire(*fire);
  fire->Add<HellfireBehaviour>()->Rain(hit, isEnemy, seconds, fireball);
}

void HellfireBehaviour::Rain(const KeptHit& hit, bool isEnemy, float seconds, AssetsModule::Template fireball) {
  hit_ = hit;
  isEnemy_ = isEnemy;
  // The length is capped after the extra tenth: 3 seconds become 3.1, while 5 become 4. Nobody
  // waits for the routine, which destroys the object itself.
  BulletRainRoutine(std::min(seconds + 0.1f, kLongest), std::move(fireball)).Forget();
}

engine::Task<> HellfireBehaviour::BulletRainRoutine(float seconds, AssetsModule::Template fireball) {
  const Vec3 centre = Object().Position();
  // Five balls every 0.05 seconds make about a hundred a second. The count adds the planned pause,
  // not measured time, so slow frames stretch the rain. It stops early once the game is no longer
  // running.
  for (float passed = 0; passed < seconds && CoreGameManager::Gaming; passed += kBetween) {
    for (int i = 0; i < kWave; ++i) {
      const engine::Vec2 at = engine::Dice::Shared().InsideUnitDisc() * kRadius;
      const Vec3 from = centre + Vec3{at.x, kHeight, at.y};
      auto* ball = BulletBehaviour::LaunchAs<DemonLordBulletBehaviour>(
          fireball, from, {.point = Vec3{from.x, 0, from.z}, .isEnemy = isEnemy_});
      // Must follow the launch, because OnLaunched clears the link to the fire. The ball gets the
      // time that is left, so late ones burst together near the end: a fall of 10 at speed 18
      // needs about 0.55 seconds, which the last waves don't have.
      if (ball) ball->Fall(*this, seconds - passed);
    }
    co_await engine::Seconds(kBetween);
  }
  engine::Destroy(&Object());
}

// Asks for the hit anew at each landing, so an attacker who has gone meanwhile is no longer named.
// Rain sets hit_ before any ball exists.
void HellfireBehaviour::Burn(Vec3 place) const {
  Targets::Around(place, kBurst, isEnemy_, BattleSpatialTargetMask::Roles).Seen().Strike(hit_->Now());
}

void DemonLordBulletBehaviour::BulletLogic() {
  secondsLeft_ -= engine::Clock::DeltaTime();
  FlyTo(endPos_, kFallSpeed);
  const Vec3 place = Object().Position();
  // Goes on until the ball is within 0.2 of the ground or its time is up, whichever comes first.
  if (secondsLeft_ > 0 && Distance(place, endPos_) > kOnGround) return;
  AssetsModule::EffectManager::Instance().ShowEffect(shot_.isEnemy
                                                         ? "EffectsBundle/Effects/ExplosionFireballSharpFirePurple"
                                                         : "EffectsBundle/Effects/ExplosionFireballSharpFireGreen",
                                                     place);
  // Once the fire itself is gone, a late ball still shows its burst but hurts nobody.
  if (hellfire_) hellfire_->Burn(place);
  End();
}

}  // namespace GameModule
