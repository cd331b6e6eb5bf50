/*
 * Connects the events of the city panel with the land and with MetaGameManager, which shows and
 * hides the panel. Init must have run before the events have any effect. CityModes::FirstCity
 * decides which of the two land controllers makes the land.
 */
#include "game/meta/maincity/UpgradeMainTowerManager.h"

#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/maincity/CityModes.h"
#include "game/meta/maincity/HomelLandCtrl.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"

namespace GameModule {

using EventModule::EventManager;
using StrConstants::Events;

engine::Task<> UpgradeMainTowerManager::Init() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::ShowUpgradeMainTowerPanel, this, &UpgradeMainTowerManager::ShowUpgradeMainTowerPanel);
  events.StartListening(Events::HideUpgradeMainTowerPanel, this, &UpgradeMainTowerManager::HideUpgradeMainTowerPanel);
  co_return;
}

void UpgradeMainTowerManager::UpgradeTalent(std::string_view id) {
  // An id without an entry sends no event at all.
  const int* worth = DataModule::DataManager::newUserData->playerMainCityData->playerTalentNew.Find(id);
  if (worth) EventManager::Instance().TriggerEvent(Events::UpgradeTalent, *worth);
}

int UpgradeMainTowerManager::GetMaxTalentLevel() {
  return HomelLandCtrl::GetMaxTalentLevel();
}

engine::Task<> UpgradeMainTowerManager::ShowUpgradeMainTowerPanel(bool tapped) {
  // The bool adds 0 or 1. Shown untapped at the start, index stays 0 and no land is made; after
  // the first tap each showing awaits Generate, tapped or not, before the panel appears.
  index += tapped;
  if (index > 0 && CityModes::FirstCity) co_await HomelLandCtrl::Instance().Generate();
  if (index > 0 && !CityModes::FirstCity) co_await HomelLandCtrlNew::Instance().Generate();
  MetaGameManager::Instance().ShowCurrentMetaChildPanel(Events::ShowUpgradeMainTowerPanel, {});
}

void UpgradeMainTowerManager::HideUpgradeMainTowerPanel() {
  MetaGameManager::Instance().HideCurrentMetaChildPanel(Events::HideUpgradeMainTowerPanel);
}

}  // namespace GameModule
