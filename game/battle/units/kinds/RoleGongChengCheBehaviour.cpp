// The siege vehicle. It begins with a ram.
#include "engine/base/Clock.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"
#include "game/battle/units/SpeedLoan.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/WorldParticles.h"

namespace GameModule {
namespace {

// Charges at the nearest building soon after the vehicle is set up, as long as SkillNumber is
// positive. ChargeToNearestBuilding lends it speed and awaits RollOn, which steers frame by frame
// and returns what is to be rammed, or nothing. The hit lands on that entity, and the smoke trail
// ends with the skill.
class RoleGongChengCheBehaviour final : public MachineBehaviour {
 public:
  void Init(const SpawnOrder& order) override {
    MachineBehaviour::Init(order);
    if (SkillNumber > 0) ChargeToNearestBuilding().Forget();
  }

 private:
  engine::Task<> ChargeToNearestBuilding() {
    constexpr float kFaster = 1.5f;
    co_await engine::Seconds(0.5, Living());
    SkillHold hold(*this);
    const SpeedLoan faster(*this, Stat::MoveSpeed, kFaster);
    SetAnimation(Clip::Run, true);
    ShowTrail();
    if (EntityBase* target = co_await RollOn()) {
      // Numbers above 1 are percentages: 50 becomes 0.5, while 0.5 stays as it is. 250 is held at
      // 1.
      const float share = engine::Clamp01(SkillNumber > 1 ? SkillNumber / 100 : SkillNumber);
      Hit ram = BlowOf(Skills::PowerRounded(*this, share));
      ram.isBuild = true;
      target->Wound(ram);
    }
  }

  // To the nearest building, or to the wall that stops it. None without a building.
  engine::Task<EntityBase*> RollOn() {
    constexpr float kTouches = 1, kStands = 0.02f;
    constexpr double kPatience = 1;
    engine::Vec3 last = Place();
    double stoodSince = engine::Clock::GameTime();
    // Searched again each frame, so a building that falls on the way is replaced by the next, and
    // no pointer is kept across the wait.
    while (EntityBase* target = BattleSearch::GetArchitectureTarget(Place(), isEnemy)) {
      if (Distance(target->Place(), Place()) <= kTouches) co_return target;
      SetSkillPathfindingTarget(&target->Object(), kTouches);
      co_await engine::NextFrame(Living());
      const double now = engine::Clock::GameTime();
      // The mark moves once the vehicle is more than 0.02 away from it, so slow rolling adds up
      // over several frames. Being blocked by a state also restarts the clock, so a vehicle that
      // is held does not count as stuck.
      if (Distance(Place(), last) > kStands || IsAiMovementBlockedByState()) {
        last = Place();
        stoodSince = now;
      } else if (now > stoodSince + kPatience) {
        // More than a second on the spot ends the charge, with the wall in reach or with nothing.
        co_return WhatStopsIt();
      }
    }
    co_return nullptr;
  }

  EntityBase* WhatStopsIt() const {
    constexpr float kReach = 1.5f;
    for (EntityBase* wall :
         Targets::Around(Place(), kReach, isEnemy, BattleSpatialTargetMask::Walls).Nearest(Place(), 1)) {
      // The list holds one wall at most, so the loop just takes the first or falls through.
      return wall;
    }
    return nullptr;
  }

  void ShowTrail() {
    // The trail may outlast the vehicle, so its stop condition asks through a Life instead of a
    // bare pointer.
    AssetsModule::EffectManager::Instance().ShowLoopEffect(
        "EffectsBundle/Effects/SmokeWhiteTrail", &Object(),
        [unit = engine::Life<RoleBehaviour>(this)] { return !unit || unit->isDead || !unit->Skilling; }, {1, 1, 1},
        [](engine::SceneObject& effect) -> std::function<void()> {
          constexpr float kForUnit = 100;
          auto* smoke = effect.Get<WorldParticles>();
          if (!smoke) return {};
          const float own = smoke->RateOverDistance();
          smoke->SetRateOverDistance(kForUnit);
          // Hands back the way to restore the effect's own rate, so that the 100 does not stay
          // with it.
          return [smoke, own] { smoke->SetRateOverDistance(own); };
        });
  }
};

const RoleTypes::Entry siegeVehicle("1037", AddRole<RoleGongChengCheBehaviour>);

}  // namespace
}  // namespace GameModule
