/*
 * Hurts the unit behind a hit in return, by a fixed amount or a share of the damage, and may stun
 * it. Ratio, amount and stun belong to one object. The record of who was already stunned is shared
 * by all of them and lasts from the first opened window to the last closed one.
 */
#include "game/battle/effects/DamageReflection.h"

#include <algorithm>
#include <set>

#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {
namespace {

struct StunWindow {
  int open = 0;
  std::set<int> stunned;
};
PerBattle<StunWindow> window;

RoleBehaviour* LivingUnit(EntityBase* entity) {
  RoleBehaviour* unit = entity && entity->Alive() ? entity->AsRole() : nullptr;
  return unit && !unit->isDead ? unit : nullptr;
}

}  // namespace

void DamageReflection::AddTempDamageReflect(float ratio) {
  ratio_ = std::max(ratio, 0.f);
  if (ratio < 0) AddTempDamageReflectFixed(-1, 0);
}

void DamageReflection::AddTempDamageReflectFixed(int fixedDamage, float stunDuration) {
  fixedDamage_ = std::max(fixedDamage, 0);
  stunDuration_ = fixedDamage < 0 ? 0 : std::max(stunDuration, 0.f);
}

void DamageReflection::Apply(const Hit& hit) const {
  if (ratio_ <= 0 && fixedDamage_ < 1) return;
  RoleBehaviour* unit = LivingUnit(dynamic_cast<EntityBase*>(hit.linkAttackObj));
  if (!unit) unit = LivingUnit(hit.attacker);
  // The share is cut to a whole number: 0.5 of 5 gives 2, and 0.5 of 1 gives 0, which returns
  // nothing.
  const int damage = fixedDamage_ >= 1 ? fixedDamage_ : static_cast<int>(ratio_ * static_cast<float>(hit.damage));
  if (!unit || damage < 1) return;
  // This blow names no attacker, so reflecting it in turn finds nobody to hurt.
  unit->Wound({.damage = damage});
  if (stunDuration_ > 0 && !unit->isDead && window->stunned.insert(unit->_instanceID).second)
    unit->Dizzy(stunDuration_);
}

void DamageReflection::OpenStunWindow() {
  if (window->open++ == 0) window->stunned.clear();
}

void DamageReflection::CloseStunWindow() {
  window->open = std::max(window->open - 1, 0);
  if (window->open == 0) window->stunned.clear();
}

}  // namespace GameModule
