#include "game/battle/units/PandaFireDragonSplitHelper.h"

#include <algorithm>
#include <array>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/scene/SceneTemplate.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/Skills.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/ObjPoolManager.h"

namespace GameModule {

using engine::Vec2;
using engine::Vec3;

namespace {

struct Flight {
  Vec3 from, bend, to;
  float seconds = 0;

  Vec3 At(float t) const { return Lerp(Lerp(from, bend, t), Lerp(bend, to, t), t); }
  float Length() const {
    constexpr int kPieces = 8;
    float length = 0;
    for (int i = 0; i < kPieces; ++i) length += Distance(At(float(i) / kPieces), At(float(i + 1) / kPieces));
    return length;
  }
};

// The strongest, as long as there are enough of them that stand apart.
std::vector<EntityBase*> ChooseTargets(const RoleBehaviour& owner, float range, std::size_t most) {
  constexpr float kApart = 2;
  std::vector<EntityBase*> targets;
  for (EntityBase* target : Skills::Foes(owner, owner.Place(), range)) targets.push_back(target);
  std::ranges::stable_sort(targets, std::greater(), &EntityBase::Hp);
  std::vector<EntityBase*> apart;
  for (EntityBase* target : targets) {
    const bool close = std::ranges::any_of(
        apart, [&](const EntityBase* other) { return (other->Place() - target->Place()).Ground().Length() < kApart; });
    if (!close && apart.size() < most) apart.push_back(target);
  }
  if (apart.size() == most) return apart;
  targets.resize(std::min(targets.size(), most));
  return targets;
}

Vec3 Destination(Vec3 from, Vec3 target, float dashDistance) {
  constexpr float kLeast = 0.1f;
  const Vec3 end = BattleSearch::ClampPositionToMapBounds(from, target);
  if (Distance(end, from) > kLeast) return end;
  const Vec2 way = (target - from).Ground().Normalised();
  return BattleSearch::ClampPositionToMapBounds(from, from + Vec3{way.x, 0, way.y} * dashDistance);
}

// From left to right, the outer ones in the widest bows.
std::vector<Flight> PlanFlights(const RoleBehaviour& owner, const PandaFireDragonSplitHelper& split) {
  constexpr float kLeast = 0.1f, kMiddleBend = 0.35f, kShortest = 0.85f;
  const Vec3 from = owner.Place();
  std::vector<Flight> flights;
  Vec2 ahead;
  const auto most = static_cast<std::size_t>(std::max(split.dragonCount, 1));
  for (const EntityBase* target : ChooseTargets(owner, split.searchRange, most)) {
    const Vec3 to = Destination(from, target->Place(), split.dashDistance);
    if (Distance(to, from) <= kLeast) continue;
    flights.push_back({from, {}, to});
    ahead += (to - from).Ground().Normalised();
  }
  const auto angle = [&](const Flight& flight) {
    const Vec2 way = (flight.to - from).Ground();
    return std::atan2(way.x * ahead.y - way.y * ahead.x, way.Dot(ahead));
  };
  std::ranges::stable_sort(flights, {}, angle);
  const int count = static_cast<int>(flights.size());
  for (int i = 0; i < count; ++i) {
    Flight& flight = flights[static_cast<std::size_t>(i)];
    float bend = count > 1 ? 2 * static_cast<float>(i) / static_cast<float>(count - 1) - 1 : 0;
    if (count > 1 && std::abs(bend) < 0.01f) bend = kMiddleBend;
    const Vec2 way = (flight.to - from).Ground(), ahead = way.Normalised();
    flight.bend =
        (from + flight.to) / 2 + Vec3{ahead.y, 0, -ahead.x} * (std::clamp(way.Length() / 4, 1.2f, 2.4f) * bend);
    flight.seconds = split.dashDuration * std::max(kShortest, flight.Length() / split.dashDistance);
  }
  return flights;
}

// Back to its pool, however its flight ends.
struct Dragon {
  explicit Dragon(const AssetsModule::Template& look)
      : object(look ? AssetsModule::EffectManager::Instance().GetBattleEffectFromPool(look, -1) : nullptr) {}
  ~Dragon() {
    if (object) AssetsModule::ObjPoolManager::Instance().Recycle(object.Get());
  }
  Dragon(const Dragon&) = delete;
  Dragon& operator=(const Dragon&) = delete;
  engine::Life<engine::SceneObject> object;
};

engine::Task<> Fly(RoleBehaviour& owner, Flight flight, AssetsModule::Template look, PandaFireDragonSplitHelper split) {
  const Dragon dragon(look);
  if (!dragon.object) co_return;
  Skills::RunThrough run(owner, split.pathDamage);
  run.wide = split.pathHitRadius;
  run.onlyUnits = true;
  for (float passed = 0; passed < flight.seconds; passed += engine::Clock::DeltaTime()) {
    const Vec3 place = flight.At(passed / flight.seconds);
    if (dragon.object) dragon.object->SetPosition(place);
    run.Step(place);
    co_await engine::NextFrame(owner.Living());
  }
  run.Step(flight.to);
  Skills::Show("ExplosionFireballSharpFire", flight.to, 2);
  BattleSearch::DamageEnemyEntitiesInRadius(flight.to, split.explosionRadius, owner.isEnemy,
                                            owner.BlowOf(split.explosionDamage));
}

Vec3 Near(Vec3 place, float scatter) {
  for (int attempt = 0; attempt < 6 && scatter > 0.01f; ++attempt) {
    const Vec3 step = engine::Dice::Shared().InsideUnitSphere() * scatter;
    const Vec3 there = place + Vec3{step.x, 0, step.z};
    if (HexManager::TryGetHexAt(there)) return there;
  }
  return place;
}

}  // namespace

engine::Task<bool> PandaFireDragonSplitHelper::ExecuteAsync(RoleBehaviour& owner, PandaFireDragonSplitHelper split) {
  const std::vector<Flight> flights = PlanFlights(owner, split);
  if (flights.empty()) co_return false;
  SkillHold hold(owner, true);
  hold.Hide();
  hold.MakeInvincible();
  const Skills::Vanished vanished(owner);
  const auto look = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
      "EffectsBundle/Effects/ThreeDragonsDescend");
  std::vector<engine::Task<>> dragons;
  for (const Flight& flight : flights) dragons.push_back(Fly(owner, flight, look, split));
  for (engine::Task<>& dragon : dragons) co_await dragon;
  const int anywhere = engine::Dice::Shared().Range(0, static_cast<int>(flights.size()));
  owner.Object().SetPosition(Near(flights[static_cast<std::size_t>(anywhere)].to, split.reappearScatterRadius));
  co_return true;
}

}  // namespace GameModule
