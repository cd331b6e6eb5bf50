#include "game/battle/ai/AIBehaviourManager.h"

#include <algorithm>

#include "game/battle/flow/BattleContext.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"

namespace GameModule {

void AIBehaviourManager::StartGame() {
  // What a new player meets in the first battle.
  const std::vector<std::string> cards = {"1001", "1002", "1003", "1004", "1005", "1011", "1013", "1014"};
  deck_ = BattleDeck(cards);
  cardLevelDic_.clear();
  for (const std::string& card : cards) cardLevelDic_[card] = 1;
  openHexCount = hasCoin = 0;
  enemyNowGameOpenGoldCardEd = false;
}

void AIBehaviourManager::ChangeCoin(int coinNum) {
  if (coinNum < 0)
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::EnemyGameCostCoin, -coinNum);
  hasCoin = std::clamp(hasCoin + coinNum, 0, kMostBattleCoins);
}

int AIBehaviourManager::CardLevel(const std::string& cardId) const {
  const auto found = cardLevelDic_.find(cardId);
  return found == cardLevelDic_.end() ? 0 : found->second;
}

}  // namespace GameModule
