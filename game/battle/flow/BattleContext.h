#pragma once

#include <memory>

#include "engine/base/EnumNames.h"

namespace DataModule {
struct EnemyBattleDataCofig;
}

namespace GameModule {

// Against an opponent of the arena, against one of the main city, or in the weekly clash.
NAMED_ENUM(GameType, PVP, PVE, SeasonPVP);

// Of either side.
constexpr int kMostBattleCoins = 10'000'000;

// What a battle is asked for with. "StartGame" brings it, "GameWin" the kind of battle alone.
struct BattleContext {
  GameModule::GameType GameType = GameModule::GameType::PVP;
  // None in the arena, where the opponent is drawn.
  std::shared_ptr<DataModule::EnemyBattleDataCofig> enemyDataCofig;
};

}  // namespace GameModule
