#include "game/battle/flow/BattleGameManager.h"

#include <algorithm>

#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerGuideData.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;

namespace {

constexpr int kFirstCoins = 50, kFirstCoinsOfAll = 150;

}  // namespace

engine::Task<> BattleGameManager::Init() {
  EventManager::Instance().StartListening(Events::PlayerBeginOpenHex, this, &BattleGameManager::CountOpenHex);
  co_return;
}

void BattleGameManager::StartGame(const BattleContext& battleContext) {
  GameType = battleContext.GameType;
  const bool first = DataModule::DataManager::newUserData->playerGuideData->isFirstThroghGame;
  hasCoin = first ? kFirstCoinsOfAll : kFirstCoins;
}

void BattleGameManager::GameEnd(bool isVictory, bool doTxtAni) {
  if (!std::exchange(CoreGameManager::Gaming, false)) return;
  EventManager::Instance().TriggerEvent(Events::GameEnd);
}

std::string BattleGameManager::GetBattleResultPanelPath() {
  return StrConstants::PathInArt(StrConstants::PanelPaths::BattleResultPanel,
                                 StrConstants::PanelPaths::NewBattleResultPanel);
}

void BattleGameManager::EndGame() {
  hasCoin = gameUseCoinNums = openHexCount = 0;
  playerNowGameOpenGoldCardEd = false;
  cardOpenCount.clear();
  roleAllDamageDic.clear();
  towerAllDamageDic.clear();
}

void BattleGameManager::ChangeCoin(int coinNum) {
  EventManager& events = EventManager::Instance();
  if (coinNum < 0) events.TriggerEvent(Events::PlayerGameCostCoin, -coinNum);
  hasCoin = std::clamp(hasCoin + coinNum, 0, kMostBattleCoins);
  events.TriggerEvent(Events::CoinChangeUpdateGamePanel);
  events.TriggerEvent(Events::PlayerCoinChange, hasCoin);
}

void BattleGameManager::Add(std::map<std::string, int, std::less<>>& counts, std::string_view id, int number) {
  const auto known = counts.find(id);
  if (known == counts.end()) {
    counts.emplace(id, number);
  } else {
    known->second += number;
  }
}

}  // namespace GameModule
