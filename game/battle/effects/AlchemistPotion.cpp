/*
 * Flies a potion bottle to its target point and runs the patch of ground effect it can leave
 * there. OnLaunched fixes the flight time; BulletLogic moves the bottle by it and runs the
 * callbacks on arrival. An area is started by Spawn or SpawnVisualOnly, which hand it to a
 * detached task; that task counts down the duration and destroys the area's object at its end.
 */
#include "game/battle/effects/AlchemistPotion.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/scene/SceneTemplate.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/artifacts/UnitSpell.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::SceneObject;
using engine::Vec3;

namespace {

constexpr float kSpeed = 10, kShortestFlight = 0.15f, kArc = 1.5f, kArrived = 0.2f;
constexpr float kSlowRefresh = 0.2f, kMostSlow = 0.95f, kSecondsToSpread = 0.5f;

// At least 1 whenever both figures are positive: an attack of 10 at a share of 0.03 gives 0.3,
// which would round to nothing. Otherwise 0, which RunTicks takes as no healing.
int PerTick(int attack, float share) {
  return share > 0 && attack > 0 ? std::max(1, engine::RoundToInt(static_cast<float>(attack) * share)) : 0;
}

}  // namespace

// --- The bottle

engine::Task<AssetsModule::Template> AlchemistPotionProjectileBehaviour::LoadBottle(bool isEnemy) {
  co_return co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
      isEnemy ? "02CoreGameBundle/Prefabs/CoreGame/Bullet/Alchemist_Ball_Red_Skill"
              : "02CoreGameBundle/Prefabs/CoreGame/Bullet/Alchemist_Ball_Blue_Skill");
}

void AlchemistPotionProjectileBehaviour::OnLaunched() {
  startPos_ = Object().Position();
  elapsedTime_ = 0;
  // A throw over 5 units takes 0.5 s; one over 1 unit would take 0.1 s and is held to 0.15. The
  // floor also keeps BulletLogic from dividing by zero when start and end coincide.
  travelTime_ = std::max(kShortestFlight, Distance(startPos_, endPos_) / kSpeed);
}

void AlchemistPotionProjectileBehaviour::BulletLogic() {
  elapsedTime_ += engine::Clock::DeltaTime();
  const float t = engine::Clamp01(elapsedTime_ / travelTime_);
  constexpr float kPi = 3.14159265f;
  // The arc is added to a straight line: nothing at either end, 1.5 units at half time.
  Object().SetPosition(Lerp(startPos_, endPos_, t) + Vec3{0, std::sin(t * kPi) * kArc, 0});
  Object().LookAt(endPos_);
  if (t < 1 && Distance(Object().Position(), endPos_) > kArrived) return;
  RunCallBacks();
  End();
}

// --- What it leaves

void AlchemistPotionAreaBehaviour::Spawn(const KeptHit& blow, bool isEnemy, Vec3 position, const Brew& brew) {
  SceneObject* object = SceneObject::Create("AlchemistPotionArea");
  object->SetPosition(position);
  auto* area = object->Add<AlchemistPotionAreaBehaviour>();
  area->ShowAreaEffect(brew.type);
  if (brew.type == PotionType::SlowEnemies) return area->RunSlow(brew, isEnemy).Forget();
  const float share = brew.type == PotionType::HealAllies ? brew.healPerSecond : brew.damagePerSecond;
  Hit tick = blow.Now();
  tick.damage = PerTick(tick.damage, share);
  area->RunTicks(brew, tick, isEnemy).Forget();
}

SceneObject* AlchemistPotionAreaBehaviour::SpawnVisualOnly(Vec3 position, PotionType type, float duration) {
  SceneObject* object = SceneObject::Create("AlchemistPotionAreaVisual");
  object->SetPosition(position);
  auto* area = object->Add<AlchemistPotionAreaBehaviour>();
  area->ShowAreaEffect(type);
  area->RunVisualOnlyLifetime(duration).Forget();
  return object;
}

void AlchemistPotionAreaBehaviour::ShowAreaEffect(PotionType type) {
  // In the order of PotionType, whose value is the index.
  constexpr const char* kEffects[] = {"EffectsBundle/Effects/Alchemist_Skills_Cure",
                                      "EffectsBundle/Effects/Alchemist_Skills_Ice",
                                      "EffectsBundle/Effects/Alchemist_Skills_Poison"};
  AssetsModule::EffectManager::Instance().ShowLoopEffect(
      kEffects[static_cast<int>(type)], &Object(), 0, {}, [](SceneObject& effect) -> std::function<void()> {
        const Vec3 own = effect.LocalScale();
        effect.SetLocalScale(0);
        engine::Tween spread = engine::ScaleTo(&effect, own, kSecondsToSpread);
        return [&effect, own, spread]() mutable {
          // Stopped first, or the running tween would overwrite the restored scale.
          spread.Kill();
          effect.SetLocalScale(own);
        };
      });
}

engine::Task<> AlchemistPotionAreaBehaviour::RunVisualOnlyLifetime(float duration) {
  co_await engine::Seconds(std::max(duration, 0.1f));
  engine::Destroy(&Object());
}

// Takes brew and hit by value, since it runs on after Spawn has returned. A duration of 3.4 gives
// 3 ticks and one of 0 still gives 1; each comes after its second of waiting.
engine::Task<> AlchemistPotionAreaBehaviour::RunTicks(Brew brew, KeptHit hit, bool isEnemy) {
  const int ticks = std::max(1, engine::RoundToInt(brew.duration));
  const Vec3 place = Object().Position();
  for (int tick = 0; tick < ticks; ++tick) {
    co_await engine::Seconds(1);
    const Hit now = hit.Now();
    if (brew.type == PotionType::DamageEnemies) {
      Targets::Around(place, brew.radius, isEnemy, BattleSpatialTargetMask::Roles).Strike(now);
    } else if (now.damage > 0) {
      for (EntityBase* ally : Targets::Allies(place, brew.radius, isEnemy)) ally->AsRole()->AddImmediateHp(now.damage);
    }
  }
  engine::Destroy(&Object());
}

engine::Task<> AlchemistPotionAreaBehaviour::RunSlow(Brew brew, bool isEnemy) {
  // Above 1 it is read as a percentage: 30 and 0.3 both slow by 0.3, while exactly 1 is a full
  // share and is cut to 0.95.
  const float slow = std::clamp(brew.debuffPercent > 1 ? brew.debuffPercent / 100 : brew.debuffPercent, 0.f, kMostSlow);
  UnitSpell slowed(
      [slow](RoleBehaviour& unit) {
        // The two calls take opposite figures: for a slow of 0.3, the first gets the 0.7 that
        // remains and the second the 0.3 that is lost.
        unit.ReduceTempSpeed(1 - slow);
        unit.ReduceTempAtkSpeed(slow);
      },
      [](RoleBehaviour& unit) {
        unit.ReduceTempSpeed(-1);
        unit.ReduceTempAtkSpeed(-1);
      });
  const Vec3 place = Object().Position();
  for (float passed = 0; passed < brew.duration; passed += kSlowRefresh) {
    std::vector<RoleBehaviour*> inside;
    for (EntityBase* unit : Targets::Around(place, brew.radius, isEnemy, BattleSpatialTargetMask::Roles)) {
      inside.push_back(unit->AsRole());
    }
    slowed.HoldOnly(inside);
    // The last wait is shortened: a duration of 0.5 waits 0.2, 0.2 and 0.1.
    co_await engine::Seconds(std::min(kSlowRefresh, brew.duration - passed));
  }
  engine::Destroy(&Object());
}

}  // namespace GameModule
