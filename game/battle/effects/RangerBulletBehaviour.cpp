/*
 * Moves an arrow in a straight line for up to three seconds and wounds each opponent it sweeps
 * over once. OnLaunched resets what an earlier flight may have left, and BulletLogic then steps,
 * strikes and decides whether the flight ends.
 */
#include "game/battle/effects/RangerBulletBehaviour.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "game/battle/effects/Targets.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::Vec3;

namespace {

constexpr float kSpeed = 20, kSweep = 0.6f;
constexpr double kSeconds = 3;

}  // namespace

void RangerBulletBehaviour::OnLaunched() {
  critObb = 0;
  maxHitCount = 0;
  hit_.clear();
  until_ = engine::Clock::GameTime() + kSeconds;
  const Vec3 from = Object().Position();
  const Vec3 towards = aimed_ ? endPos_ : Vec3{};
  // The point to look at is taken at the arrow's own height, so that it flies level.
  Object().LookAt({towards.x, from.y, towards.z});
  AssetsModule::EffectManager::Instance().ShowLoopEffect("EffectsBundle/Effects/Flash", &Object(),
                                                         static_cast<float>(kSeconds));
}

void RangerBulletBehaviour::BulletLogic() {
  const Vec3 from = Object().Position();
  const Vec3 to = from + Object().Forward() * (kSpeed * engine::Clock::DeltaTime());
  Object().SetPosition(to);
  // Searches the whole stretch of this step, so that a slow frame can't jump over anyone: 0.05
  // seconds make a stretch of 1.
  for (EntityBase* target : Targets::Along(from, to, kSweep, shot_.isEnemy)) {
    if (std::find(hit_.begin(), hit_.end(), target->Object().Id()) != hit_.end()) continue;
    hit_.push_back(target->Object().Id());
    Hit hit = Blow();
    // With a critObb of 0.25 the damage doubles when the draw is below 25; with 0 it never does.
    if (critObb * 100 > static_cast<float>(engine::Dice::Shared().Range(0, 100))) hit.damage *= 2;
    target->Wound(hit);
    RunCallBacks();
    if (maxHitCount > 0 && static_cast<int>(hit_.size()) >= maxHitCount) return End();
  }
  if (engine::Clock::GameTime() >= until_) End();
}

}  // namespace GameModule
