#pragma once

#include "engine/base/BigInt.h"

namespace DataModule {
struct GlobalBoxInfo;
}

namespace GameModule {

// What a battle changed for the player. BattleGameManager settles and saves all of it in the moment in which the battle
// is decided. Whatever shows it later (the result, the lobby, popups, the road, the pass) reads it here, counts nothing
// itself and changes nothing.
struct BattleSettlement {
  struct Standing {
    engine::BigInt trophies, experience;
    // The player's, by his experience.
    int level = 0;
    // Those of the arena that was played.
    int arenaTrophies = 0;

    static Standing Now();
  };
  Standing before, after;
  // Null where battles bring none. Without room for it, it is what the player would have got.
  const DataModule::GlobalBoxInfo* chest = nullptr;
  bool gotChest = false;

  bool IsLevelUp() const { return after.level > before.level; }
};

}  // namespace GameModule
