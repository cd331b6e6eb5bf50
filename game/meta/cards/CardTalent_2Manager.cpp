/*
 * Gives the player's cards their first legacy talents, raises them, answers which can be raised,
 * and hands a card's talents to battle. Init registers the stone pack's listeners before it checks
 * the talent system, so the pack is kept up under either system, while talents are handed out only
 * if this one is in force. The state lives in the shared player records behind Cards() and Shop();
 * a change is written there first and saved to the cloud afterwards.
 */
#include "game/meta/cards/CardTalent_2Manager.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalCardTalent2Info.h"
#include "game/data/tables/GlobalCardTalentInfo.h"
#include "game/data/tables/GlobalGoldTalentVariantRouteInfo.h"
#include "game/data/tables/GlobalUpgradeTalentPriceInfo.h"
#include "game/meta/cards/BattleDeck.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/cards/LegacyEnemyTalents.h"
#include "game/meta/cards/LegacyTalentIds.h"
#include "game/meta/cards/TalentSystemRouter.h"
#include "game/meta/progression/UserResourcesManager.h"

namespace GameModule {

using DataModule::DataManager;
using DataModule::PlayerCardData;
using DataModule::PlayerShopData;
using DataModule::RareLevel;
using DataModule::Talent2Data;
using EventModule::EventManager;
using StrConstants::Events;
using ToolModule::TimeLine;

namespace {

PlayerCardData& Cards() {
  return *DataManager::newUserData->playerCardData;
}
PlayerShopData& Shop() {
  return *DataManager::newUserData->playerShopData;
}
template <class T>
void Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<T>();
}

const DataModule::GlobalUpgradeTalentPriceInfo* Slot(int index) {
  return DataManager::GlobalInfo->upgradeTalentPriceDic.Find(index);
}

LegacyBattleTalentEntry BuildEntry(const std::string& talentId, std::string baseTalentId, int level) {
  const DataModule::GlobalInfo& tables = *DataManager::GlobalInfo;
  // A player's talent brings its base id and level, an opponent's comes as a bare id from which
  // both are worked out. If no base is found, the id counts as its own base, so the lookups below
  // don't run on an empty key.
  if (baseTalentId.empty()) baseTalentId = LegacyTalentIds::BaseOf(talentId);
  if (baseTalentId.empty()) baseTalentId = talentId;
  if (level < 1) level = LegacyTalentIds::LevelOf(talentId, baseTalentId);
  // The row of the talent's own level goes first; failing that, the base row still tells whether
  // this is a gold skill. Without either, the flag is false.
  const auto* talent = tables.cardTalent2InfoDic.Find(talentId);
  if (!talent) talent = tables.cardTalent2InfoDic.Find(baseTalentId);
  const auto* route = tables.globalGoldTalentVariantRouteByLegacyBaseTalentIdDic.Find(baseTalentId);
  return {talentId, baseTalentId, level, talent && talent->rareLevel == "SSSR",
          route ? route->skillVariantKey : std::string()};
}

// A card's talents as the player gets them.
DataModule::SharedList<Talent2Data> FirstTalents(const DataModule::GlobalCardTalent2Info& row, bool isHero) {
  DataModule::SharedList<Talent2Data> talents;
  const auto add = [&](const std::string& ids, int level, int firstSlot, int step) {
    for (const std::string_view id : engine::Split(ids, ';')) {
      auto talent = std::make_shared<Talent2Data>();
      talent->id = talent->baseId = id;
      talent->level = level;
      talent->talentIndex = firstSlot;
      firstSlot += step;
      talents.push_back(std::move(talent));
    }
    return firstSlot;
  };
  add(row.cardHaveTalent, 1, 0, 0);
  // The inner call runs first and returns the next free slot: with two epic talents in slots 1 and
  // 2, gold gets slot 3. isHero serves as the level, 1 for a hero and 0 otherwise. Normal talents
  // above all share slot 0.
  add(row.cardGoldTalent, isHero, add(row.cardEpicTalent, 0, 1, 1), 1);
  return talents;
}

}  // namespace

engine::Task<> CardTalent_2Manager::Init() {
  EnsureRuneStonePackUnlockForExistingCards();
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::CardUpgrade, this, &CardTalent_2Manager::CardUpgrade);
  events.StartListening(Events::BuyRuneStonePack, this, &CardTalent_2Manager::BuyRuneStonePack);
  if (!NewAbility2IsBTest()) co_return;
  GiveTalentsToNewCards();
  TimeLine("天赋2初始化卡牌天赋完成_");
  // The flag is part of the saved record and keeps the stones from being paid out again at a later
  // start.
  if (!Cards().hadHandlePlayerAbilityStone) ConvertOldPlayer();
}

bool CardTalent_2Manager::NewAbility2IsBTest() {
  return TalentSystemRouter::Decided().IsLegacyTalentV2();
}

void CardTalent_2Manager::GiveTalentsToNewCards() {
  bool any = false;
  for (const auto& card : Cards().userHeroCardDataList) {
    const auto* row = DataManager::GlobalInfo->globalCardTalent2BaseInfoDic.Find(card->id);
    // A card that already has an entry keeps it, so raised levels survive the next start. Cards
    // without a base row and the gold mine get no talents.
    if (!row || card->id == BattleDeck::GoldMineId || Cards().UserHeroCardTalent2Data.Contains(card->id)) continue;
    Cards().UserHeroCardTalent2Data.Set(card->id, FirstTalents(*row, card->GetRareLevel() == RareLevel::SSSR));
    any = true;
  }
  if (any) Save<PlayerCardData>();
}

// Once: players of an earlier version get stones for their card levels, and the opponents of their city talents.
void CardTalent_2Manager::ConvertOldPlayer() {
  for (const auto& card : Cards().userHeroCardDataList) {
    const int rarity = static_cast<int>(card->GetRareLevel());
    if (card->id == BattleDeck::GoldMineId || card->level < 2 || rarity > static_cast<int>(RareLevel::SSSR)) continue;
    // A card at level 5 whose rarity has the value 2 brings (2 + 1) * (5 - 1) = 12 stones. Level 1
    // would bring none, so such cards are skipped above.
    UserResourcesManager::Instance().AddResourceCount(
        StrConstants::ResourcesId::AbilityStone, (rarity + 1) * (card->level - 1), false,
        CurrencyTransactionSceneType::talent_upgrade, false, CurrencyType::gems);
  }
  TimeLine("天赋2处理老玩家技能石数量完成_");
  constexpr std::string_view kEnemyTile = "20001";
  for (const auto& tile : DataManager::newUserData->playerMainCityData->tileDatas) {
    if (tile->tileTypeID == kEnemyTile && tile->enemyConfig)
      LegacyEnemyTalents::Fill(*tile->enemyConfig, [] { return 0; });
  }
  TimeLine("天赋2处理老玩家周边格子完成_");
  Save<DataModule::PlayerMainCityData>();
  Cards().hadHandlePlayerAbilityStone = true;
  Save<PlayerCardData>();
}

std::vector<LegacyBattleTalentEntry> CardTalent_2Manager::GetBattleCardTalentEntries(
    std::string_view cardId, const DataModule::EnemyBattleDataCofig* enemy) {
  std::vector<LegacyBattleTalentEntry> entries;
  // An opponent's ids are all taken as unlocked, so none is filtered out as the player's are
  // below.
  if (enemy) {
    for (const int id : enemy->cardTalentUnLockDic2.Get(cardId)) {
      entries.push_back(BuildEntry(std::to_string(id), {}, 0));
    }
    return entries;
  }
  for (const auto& talent : Cards().UserHeroCardTalent2Data.Get(cardId)) {
    if (talent->IsUnLock() && !talent->id.empty()) {
      entries.push_back(BuildEntry(talent->id, talent->baseId, talent->level));
    }
  }
  return entries;
}

// --- What the player does with them

void CardTalent_2Manager::UpgradeCardTalent(std::string_view cardId, std::string_view talentId) {
  for (const auto& talent : Cards().UserHeroCardTalent2Data.Get(cardId)) {
    if (talent->id != talentId) continue;
    // The level goes up before the id is built from it. The id may change, so a caller that raises
    // a talent twice must read it anew. Neither cap nor price is checked here; GetTalentCanUpgrade
    // answers that beforehand.
    ++talent->level;
    talent->id = LegacyTalentIds::AtLevel(talent->baseId, talent->level);
    return Save<PlayerCardData>();
  }
}

bool CardTalent_2Manager::GetTalentCanUpgrade(const Talent& talent, const Card& card) const {
  // Slot 0 holds the normal talents, which can't be raised; the price rows are asked only from
  // slot 1 on.
  const auto* slot = talent.talentIndex > 0 ? Slot(talent.talentIndex) : nullptr;
  if (!slot || card.level < slot->unlockLevel || talent.level > 2) return false;
  // The present level is the index of the next price: level 0 pays levelOnePrice, level 2 pays
  // levelTherePrice. Level 3 was refused above and negative levels count as 0, so the index stays
  // within the array.
  const int prices[] = {slot->levelOnePrice, slot->levelTwoPrice, slot->levelTherePrice};
  return UserResourcesManager::Instance().AbilityStone() >= prices[std::max(talent.level, 0)];
}

bool CardTalent_2Manager::GetPlayerCardCanUpgradeTalent(std::string_view cardId) const {
  const auto card = Cards().userHeroCardDataDic.Get(cardId);
  if (!card) {
    engine::Log::Error("无效卡牌ID ", cardId);
    return false;
  }
  return std::ranges::any_of(Cards().UserHeroCardTalent2Data.Get(cardId),
                             [&](const auto& talent) { return GetTalentCanUpgrade(*talent, *card); });
}

engine::OrderedMap<std::string, std::vector<int>> CardTalent_2Manager::GetPlayerCardDeckTreeUnLock(
    const DataModule::SharedList<Card>& cards) const {
  engine::OrderedMap<std::string, std::vector<int>> unlocked;
  for (const auto& card : cards) {
    const auto* talents = Cards().UserHeroCardTalent2Data.Find(card->id);
    // A second copy of a card would append the same ids again, so it is skipped. A card with no
    // unlocked talent still gets an empty list, one without talent data gets no entry.
    if (!talents || unlocked.Contains(card->id)) continue;
    std::vector<int>& ids = unlocked[card->id];
    for (const auto& talent : *talents) {
      if (talent->IsUnLock()) ids.push_back(ToolModule::StringTool::ToInt(talent->id));
    }
  }
  return unlocked;
}

RareLevel CardTalent_2Manager::GetTalenRareLevel(int talentId) {
  const auto* row = DataManager::GlobalInfo->cardTalent2InfoDic.Find(std::to_string(talentId));
  // A rarity text that can't be parsed gives Null as well.
  return row ? engine::ParseEnum<RareLevel>(row->rareLevel).value_or(RareLevel::Null) : RareLevel::Null;
}

// --- The pack of ability stones

bool CardTalent_2Manager::TryUnlockRuneStonePack(const Card& card) {
  // True only for the call that opens the pack; once the flag is set, the first test fails and
  // nothing is saved again. CardUpgrade relies on this to announce only the opening.
  if (Shop().canPushRuneStonePack || card.id == BattleDeck::GoldMineId ||
      !HeroCardManager::Instance().PlayerCardIsExceedTenLevel(card.id)) {
    return false;
  }
  Shop().canPushRuneStonePack = true;
  Save<PlayerShopData>();
  return true;
}

void CardTalent_2Manager::EnsureRuneStonePackUnlockForExistingCards() {
  for (const auto& card : Cards().userHeroCardDataList) {
    if (TryUnlockRuneStonePack(*card)) return;
  }
}

void CardTalent_2Manager::CardUpgrade(Card* card) {
  if (card && TryUnlockRuneStonePack(*card)) EventManager::Instance().TriggerEvent(Events::RefreshRuneStonePack);
}

void CardTalent_2Manager::BuyRuneStonePack(const std::string& productId) {
  // The store's id is brought to the form used as key. An unknown product adds no entry, yet the
  // save and the refresh event still follow.
  if (bool* bought = Shop().playerRuneStoneBuyState.Find(StrConstants::IApId::NormalizeRuneStonePackId(productId))) {
    *bought = true;
  }
  Save<PlayerShopData>();
  EventManager::Instance().TriggerEvent(Events::RefreshRuneStonePack);
}

std::optional<std::string> CardTalent_2Manager::PlayerCanPushStonePack() {
  // Looks over the cards first, so one that qualified without an upgrade event still opens the
  // pack. Then the first unbought product in the map's order is offered.
  EnsureRuneStonePackUnlockForExistingCards();
  if (!Shop().canPushRuneStonePack) return std::nullopt;
  for (const auto& [id, bought] : Shop().playerRuneStoneBuyState) {
    if (!bought) return id;
  }
  return std::nullopt;
}

}  // namespace GameModule
