/*
 * Works out which of the player's cards can learn a next talent, asking the V3 manager's progress
 * service anew on each call; nothing is cached here.
 */
#include "game/meta/cards/CardTalentV3RedDotService.h"

#include <algorithm>

#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"

namespace GameModule {

bool CardTalentV3RedDotService::HasCardRedDot(std::string_view cardId) const {
  return bool(CardTalentV3Manager::Instance().ProgressService()->CanUnlockNext(cardId));
}

bool CardTalentV3RedDotService::HasAnyCardRedDot() const {
  // Locked cards are passed over before the progress service is asked, and the search ends at the
  // first hit, unlike GetAllUpgradeableCardIds, which goes through the whole list.
  return std::ranges::any_of(DataModule::DataManager::newUserData->playerCardData->userHeroCardDataList,
                             [this](const auto& card) { return card->IsUnlock() && HasCardRedDot(card->id); });
}

std::vector<std::string> CardTalentV3RedDotService::GetAllUpgradeableCardIds() const {
  std::vector<std::string> ids;
  for (const auto& card : DataModule::DataManager::newUserData->playerCardData->userHeroCardDataList) {
    if (card->IsUnlock() && HasCardRedDot(card->id)) ids.push_back(card->id);
  }
  return ids;
}

}  // namespace GameModule
