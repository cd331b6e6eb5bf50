#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/records/CardTalents.h"
#include "game/meta/cards/BattleDeck.h"

namespace GameModule {

// The opponent of a battle. It only holds its side: it has a deck, and opens nothing.
class AIBehaviourManager : public ToolModule::ManagerBase<AIBehaviourManager> {
 public:
  engine::Task<> Init() override { co_return; }
  void StartGame();

  const BattleDeck& Deck() const { return deck_; }
  // 0 for a card that it doesn't have.
  int CardLevel(const std::string& cardId) const;
  // The opponent's battle coins; below 0 spends them.
  int hasCoin = 0;
  void ChangeCoin(int coinNum);
  int GetMainTowerTalentInfo() const { return 1; }

  // What the opponent did in this battle.
  int openHexCount = 0;
  bool enemyNowGameOpenGoldCardEd = false;

  // Talents of its cards, in the older system and in the newer one.
  engine::OrderedMap<std::string, std::vector<int>> cardAllHaveTalent;
  engine::OrderedMap<std::string, DataModule::TalentV3EnemyCardProfileData> cardTalentProfileV3;

 private:
  BattleDeck deck_;
  std::map<std::string, int, std::less<>> cardLevelDic_;
};

}  // namespace GameModule
