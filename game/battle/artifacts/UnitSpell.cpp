/*
 * Keeps a list of held units and runs one change when a unit enters it and another when it leaves.
 * Units come in through Cast, directly or from the creation event once CastOnNewcomers was called,
 * and go out through Lift, which the death event calls too. HoldOnly does both to match a given
 * list. Since every way in checks for the dead and for those already held, each cast is met by at
 * most one lift.
 */
#include "game/battle/artifacts/UnitSpell.h"

#include <algorithm>

#include "game/battle/units/RoleBehaviour.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;

UnitSpell::UnitSpell(Change cast, Change lift) : cast_(std::move(cast)), lift_(std::move(lift)) {
  EventManager::Instance().StartListening(Events::HasRoleDead, this, &UnitSpell::HasRoleDead);
}

bool UnitSpell::Holds(const RoleBehaviour& unit) const {
  return std::ranges::any_of(units_, [&](const auto& held) { return held.Get() == &unit; });
}

void UnitSpell::Cast(RoleBehaviour& unit) {
  if (unit.isDead || Holds(unit)) return;
  units_.emplace_back(&unit);
  if (cast_) cast_(unit);
}

void UnitSpell::CastOnNewcomers(bool ofEnemy) {
  EventManager::Instance().StartListening(ofEnemy ? Events::HasEnemyRoleCreat : Events::HasPlayerRoleCreat, this,
                                          &UnitSpell::HasRoleCreat);
}

void UnitSpell::HasRoleCreat(RoleBehaviour* unit) {
  if (unit) Cast(*unit);
}

void UnitSpell::HasRoleDead(engine::SceneObject* object) {
  if (const auto* unit = object ? object->Get<RoleBehaviour>() : nullptr) Lift(*unit);
}

void UnitSpell::Lift(const RoleBehaviour& unit) {
  const auto held = std::ranges::find_if(units_, [&](const auto& each) { return each.Get() == &unit; });
  if (held == units_.end()) return;
  // Taken before the erase, which makes the iterator invalid. The unit leaves the list before
  // lift_ runs, so a callback that comes back here finds it gone.
  RoleBehaviour& lifted = **held;
  units_.erase(held);
  if (lift_) lift_(lifted);
}

void UnitSpell::LiftAll() {
  // Emptied first, so a second call, such as the one from the destructor, does nothing.
  const auto units = std::exchange(units_, {});
  // Who lies there will rise again: the fallen have been let go.
  for (const auto& unit : units) {
    if (unit && lift_) lift_(*unit);
  }
}

void UnitSpell::HoldOnly(const std::vector<RoleBehaviour*>& units) {
  // Units returns a copy, so Lift may take entries out of the list during the loop.
  for (const RoleBehaviour* held : Units()) {
    if (std::ranges::find(units, held) == units.end()) Lift(*held);
  }
  Cast(units);
}

std::vector<RoleBehaviour*> UnitSpell::Units() const {
  std::vector<RoleBehaviour*> living;
  for (const auto& unit : units_) {
    if (unit && !unit->isDead) living.push_back(unit.Get());
  }
  return living;
}

}  // namespace GameModule
