// Spears that hunt heroes, and lie where they fell until the battle ends.
#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/artifacts/PropBase.h"
#include "game/battle/effects/Targets.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using engine::Vec3;

namespace {

// Throws spears that chase SSSR units and stay on the board after they land. Act starts a Fly for
// each spear without waiting for it, then waits forever, because its return would run End and take
// the spears away. Fly raises the spear, aims it, lets it hover if it had no hero, and follows the
// target until Land deals the blow. By the newer rules Land also starts Burn. IsHero is asked
// again along the way, as a target can die, vanish or change sides.
constexpr float kRise = 8, kSpeed = 50, kSpin = 2.1f, kBurningRadius = 2.5f;
constexpr double kSecondsToRise = 0.2, kSecondsToTurn = 0.2, kSearch = 3;

class GodSlayerProp final : public PropBase {
  engine::Task<> Act() override {
    const AssetsModule::Template spear = co_await Load("GodSlayerSpearProp");
    std::vector<RoleBehaviour*> heroes = Targets();
    std::erase_if(heroes, [this](const RoleBehaviour* unit) { return !IsHero(unit); });
    ShowCircle("Yellow");
    PlaySound("Shishenmao");
    const int spears = HasNewRules() ? 1 : engine::CeilToInt(num2);
    for (int i = 0; i < spears; ++i) {
      const auto at = static_cast<std::size_t>(i);
      // With three spears and two heroes, the third spear gets none and hovers.
      Fly(Put(spear, Born()), at < heroes.size() ? heroes[at] : nullptr).Forget();
    }
    co_await Forever();
  }

  // Of the other side: one who was charmed may be back meanwhile.
  bool IsHero(const RoleBehaviour* unit) const {
    return unit && !unit->isDead && unit->isEnemy != isEnemy && unit->rareLevel == DataModule::RareLevel::SSSR;
  }

  RoleBehaviour* FindHero() const {
    for (RoleBehaviour* unit : Units(!isEnemy)) {
      if (IsHero(unit)) return unit;
    }
    return nullptr;
  }

  engine::Task<> Fly(engine::Ref<engine::SceneObject> spear, engine::Life<RoleBehaviour> target) {
    if (!spear) co_return;
    // Settled at the throw: a spear that had a hero never hovers, even if he is gone after the
    // rise. It then heads for the last place known, unless another hero is found.
    const bool hunts = IsHero(target.Get());
    Vec3 goal = hunts ? target->Place() : Vec3{};
    engine::MoveTo(spear.Get(), spear->Position() + Vec3{0, kRise, 0}, static_cast<float>(kSecondsToRise));
    co_await engine::Seconds(kSecondsToRise);
    if (!spear) co_return;
    if (target) goal = target->Place();
    engine::LookAtTo(spear.Get(), goal, static_cast<float>(kSecondsToTurn));
    co_await engine::Seconds(kSecondsToTurn);
    double nextSearch = 0;
    float turn = 0;
    // Whoever was thrown at nobody hovers until a hero comes.
    while (!hunts && !IsHero(target.Get())) {
      // nextSearch begins at 0, so the first search comes at once and later ones at least three
      // seconds apart.
      if (engine::Clock::GameTime() >= nextSearch) {
        target = FindHero();
        nextSearch = engine::Clock::GameTime() + kSearch;
      }
      if (IsHero(target.Get())) break;
      co_await engine::NextFrame();
      if (!spear) co_return;
      spear->SetRotation(engine::Quat::Look({std::sin(turn), 0, std::cos(turn)}));
      turn += kSpin * engine::Clock::DeltaTime();
    }
    if (target) goal = target->Place();
    while (Distance(spear->Position(), goal) > 0.01f) {
      if (!IsHero(target.Get())) {
        // Another one, or down where it fell.
        if (RoleBehaviour* next = FindHero()) target = next;
      }
      if (IsHero(target.Get())) goal = target->Place();
      const Vec3 way = goal - spear->Position();
      const float step = kSpeed * engine::Clock::DeltaTime();
      spear->LookAt(goal);
      // Lands exactly on the goal once it is within one step, so the spear can't overshoot and
      // circle. At 50 a second, a frame of 0.02 seconds covers 1.
      spear->SetPosition(way.Length() <= step ? goal : spear->Position() + way * (step / way.Length()));
      co_await engine::NextFrame();
      if (!spear) co_return;
    }
    Land(target.Get(), goal);
  }

  void Land(RoleBehaviour* hero, Vec3 place) {
    if (IsHero(hero)) {
      if (HasNewRules()) {
        hero->ImmediateDead();
      } else {
        hero->Wound({.damage = static_cast<int>(num1)});
      }
    }
    ShowCircle("Yellow", place, 1);
    // Asked again after the blow, so a hero who died of it counts as none and gets this effect as
    // well.
    if (!IsHero(hero)) {
      AssetsModule::EffectManager::Instance().ShowEffect("02CoreGameBundle/Prefabs/CoreGame/Prop/SacrDaggerEffect",
                                                         place);
    }
    if (HasNewRules()) Burn(place).Forget();
  }

  engine::Task<> Burn(Vec3 place) {
    // Here num1 is how long the ground burns and num2 the damage, as InitLevel doesn't swap the
    // numbers for this id. A num1 of 2.5 gives three beats.
    const int damage = std::max(0, engine::RoundToInt(num2));
    if (damage < 1) co_return;
    place.y = 0;
    MarkAreaFor(num1, place, kBurningRadius).Forget();
    co_await EverySecond(num1, [this, place, damage] {
      Targets::Around(place, kBurningRadius, isEnemy, BattleSpatialTargetMask::Roles).Strike({.damage = damage});
    });
  }
};

const PropTypes::Entry godSlayer("3013", MakeProp<GodSlayerProp>);

}  // namespace
}  // namespace GameModule
