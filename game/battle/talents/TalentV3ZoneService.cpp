/*
 * Keeps the timed zones of an owner and the slows that zones lay on units. CreateZone fills in
 * defaults and the visible effect, Tick calls onTick at the zone's interval, and Stop runs
 * onDispose and removes the effect when time is up or all are ended. The slows are shared by all
 * owners in a battle, which is why zone ids come from one counter.
 */
#include "game/battle/talents/TalentV3ZoneService.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {
namespace {

constexpr float kMostAttackSlow = 0.95f;

int lastZone = 0;

// A zone that fails ends neither the others nor whoever published the tick.
void Call(const std::function<void(TalentV3Zone&)>& call, TalentV3Zone& zone) {
  if (!call) return;
  try {
    call(zone);
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("[TalentV3ZoneService] ") + error.what());
  }
}

struct Slow {
  engine::Life<RoleBehaviour> target;
  int zoneId;
  float move, attack;
};
PerBattle<std::vector<Slow>> slows;

void Recalculate(RoleBehaviour& unit) {
  float move = 0, attack = 0;
  for (const Slow& slow : *slows) {
    if (slow.target != &unit) continue;
    move = std::max(move, slow.move);
    attack = std::max(attack, slow.attack);
  }
  // The address of slows marks what this registry has lent, so the old slow is taken back before
  // the new one is lent. Slows of 0.3 and 0.5 leave a factor of 1 - 0.5 = 0.5.
  unit.TakeBack(Stat::MoveSpeed, &slows);
  if (move > 0) unit.Lend(Stat::MoveSpeed, 1 - move, &slows);
  unit.ReduceTempAtkSpeed(attack > 0 ? attack : -1);
}

}  // namespace

void TalentV3ZoneService::CreateZone(TalentV3Zone zone) {
  if (zone.duration <= 0 || zone.radius <= 0) return;
  if (zone.tickIntervalSec <= 0) zone.tickIntervalSec = 1;
  zone.id = ++lastZone;
  if (!zone.effectPath.empty()) {
    engine::SceneObject* owner = zone.attachEffectToTransform ? &owner_.Object() : nullptr;
    engine::SceneObject* anchor = engine::SceneObject::Create("TalentV3ZoneFx", owner);
    if (!owner) anchor->SetPosition(zone.center);
    AssetsModule::EffectManager::Instance().ShowLoopEffect(zone.effectPath, anchor, 0,
                                                           {zone.effectScale, zone.effectScale, zone.effectScale});
    zone.effectAnchor = anchor;
  }
  zones_.push_back(std::make_shared<TalentV3Zone>(std::move(zone)));
}

void TalentV3ZoneService::Tick(float deltaTime) {
  if (zones_.empty() || deltaTime <= 0) return;
  // By index, since a callback may add zones or empty the list, which would invalidate iterators.
  for (std::size_t i = 0; i < zones_.size(); ++i) {
    const auto zone = zones_[i];
    zone->elapsed += deltaTime;
    zone->tickElapsed += deltaTime;
    // A long frame is caught up: 2.5 seconds at an interval of 1 give two calls and leave 0.5 for
    // later. A zone stopped by its own callback gets no more.
    while (zone->tickElapsed >= zone->tickIntervalSec && !zone->isStopped) {
      zone->tickElapsed -= zone->tickIntervalSec;
      Call(zone->onTick, *zone);
    }
  }
  // Only after the calls, so a tick due at the very end still happens.
  std::erase_if(zones_, [this](const auto& zone) {
    if (zone->elapsed < zone->duration) return false;
    Stop(*zone);
    return true;
  });
}

void TalentV3ZoneService::Stop(TalentV3Zone& zone) {
  zone.isStopped = true;
  Call(zone.onDispose, zone);
  if (zone.effectAnchor) engine::Destroy(zone.effectAnchor.Get());
}

void TalentV3ZoneService::StopAll() {
  // The list is emptied first, so a callback that calls this again finds nothing to stop twice.
  for (const auto& zone : std::exchange(zones_, {})) Stop(*zone);
}

void TalentV3ZoneDebuffRegistry::Apply(RoleBehaviour& target, int zoneId, float moveSlowPercent,
                                       float attackSlowPercent) {
  if (target.isDead) return;
  const auto known =
      std::ranges::find_if(*slows, [&](const Slow& slow) { return slow.target == &target && slow.zoneId == zoneId; });
  Slow& slow = known == slows->end() ? slows->emplace_back(Slow{&target, zoneId, 0, 0}) : *known;
  slow.move = engine::Clamp01(moveSlowPercent);
  // Movement may be slowed to a standstill, attacks only up to the cap.
  slow.attack = std::clamp(attackSlowPercent, 0.f, kMostAttackSlow);
  Recalculate(target);
}

void TalentV3ZoneDebuffRegistry::Remove(int zoneId) {
  std::vector<engine::Life<RoleBehaviour>> freed;
  // Also drops entries whose unit is gone, whatever their zone. Units are recalculated after the
  // erasing, so that the removed slow no longer counts.
  std::erase_if(*slows, [&](const Slow& slow) {
    if (slow.target && slow.zoneId == zoneId) freed.push_back(slow.target);
    return !slow.target || slow.zoneId == zoneId;
  });
  for (const auto& unit : freed) Recalculate(*unit);
}

}  // namespace GameModule
