/*
 * Gathers the learnt talents of a card as counts and a list of ids, in the same form for both
 * sides of a battle. The player's numbers come from the progress service's context, an opponent's
 * from its stored profile, whose ids are looked up in the tables again. Outside the newer system
 * both answers are none.
 */
#include "game/meta/cards/CardTalentV3PowerService.h"

#include <algorithm>

#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/cards/TalentSystemRouter.h"

namespace GameModule {

using Counts = CardTalentV3Counts;

std::optional<Counts> CardTalentV3PowerService::TryGetPlayerTalentCounts(
    const DataModule::UserHeroCardData& cardData) const {
  const auto& cards = DataModule::DataManager::newUserData->playerCardData->userHeroCardDataDic;
  // Compares addresses, not ids: a copy with the same id is not the player's record and gets none.
  if (!TalentSystemRouter::Decided().IsBattleOverhaulV1() || cards.Get(cardData.id).get() != &cardData)
    return std::nullopt;
  const auto context = CardTalentV3Manager::Instance().ProgressService()->TryGetCardContext(cardData.id);
  if (!context) return std::nullopt;
  Counts counts{context->unlockedCounts, {}};
  for (const auto* talent : context->unlockedTalents) counts.talentIds.push_back(talent->talentId);
  return counts;
}

std::optional<Counts> CardTalentV3PowerService::TryGetEnemyTalentCounts(
    std::string_view cardId,
    const engine::OrderedMap<std::string, DataModule::TalentV3EnemyCardProfileData>& enemyTalentProfiles) const {
  const auto* profile = enemyTalentProfiles.Find(cardId);
  if (!profile || !TalentSystemRouter::Decided().IsBattleOverhaulV1()) return std::nullopt;
  CardTalentV3ConfigService& config = CardTalentV3Manager::Config();
  Counts counts{{}, profile->unlockedTalentIdsCache};
  // Has to be settled before the loop, which fills the list itself. Asked inside, it would turn
  // true after the first id and the rest would be missing.
  const bool isListed = !counts.talentIds.empty();
  for (const std::string& id : profile->unlockedEntryIds) {
    const auto* entry = config.TryGetUnlockEntry(id);
    if (!entry) continue;
    // Counts by entry: a talent taught by two entries counts twice, though it is listed once. An
    // id that the tables no longer have counts for nothing.
    counts.Add(*entry->talentInfo);
    if (!isListed && std::ranges::find(counts.talentIds, entry->talentId) == counts.talentIds.end())
      counts.talentIds.push_back(entry->talentId);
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
