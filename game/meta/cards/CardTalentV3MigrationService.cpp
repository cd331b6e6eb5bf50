/*
 * Moves a player from the older talent system to the newer one, a single time. For the cards in
 * the newer tables it creates empty progress records, adds up what their older talents cost and
 * pays the sum back in ability stones. What was done is written into the migration state, which is
 * saved with the card data and stops later runs.
 */
#include "game/meta/cards/CardTalentV3MigrationService.h"

#include <algorithm>

#include "engine/base/Format.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalUpgradeTalentPriceInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/cards/CardTalentV3Manager.h"
#include "game/meta/cards/CardTalentV3ProgressService.h"
#include "game/meta/progression/UserResourcesManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerCardData;
using engine::Format;
using StrConstants::ResourcesId;
using OldTalents = DataModule::SharedList<DataModule::Talent2Data>;

namespace {

constexpr int kHeroSkillSlot = 3;

// Prices add up over the levels reached. With prices 10, 20 and 30, a talent of level 3 gives back
// 60, or 50 if it is the skill of a hero. Empty slots, indices below 1 and talents without a price
// row give nothing.
int CalculateLegacyRefundForCard(const std::string& cardId, const OldTalents& talents) {
  const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(cardId);
  const bool isHero = card && card->rareLevel == "SSSR";
  int refund = 0;
  for (const auto& talent : talents) {
    const auto* price = talent && talent->talentIndex > 0
                            ? DataManager::GlobalInfo->upgradeTalentPriceDic.Find(talent->talentIndex)
                            : nullptr;
    if (!price) continue;
    // Heroes had the first level of their skill for nothing.
    if (talent->level >= 1 && !(isHero && talent->talentIndex == kHeroSkillSlot)) refund += price->levelOnePrice;
    if (talent->level >= 2) refund += price->levelTwoPrice;
    if (talent->level >= 3) refund += price->levelTherePrice;
  }
  return refund;
}

std::string Fingerprint(const std::string& cardId, const OldTalents& talents, int refund) {
  std::vector<std::string> parts;
  for (const auto& talent : talents) {
    if (talent)
      parts.push_back(Format("{0}|{1}|{2}|{3}", talent->baseId, talent->id, talent->level, talent->talentIndex));
  }
  // Sorted so that the same talents give the same text, in whatever order the record holds them.
  std::ranges::sort(parts);
  return Format("{0}:{1}:{2};", cardId, refund, engine::Join(parts, ","));
}

}  // namespace

void CardTalentV3MigrationService::EnsurePlayerMigration() {
  PlayerCardData& cards = *DataManager::newUserData->playerCardData;
  DataModule::TalentV3MigrationData& migration = cards.TalentV3MigrationState;
  // The older talents are not removed, so this flag alone keeps them from being refunded again.
  if (migration.initialized) return;
  // Checked before anything is written: the flag stays unset, and a later call can do the whole
  // migration.
  if (!DataManager::GlobalInfo->baseAssetInfos.Find(ResourcesId::AbilityStone)) {
    engine::Log::Error("[CardTalentV3MigrationService] There are no ability stones to give back: put off");
    return;
  }
  int refund = 0;
  bool fromLegacy = false;
  std::string hash;
  for (const std::string& card : CardTalentV3Manager::Config().GetConfiguredCardIds()) {
    // Replaces whatever record the card had, which is acceptable only while the player has not
    // been migrated.
    cards.UserHeroCardTalent3Data.Set(card, CardTalentV3ProgressService::CreateEmptyProgressData(card));
    if (cards.UserHeroCardTalent2Data.empty()) continue;
    const OldTalents talents = cards.UserHeroCardTalent2Data.Get(card);
    const int ofCard = CalculateLegacyRefundForCard(card, talents);
    fromLegacy |= !talents.empty();
    refund += ofCard;
    hash += Fingerprint(card, talents, ofCard);
  }
  // With older data present, a configured card adds text even if it had no talents, such as
  // "id:0:;". The marker therefore stands for a player without any older data, or for tables
  // without cards.
  if (hash.empty()) hash = "NoLegacyTalent2Data";

  // Puts the other fields, the credit among them, back to their initial values. The refund is paid
  // as stones and not entered as credit.
  migration = {};
  migration.initialized = true;
  migration.initializedFromLegacyV2 = fromLegacy;
  migration.legacyProfileHash = hash;
  migration.lastMigrationVersion = "BattleOverhaulV1.Phase3.InitAndLegacyRefund.v1";
  migration.migratedAtUnixTime = TimeModule::TimeManager::Instance().GetNetworkTime().ToUnix();
  migration.refundedAbilityStone = refund;
  // With nothing refunded the popup counts as shown already, so none is due.
  migration.hadShownRefundPopup = refund < 1;
  if (refund > 0) {
    UserResourcesManager::Instance().AddResourceCount(ResourcesId::AbilityStone, refund, false,
                                                      CurrencyTransactionSceneType::talent_upgrade, false,
                                                      CurrencyType::gems);
    engine::Log::Info(
        Format("[CardTalentV3MigrationService] LegacyV2 -> BattleOverhaulV1 迁移完成：refundAbilityStone={0}，hash={1}",
               refund, hash));
  } else {
    engine::Log::Info(Format("[CardTalentV3MigrationService] BattleOverhaulV1 首次初始化完成：fromLegacy={0}，hash={1}",
                             fromLegacy, hash));
  }
  // Needed without a refund as well, since the new records and the flag must outlast the run.
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerCardData>();
}

}  // namespace GameModule
