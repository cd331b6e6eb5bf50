#pragma once

#include <functional>
#include <memory>
#include <optional>

#include "engine/base/EnumNames.h"
#include "game/battle/flow/BattleSettlement.h"
#include "game/meta/progression/RewardConfig.h"

namespace DataModule {
struct EnemyBattleDataCofig;
}

namespace GameModule {

// Against an opponent of the arena, against one of the main city, or in the weekly clash.
NAMED_ENUM(GameType, PVP, PVE, SeasonPVP);

// Of either side.
constexpr int kMostBattleCoins = 10'000'000;

// What a battle is asked for with, and what is known of it afterwards. "StartGame" brings it, "GameWin" the kind of
// battle alone.
struct BattleContext {
  GameModule::GameType GameType = GameModule::GameType::PVP;
  // The match intro looks for an opponent first.
  bool showFoundEnemyPageOne = true;
  // None in the arena, where the opponent is drawn; after the battle the opponent as it was played.
  std::shared_ptr<DataModule::EnemyBattleDataCofig> enemyDataCofig;
  // What a battle brings that ended so. Asked once.
  std::function<std::optional<RewardConfig>(bool isVictory)> rewardConfigCallBack;
  // Once the player has left the battle, and once the rewards are granted.
  std::function<void(bool isVictory)> gameEndCallBack, gameEndApplyRewardCallBack;
  // In place of all that when it can't begin: what was paid for it is given back.
  std::function<void()> didNotBeginCallBack;
  // Shows something new to a player who knows the game.
  bool isOldPlayerFeatureGuideBattle = false;

  void SetReward(bool isWin);
  // Null, with an error in the log, before SetReward.
  RewardConfig* GetRewardConfig();

  std::optional<RewardConfig> rewardConfig;
  bool isHadCalc = false;
};

// What decides a battle: the last building of a side; when time is up the land, or the units where that is even; or
// that the player gives up. Nothing of that where he stayed away for too long.
NAMED_ENUM(BattleEnd, None, Buildings, Land, Units, Surrender);
struct BattleDecision {
  BattleEnd by = BattleEnd::None;
  // How much land or how many units each side had.
  int own = 0, opponents = 0;
};

// A battle that is decided. "Battle_RewardCalculated_PreDisplay" and "OnGameOver" bring it.
struct BattleResult {
  GameModule::BattleContext BattleContext;
  bool isVictory = false;
  BattleSettlement settlement;
  BattleDecision decision;
};

}  // namespace GameModule
