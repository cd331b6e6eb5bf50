#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "game/battle/flow/BattleOrders.h"
#include "game/data/records/EnemyBattleDataCofig.h"

namespace GameModule {

// All that a battle of the arena depends on: the same duel and the same orders fight the same battle. As JSON it is a
// small file.
struct Duel {
  RECORD(Duel);
  STORED(seed, std::uint64_t) = 1;
  // From 1 on.
  STORED(arena, int) = 1;
  STORED(newerRules, bool) = true;
  STORED(player, DataModule::EnemyBattleDataCofig);
  STORED(enemy, DataModule::EnemyBattleDataCofig);

  // Gives the player what his side brings, and begins the battle. Steps the game until it runs; false if it never does.
  // Needs the game's managers, as BoardWorld has them.
  bool Begin(double step) const;
};

}  // namespace GameModule
