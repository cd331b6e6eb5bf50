#pragma once

#include <string_view>

#include "engine/base/EnumNames.h"

namespace GameModule {

// What talents raise and lower on units and buildings, by the keys of their rows.
NAMED_ENUM(Stat, None, Attack, MaxHp, MoveSpeed, AttackRange, AttackSpeed, DamageReduce, CritRate, ExplosionRadius);

// Blanks around the key and its case don't count; None for an unknown one.
Stat StatOf(std::string_view key);

// A whole figure with more of it. However often it grows, two such figures can still be added.
int Grown(int figure, int more);

}  // namespace GameModule
