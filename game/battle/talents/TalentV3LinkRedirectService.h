#pragma once

#include "game/battle/effects/EntityBase.h"

namespace GameModule {

// Guardians take a share of the hits on friends beside them.
namespace TalentV3LinkRedirectService {

// The links of this guardian anew: to the friends within the radius, at most so many; 0 is all of them.
void Link(EntityBase& guardian, float radius, float share, int maxTargets);
void Unlink(const EntityBase& guardian);
// Returns how much of the damage a guardian has taken. What comes this way goes no further.
int RedirectIncomingDamage(EntityBase& target, const Hit& hit, int damage);

}  // namespace TalentV3LinkRedirectService
}  // namespace GameModule
