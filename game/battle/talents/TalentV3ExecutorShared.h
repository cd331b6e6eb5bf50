#pragma once

#include "game/battle/effects/Targets.h"
#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

// What many talents do alike.
namespace TalentV3ExecutorShared {

using Clip = RoleBehaviour::Clip;

bool RollChance(float probability);
// Rounded, and never below 0.
int Scale(int damage, float factor);
// A share of its attack.
int ResolveValue(const EntityBase& owner, float share);
float GetHpRatio(const EntityBase& entity);

// Units see the opposing units; towers also the buildings, and the nearest first. Nobody sees who hides.
Targets FindEnemiesInRange(EntityBase& owner, float radius);
// Friends but for itself, hidden ones too; towers as above.
Targets FindAlliesInRange(EntityBase& owner, float radius);
// None where its target has fallen.
EntityBase* LivingTarget(const EntityBase& owner);
// Its target, or else the nearest enemy wherever it is.
EntityBase* TargetOrNearest(const EntityBase& owner);

void DealDirectDamage(EntityBase& owner, EntityBase& target, int damage);
// A share of its health, if any is missing.
void HealPercent(EntityBase& entity, float percent);
// To units, buildings and walls.
void DealAreaDamage(EntityBase& owner, engine::Vec3 center, float radius, int damage);

// A skeleton of the owner's side, which stands up where the owner is: one, however many are asked for, by its unit's id
// or its card's. False, with a warning once, for others and from towers.
bool SpawnSummon(EntityBase& owner, std::string_view unitId, int count = 1);
// Ground round the owner on which this effect is seen for so many seconds. False, with a warning once, without one.
bool SpawnZoneEffect(EntityBase& owner, std::string_view zoneEffectId, float radius, float seconds);

// The first of the two movements that the unit knows, then back to rest. Returns its length; 0 if it knows neither.
float PlayAction(RoleBehaviour& unit, Clip preferred, Clip fallback = Clip::Attack);
// The same, and the unit stands still meanwhile.
void PlayActionAndStand(RoleBehaviour& unit, Clip preferred, Clip fallback = Clip::Attack);
// To its first hit; `otherwise` for units whose swing has none.
float SecondsToHit(const RoleBehaviour& unit, float otherwise);

}  // namespace TalentV3ExecutorShared
}  // namespace GameModule
