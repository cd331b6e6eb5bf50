/*
 * Rebuilds the whole battle deck from the ids in the card record, at start and on each event or
 * record refill that Init listens to.
 */
#include "game/meta/cards/EquipCardInfoManager.h"

#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;

engine::Task<> EquipCardInfoManager::Init() {
  // Comes before the listeners, so the deck is filled after Init even if no event follows.
  CardEquip();
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::CardEquip, this, &EquipCardInfoManager::CardEquip);
  events.StartListening(Events::ChangeCardDeckCofig, this, &EquipCardInfoManager::CardEquip);
  DataModule::DataManager::Instance().onRecordRefilled.Add(this, &EquipCardInfoManager::CardEquip);
  co_return;
}

void EquipCardInfoManager::CardEquip() {
  std::vector<std::string> ids;
  for (const int id : DataModule::DataManager::newUserData->playerCardData->GetBattleCardIDList()) {
    ids.push_back(std::to_string(id));
  }
  deck_ = BattleDeck(ids);
  // Sent after the assignment, so a listener that reads Deck() gets the new one.
  EventManager::Instance().TriggerEvent(Events::RefreshHeroCardPanelFetterUI);
}

}  // namespace GameModule
