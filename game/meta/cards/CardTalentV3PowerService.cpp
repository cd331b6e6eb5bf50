#include "game/meta/cards/CardTalentV3PowerService.h"

#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/TalentSystemRouter.h"

namespace GameModule {

using Counts = TalentV3ColourCounts;

std::optional<Counts> CardTalentV3PowerService::TryGetPlayerTalentCounts(
    const DataModule::UserHeroCardData& cardData) const {
  const auto& cards = DataModule::DataManager::newUserData->playerCardData->userHeroCardDataDic;
  if (!TalentSystemRouter::Decided().IsBattleOverhaulV1() || cards.Get(cardData.id).get() != &cardData)
    return std::nullopt;
  const auto context = CardTalentV3Manager::Instance().ProgressService()->TryGetCardContext(cardData.id);
  if (!context) return std::nullopt;
  return context->unlockedCounts;
}

std::optional<Counts> CardTalentV3PowerService::TryGetEnemyTalentCounts(
    std::string_view cardId,
    const engine::OrderedMap<std::string, DataModule::TalentV3EnemyCardProfileData>& enemyTalentProfiles) const {
  const auto* profile = enemyTalentProfiles.Find(cardId);
  if (!profile || !TalentSystemRouter::Decided().IsBattleOverhaulV1()) return std::nullopt;
  CardTalentV3ConfigService& config = CardTalentV3Manager::Config();
  Counts counts;
  for (const std::string& id : profile->unlockedEntryIds) {
    if (const auto* entry = config.TryGetUnlockEntry(id)) counts.Add(*entry->talentInfo);
  }
  // Older saves know the talents alone.
  if (profile->unlockedEntryIds.empty()) {
    for (const std::string& id : profile->unlockedTalentIdsCache) {
      if (const auto* talent = config.TryGetTalentConfig(id)) counts.Add(*talent);
    }
  }
  return counts;
}

}  // namespace GameModule
