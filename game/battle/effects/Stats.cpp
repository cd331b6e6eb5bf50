/*
 * Turns the keys of talents into stats and adds to whole figures without overflow.
 */
#include "game/battle/effects/Stats.h"

#include <algorithm>
#include <cstdint>
#include <string>

#include "engine/base/Text.h"

namespace GameModule {

Stat StatOf(std::string_view key) {
  constexpr std::pair<std::string_view, Stat> kKeys[] = {
      {"attack", Stat::Attack},
      {"maxhp", Stat::MaxHp},
      {"hp", Stat::MaxHp},
      {"health", Stat::MaxHp},
      {"speed", Stat::MoveSpeed},
      {"movespeed", Stat::MoveSpeed},
      {"attackrange", Stat::AttackRange},
      {"atkrange", Stat::AttackRange},
      {"range", Stat::AttackRange},
      {"attackspeed", Stat::AttackSpeed},
      {"crit", Stat::CritRate},
      {"critrate", Stat::CritRate},
      {"damagereduce", Stat::DamageReduce},
      {"damagereduction", Stat::DamageReduce},
      {"explosionradius", Stat::ExplosionRadius},
  };
  // The names in the table are lower case, so the key is trimmed and lowered before it is
  // compared: " MaxHp " becomes "maxhp" and gives Stat::MaxHp.
  const std::string wanted = engine::Lower(engine::Trim(key));
  for (const auto& [name, stat] : kKeys) {
    if (name == wanted) return stat;
  }
  return Stat::None;
}

int Grown(int figure, int more) {
  constexpr std::int64_t kMost = 1'000'000'000;
  // Summed in 64 bits, then held within a billion either way: 900,000,000 and 200,000,000 give
  // 1,000,000,000. Two of those make 2,000,000,000, which a 32-bit int still holds.
  return static_cast<int>(std::clamp(std::int64_t{figure} + more, -kMost, kMost));
}

}  // namespace GameModule
