// Waves that throw the opponent's units back.
#include <algorithm>

#include "engine/base/Clock.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

using engine::Vec3;

namespace {

// How long a wave grows, measured against the real-time clock.
constexpr double kGrowth = 0.5;
constexpr float kFirstRadius = 5;

class ShockStaffProp final : public PropBase {
  engine::Task<> Act() override {
    const AssetsModule::Template wave = co_await Load("ShockStaffPropCollider");
    std::vector<engine::Task<>> waves;
    for (const Vec3 place : Places()) waves.push_back(Wave(wave, place));
    // The waves run side by side, and the staff is done when the last of them is.
    co_await engine::WhenAll(std::move(waves));
  }

  // One from each building, or one from the main tower.
  std::vector<Vec3> Places() const {
    if (!HasNewRules()) {
      const BornPosition born = GetBornPosition(isEnemy);
      // The older rules send a single wave. For the player's main tower it starts one unit lower
      // in z.
      return {born.place - Vec3{0, 0, born.isMainTower && !isEnemy ? 1.f : 0.f}};
    }
    std::vector<Vec3> places;
    auto& buildings = BattleRegistry::Instance().Architectures(isEnemy);
    for (int i = 0; i < buildings.Count(); ++i) {
      // A slot may be empty, and a building that no longer stands sends nothing.
      if (buildings[i] && buildings[i]->Stands()) places.push_back(buildings[i]->Place());
    }
    return places;
  }

  engine::Task<> Wave(AssetsModule::Template wave, Vec3 place) {
    const float reach = num2 + 1;
    // With num2 at 9 the reach is 10 and the scale 4. Below a reach of 5 the first radius is shown
    // instead, since the wave starts that wide.
    if (engine::SceneObject* shown = Put(wave, place)) shown->SetLocalScale(std::max(kFirstRadius, reach) / 2.5f);
    MarkArea(place, std::max(kFirstRadius, reach));
    // Each wave has its own list, so a unit is thrown once by a wave but can be thrown again by
    // another. The handles outlast a unit that vanishes between two frames.
    std::vector<engine::Life<RoleBehaviour>> thrown;
    const double begin = engine::Clock::RealTime();
    for (float t = 0;; co_await engine::NextFrame()) {
      t = std::min(1.f, static_cast<float>((engine::Clock::RealTime() - begin) / kGrowth));
      // Slow at both ends and fast between. With a reach of 11, t = 0.5 gives 5 + 6 * 0.5 = 8.
      const float radius = kFirstRadius + (reach - kFirstRadius) * t * t * (3 - 2 * t);
      for (EntityBase* target : Targets::Around(place, radius, isEnemy, BattleSpatialTargetMask::Roles)) {
        RoleBehaviour* unit = target->AsRole();
        if (std::ranges::any_of(thrown, [&](const auto& each) { return each.Get() == unit; })) continue;
        thrown.emplace_back(unit);
        unit->Shock(static_cast<int>(num1), place, num2);
        PlaySound("Chongjifazhang");
      }
      // The min above makes t exactly 1 at the end. Leaving only after the search means that the
      // full radius is looked at once, even if a single frame took longer than the whole growth.
      if (t == 1) co_return;
    }
  }
};

const PropTypes::Entry shockStaff("3005", MakeProp<ShockStaffProp>);

}  // namespace
}  // namespace GameModule
