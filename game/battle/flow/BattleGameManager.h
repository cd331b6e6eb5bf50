#pragma once

#include <map>
#include <string>
#include <string_view>

#include "game/battle/flow/BattleContext.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// A running battle as the player's side plays it: coins, records, and its end.
class BattleGameManager : public ToolModule::ManagerBase<BattleGameManager> {
 public:
  engine::Task<> Init() override;
  void StartGame(const BattleContext& battleContext);
  // Begins the end of the battle; the text that announces it may be left out.
  void GameEnd(bool isVictory, bool doTxtAni);
  static std::string GetBattleResultPanelPath();
  // After the player has left the battle.
  void EndGame();

  GameModule::GameType GameType = GameModule::GameType::PVP;
  // Units, buildings and missiles stand still; time does not.
  static inline bool IsGamePaused = false;

  // --- Battle coins
  int hasCoin = 0;
  // Adds them; below 0 spends them.
  void ChangeCoin(int coinNum);
  // What taps on tiles have cost.
  void RecordCoinCount(int num) { gameUseCoinNums += num; }
  int gameUseCoinNums = 0;

  // --- Records of the battle
  // Cheap tiles that the player opened.
  int openHexCount = 0;
  bool playerNowGameOpenGoldCardEd = false;
  // How often a tile held a card, by its id.
  std::map<std::string, int, std::less<>> cardOpenCount;
  void RecordCardCount(std::string_view id) { Add(cardOpenCount, id, 1); }
  // What was done to the other side, by units and by buildings.
  std::map<std::string, int, std::less<>> roleAllDamageDic, towerAllDamageDic;
  void RecordDamage(std::string_view id, int damage, bool isBuild) {
    Add(isBuild ? towerAllDamageDic : roleAllDamageDic, id, damage);
  }

 private:
  void CountOpenHex() { ++openHexCount; }
  static void Add(std::map<std::string, int, std::less<>>& counts, std::string_view id, int number);
};

}  // namespace GameModule
