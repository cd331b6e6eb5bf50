/*
 * Moves battle coins into the purse of the owner's side, which AIBehaviourManager keeps for
 * enemies and BattleGameManager for the player. StealCurrency first takes from the opposing purse
 * and then pays the same amount through GrantCurrency. Coins are shown at their source only when
 * the player's side gains.
 */
#include "game/battle/talents/TalentV3CurrencyService.h"

#include <algorithm>

#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/ui/framework/PanelArgs.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;

void TalentV3CurrencyService::GrantCurrency(EntityBase& owner, int amount, EntityBase* source) {
  if (amount < 1) return;
  if (owner.isEnemy) return AIBehaviourManager::Instance().ChangeCoin(amount);
  if (!source) source = &owner;
  source->ShowCoins(amount);
  BattleGameManager::Instance().ChangeCoin(amount);
  EventManager::Instance().TriggerEvent(Events::SpawnBattleCoins, UIFramework::PanelArgs{source, amount});
}

void TalentV3CurrencyService::StealCurrency(EntityBase& owner, int amount) {
  int& coins = owner.isEnemy ? BattleGameManager::Instance().hasCoin : AIBehaviourManager::Instance().hasCoin;
  // If 30 are wanted and 12 are there, 12 move. An empty purse ends it before any event.
  const int stolen = std::min(amount, coins);
  if (stolen < 1) return;
  // Nobody has spent them.
  coins -= stolen;
  // The player's purse was changed directly and not through ChangeCoin, so its listeners are told
  // here.
  if (owner.isEnemy) {
    EventManager::Instance().TriggerEvent(Events::CoinChangeUpdateGamePanel);
    EventManager::Instance().TriggerEvent(Events::PlayerCoinChange, coins);
  }
  GrantCurrency(owner, stolen);
}

}  // namespace GameModule
