/*
 * Picks enemies around a unit, hides the unit and sends one dragon along a curve to each chosen
 * place, hurting those on the way and around the end. Execute chooses and orders the places at
 * once, then starts Fly, which runs on over many frames after Execute has returned. The places are
 * fixed at the start, so a dragon doesn't follow an enemy that walks away. Each Dragon carries its
 * own curve, time and visual, and Fly moves them all together until the last has arrived. Then the
 * unit is put near a randomly drawn place and shown again.
 */
#include "game/battle/units/PandaFireDragonSplitHelper.h"

#include <algorithm>
#include <cmath>
#include <deque>

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/scene/SceneTemplate.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/effects/PathBlow.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/SkillHold.h"
#include "game/battle/units/Skills.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"
#include "game/presentation/ObjPoolManager.h"

namespace GameModule {

using engine::Vec2;
using engine::Vec3;

namespace {

// kApart is the least ground distance between two chosen places. kSlowest is the smallest factor
// on DashDuration, so it bounds how short a flight can get. kBelow is added to the unit's height
// while it is away.
constexpr float kApart = 2, kSlowest = 0.85f, kBelow = -1000;
constexpr float kLeastBend = 0.35f, kLeastAside = 1.2f, kMostAside = 2.4f;

// A quadratic curve made of three blends. It starts at from and ends at to, but only leans towards
// control: halfway it is a quarter from, half control and a quarter to.
Vec3 OnCurve(float t, Vec3 from, Vec3 control, Vec3 to) {
  return Lerp(Lerp(from, control, t), Lerp(control, to, t), t);
}

// The strongest first, and not all of them in one place, if there are enough.
std::vector<Vec3> ChooseDestinations(const RoleBehaviour& owner, float range, int count, float dashDistance) {
  std::vector<EntityBase*> candidates;
  for (EntityBase* unit : Targets::Around(owner.Place(), range, owner.isEnemy, BattleSpatialTargetMask::Roles)
                              .Seen()
                              .Nearest(owner.Place(), -1)) {
    candidates.push_back(unit);
  }
  // Stable, so that units with equal health keep the order in which the search gave them.
  std::ranges::stable_sort(candidates, std::greater(), [](const EntityBase* unit) { return unit->Hp(); });
  // At least one place even for a count of zero or less, but never more than there are candidates.
  // Without candidates it is zero and the result is empty.
  const std::size_t most = std::min(candidates.size(), static_cast<std::size_t>(std::max(count, 1)));
  std::vector<Vec3> places;
  for (const EntityBase* unit : candidates) {
    const Vec3 place = unit->Place();
    const bool isFree =
        std::ranges::none_of(places, [&](Vec3 other) { return Distance(place.Ground(), other.Ground()) < kApart; });
    if (isFree && places.size() < most) places.push_back(place);
  }
  // Too few places lay apart, so the choice starts over without the distance rule. Three enemies
  // within one unit of each other give one place at first, and then all three are taken.
  if (places.size() < most) {
    places.clear();
    for (std::size_t i = 0; i < most; ++i) places.push_back(candidates[i]->Place());
  }
  // Whoever stands right there is flown through.
  constexpr float kHere = 0.1f;
  const Vec3 origin = owner.Place();
  for (Vec3& place : places) {
    // The direction is taken before place is overwritten, since it is still needed below if the
    // new place falls onto the unit.
    const Vec3 way = owner.GetXZDirection(place);
    place = HexManager::ClampToBoard(origin, Skills::PlaceAt(owner, place));
    if (Distance(place, origin) > kHere) continue;
    const Vec3 ahead = way.SquaredLength() > 0 ? way : owner.Object().Forward();
    place = HexManager::ClampToBoard(origin, origin + ahead * std::max(kHere, dashDistance));
  }
  return places;
}

// From left to right, so that their ways don't cross.
void SortAround(std::vector<Vec3>& places, Vec3 origin) {
  Vec2 middle;
  for (const Vec3 place : places) middle += (place - origin).Ground().Normalised();
  // Opposite directions cancel out, as with one enemy on each side, and then give no middle. The
  // first place serves instead, so the list must not be empty; Execute sees to that.
  if (middle.SquaredLength() < 1e-3f) middle = (places.front() - origin).Ground().Normalised();
  // Sorts by the signed angle from the middle. With a middle of (0, 1), the way (-1, 1) gives -45
  // degrees and comes before (1, 1) with 45. Measuring from the middle keeps the jump at 180
  // degrees behind the group.
  std::ranges::stable_sort(places, std::less(), [&](Vec3 place) {
    const Vec2 way = (place - origin).Ground();
    return std::atan2(middle.y * way.x - middle.x * way.y, middle.Dot(way));
  });
}

struct Dragon {
  Vec3 from, control, to;
  float seconds;
  PathBlow path;
  engine::Life<engine::SceneObject> visual;
  float passed = 0;

  Dragon(Vec3 from, Vec3 to, float bend, const PandaFireDragonSplitHelper& flight, bool isEnemy)
      : from(from),
        control((from + to) * 0.5f),
        to(to),
        path(from, flight.PathHitRadius, isEnemy, BattleSpatialTargetMask::Roles) {
    const Vec2 way = (to - from).Ground(), ahead = way.Normalised();
    // A quarter of the way, within limits, times the bend: a way of 6 gives 1.5, one of 20 gives
    // 2.4 instead of 5. The sign of bend picks the side.
    const float aside = std::clamp(way.Length() * 0.25f, kLeastAside, kMostAside) * bend;
    control += Vec3{ahead.y, 0, -ahead.x} * aside;
    constexpr int kSamples = 8;
    float length = 0;
    // The length of the curve is taken as the sum of eight straight pieces, after control has been
    // moved aside.
    for (int i = 0; i < kSamples; ++i) {
      const auto at = [&](int sample) { return OnCurve(static_cast<float>(sample) / kSamples, from, control, to); };
      length += Distance(at(i), at(i + 1));
    }
    // Longer curves take longer. With the default 10 and 0.45, a length of 20 takes 0.9 seconds,
    // while a length of 5 takes 0.3825 because of kSlowest. The 0.1 keeps the division from zero.
    seconds = flight.DashDuration * std::max(kSlowest, length / std::max(flight.DashDistance, 0.1f));
  }
  Dragon(const Dragon&) = delete;
  Dragon& operator=(const Dragon&) = delete;
  // However the flight ends.
  ~Dragon() {
    if (visual) AssetsModule::ObjPoolManager::Instance().Recycle(visual.Get());
  }
};

void Burst(RoleBehaviour& owner, Vec3 place, const PandaFireDragonSplitHelper& flight) {
  BattleSearch::DamageEnemyEntitiesInRadius(place, flight.ExplosionRadius, owner.isEnemy,
                                            owner.BlowOf(flight.ExplosionDamage));
  AssetsModule::EffectManager::Instance().ShowEffect("EffectsBundle/Effects/ExplosionFireballSharpFire", place,
                                                     {2, 2, 2});
}

// Tries a few random spots and takes the first that is on a hex. If none is, or scatter is not
// positive, the place itself is used.
Vec3 PlaceNear(Vec3 place, float scatter) {
  constexpr int kTries = 6;
  for (int i = 0; i < kTries && scatter > 0; ++i) {
    const Vec2 aside = engine::Dice::Shared().InsideUnitDisc() * scatter;
    const Vec3 tried = place + Vec3{aside.x, 0, aside.y};
    if (HexManager::TryGetHexAt(tried)) return tried;
  }
  return place;
}

// The settings and places are copies, because the coroutine goes on after Execute and its caller's
// helper may be gone.
engine::Task<> Fly(RoleBehaviour& owner, PandaFireDragonSplitHelper flight, std::vector<Vec3> places) {
  const SkillHold hold(owner, true);
  // Kept for the whole flight, since the unit itself is moved away below while the dragons still
  // start from here.
  const Vec3 origin = owner.Place();
  const auto hide = [&owner](bool hidden) {
    owner.StealthIng = owner.isInvincible = hidden;
    owner.SetSkillVisualHidden(hidden);
  };
  hide(true);
  const auto fire = co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(
      "EffectsBundle/Effects/ThreeDragonsDescend");
  // A Dragon can be neither copied nor moved, and a deque can grow at its end without moving what
  // it holds.
  std::deque<Dragon> dragons;
  const auto count = static_cast<float>(places.size());
  for (const Vec3 place : places) {
    // Spreads the bends from -1 to 1 in the sorted order, so that the outer curves bow outwards.
    // Three places give -1, 0 and 1, and the middle one then becomes 0.35; a single dragon flies
    // straight.
    float bend = places.size() < 2 ? 0 : -1 + 2 * static_cast<float>(dragons.size()) / (count - 1);
    if (places.size() > 1 && std::abs(bend) < 0.01f) bend = kLeastBend;
    Dragon& dragon = dragons.emplace_back(origin, place, bend, flight, owner.isEnemy);
    dragon.visual = AssetsModule::EffectManager::Instance().GetBattleEffectFromPool(fire, -1);
    // A dragon without a visual still flies, burns and bursts.
    if (dragon.visual) dragon.visual->SetPosition(origin);
  }
  if (std::ranges::none_of(dragons, [](const Dragon& dragon) { return bool(dragon.visual); })) {
    engine::Log::Warning(engine::Format("[PandaFireDragonSplit] No dragon visuals created. targetCount={0}, role={1}",
                                        places.size(), owner.Object().Name()));
  }
  owner.Object().SetPosition(origin + Vec3{0, kBelow, 0});
  for (bool isFlying = true; isFlying;) {
    co_await engine::NextFrame(owner.Living());
    isFlying = false;
    for (Dragon& dragon : dragons) {
      // One that has arrived is left out, so that it bursts once, while the loop waits for the
      // slower ones.
      if (dragon.passed >= dragon.seconds) continue;
      dragon.passed += engine::Clock::DeltaTime();
      const bool arrives = dragon.passed >= dragon.seconds;
      // The clamp puts the last step exactly on the destination, however long the frame was.
      const Vec3 place =
          OnCurve(engine::Clamp01(dragon.passed / dragon.seconds), dragon.from, dragon.control, dragon.to);
      if (dragon.visual) {
        // A step this short gives no useful direction to look in.
        if (Distance(place, dragon.visual->Position()) > 0.03f) dragon.visual->LookAt(place);
        dragon.visual->SetPosition(place);
      }
      dragon.path.MoveTo(
          place, [&] { return owner.BlowOf(flight.PathDamage); }, arrives);
      if (arrives) Burst(owner, place, flight);
      isFlying |= !arrives;
    }
  }
  const int at = engine::Dice::Shared().Range(0, static_cast<int>(places.size()));
  owner.Object().SetPosition(PlaceNear(places[static_cast<std::size_t>(at)], flight.ReappearScatterRadius));
  hide(false);
}

}  // namespace

bool PandaFireDragonSplitHelper::Execute(RoleBehaviour& owner) const {
  std::vector<Vec3> places = ChooseDestinations(owner, SearchRange, DragonCount, DashDistance);
  if (places.empty()) return false;
  SortAround(places, owner.Place());
  Fly(owner, *this, std::move(places)).Forget();
  return true;
}

}  // namespace GameModule
