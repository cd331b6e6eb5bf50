/*
 * Flies a missile along a cubic curve with two random inner points, then shows the explosion,
 * deals the damage and ends. OnLaunched lays out the curve and its duration once, and BulletLogic
 * follows it tick by tick.
 */
#include "game/battle/effects/HelicopterBulletBehaviour.h"

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::Vec3;

void HelicopterBulletBehaviour::OnLaunched() {
  if (!aimed_) return End();
  constexpr float kSecondsForUnit = 0.1f, kAside = 2, kUp = 3;
  shot_.attack /= 2;
  passed_ = 0;
  const Vec3 start = Object().Position();
  // A tenth of a second for each unit of the straight line: 12 units take 1.2 seconds, however far
  // the curve swings out.
  seconds_ = Distance(start, endPos_) * kSecondsForUnit;
  curve_ = {start, Lerp(start, endPos_, 1 / 3.f), Lerp(start, endPos_, 2 / 3.f), endPos_};
  engine::Dice& dice = engine::Dice::Shared();
  for (int i : {1, 2}) {
    const float x = dice.Range(-kAside, kAside), y = dice.Range(0.f, kUp), z = dice.Range(-kAside, kAside);
    curve_[static_cast<std::size_t>(i)] += Vec3{x, y, z};
  }
}

void HelicopterBulletBehaviour::BulletLogic() {
  passed_ += engine::Clock::DeltaTime();
  // A way of no length counts as finished at once, which avoids dividing by zero.
  const float t = seconds_ > 0 ? engine::Clamp01(passed_ / seconds_) : 1;
  auto points = curve_;
  // Repeated blending of neighbours takes four points to three, two and one, the place on the
  // curve at t. Working upwards in place is fine, as points[i + 1] is still unchanged when it is
  // read.
  for (std::size_t left = points.size() - 1; left > 0; --left) {
    for (std::size_t i = 0; i < left; ++i) points[i] = Lerp(points[i], points[i + 1], t);
  }
  // Turns before it moves, while the new place still lies ahead; a tiny step would give no usable
  // direction.
  if (Distance(points[0], Object().Position()) > 1e-4f) Object().LookAt(points[0]);
  Object().SetPosition(points[0]);
  if (t < 1) return;
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/ExplosionRoundFire", points[0]);
  BulletDamageLogic();
  End();
}

}  // namespace GameModule
