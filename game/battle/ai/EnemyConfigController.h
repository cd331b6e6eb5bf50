#pragma once

#include <string>
#include <vector>

#include "game/battle/flow/BattleContext.h"
#include "game/data/records/EnemyBattleDataCofig.h"

namespace GameModule {

// Makes opponents: how strong they are, with what they come, and how they are called.
struct EnemyConfigController {
  // Of a difficulty level; in the arena of a level of trophies, if opponents are chosen by them. Custom cards are in
  // its deck. It always has a name, to which the caller may give another.
  static DataModule::EnemyBattleDataCofig GetEnemyBattleDataCofig(int difficultLevel, GameType gameType,
                                                                  const std::vector<std::string>& customCardId = {});
  // For a battle in the arena, or a guided one.
  static DataModule::EnemyBattleDataCofig DrawOpponent();
  // Seconds between two tiles that it opens.
  static float OpenHexTimeOffset(const DataModule::EnemyBattleDataCofig& enemy, GameType gameType);
  // The nearest one.
  static int RoundToNearestMultipleOfFive(int number);
};

}  // namespace GameModule
