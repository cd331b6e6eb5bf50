#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/UserWeeklyActivityData.h"

namespace GameModule {

// All that a battle of the arena depends on, and what the player ordered in it: the same record fights the same battle.
// As JSON it is a small file, which can be kept among the tests.
struct BattleRecord {
  struct Order {
    RECORD(Order);
    STORED(frame, std::int64_t) = 0;
    STORED(what, std::string);
    STORED(x, float) = 0;
    STORED(z, float) = 0;
  };

  RECORD(BattleRecord);
  // What the dice roll from the beginning on.
  STORED(dice, std::vector<std::uint64_t>);
  // From 1 on.
  STORED(arena, int) = 1;
  // The player has fought here before: then any map may come.
  STORED(knowsArena, bool) = true;
  // The player's cards, their levels and talents, and the artifact; for the main tower see below.
  STORED(player, DataModule::EnemyBattleDataCofig);
  STORED(enemy, DataModule::EnemyBattleDataCofig);
  STORED(artifactLevel, int) = 1;
  STORED(artifactStars, int) = 0;
  STORED(artifactTraits, std::vector<std::string>);
  // What the player's main tower deals, has and pays.
  STORED(tower, std::vector<int>);
  // By which luck and opponents are measured.
  STORED(labels, std::shared_ptr<DataModule::UserLableData>);
  // The hero of the week, who is stronger and comes more often: unLockActivity and cycleCardType.
  STORED(week, std::shared_ptr<DataModule::UserWeeklyActivityData>);
  // Frames of the battle before the match intro had closed.
  STORED(introFrames, std::int64_t) = 0;
  STORED(orders, std::vector<Order>);

  // Of the battle that begins, as the player's records and the opponent are now.
  static BattleRecord Take();
  // Gives the player what his side brings, and begins the battle; steps the game until the match intro has closed.
  // False if it never does.
  bool Fight(double step) const;

  // Where the running battle is written, anew with each order, until the next one; nowhere if empty.
  static inline std::string file;
};

}  // namespace GameModule
