/*
 * Brings the shop's saved state into line with the present tables and counts purchases. ReadOver
 * sets up its guards before the stored data is read. Init first fills in missing counters, funds
 * and purchase flags, then repairs packs and daily offers whose content no longer fits the tables.
 * The repairs save by themselves; the filling in does not.
 */
#include "game/data/records/PlayerShopData.h"

#include "engine/base/Dice.h"
#include "game/core/constants/Keys.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/KeepKnown.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalShopInfo.h"

namespace DataModule {

using StrConstants::IApId;
using ToolModule::TimeLine;

RECORD_TABLES(PlayerShopData);

void PlayerShopData::Save() {
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerShopData>();
}

void PlayerShopData::InitFromDefaults() {
  BFServerBaseData::InitFromDefaults();
  // The member's own default is false, so the pack is on offer because of this line.
  isShowNewBieGiftPack = true;
}

void PlayerShopData::ReadOver(const Read& read) {
  const KeepKnown funds(fundData);
  const KeepKnown daily(daliyShopCardDataList);
  const KeepKnown store(mysteriousStoreData);
  const KeepKnown starters(multistageNewcomerPackageData, &MultistageNewcomerPackageData::IAP_id);
  const KeepKnown arenaPacks(arenaPackageDatas, &ArenaPackageData::Id);
  const KeepKnown weekly(goldCardWeeklyGiftPackData, &GoldCardWeeklyGiftPackData::IAP_id);
  read();
}

void PlayerShopData::Init() {
  // TryAdd leaves a present count alone: a pack bought twice this week stays at 2, a missing one
  // starts at 0.
  for (const std::string_view pack : {IApId::HumanPack, IApId::OrcPack, IApId::UndeadPack, IApId::ArtifactPack,
                                      IApId::MachinePack, IApId::CommonCardPack, IApId::AllFetterGiftPack}) {
    cardPackBuyCountNowWeek.TryAdd(std::string(pack));
  }
  TimeLine("商店礼包数据初始化完成_");

  for (const auto& [name, number] : engine::EnumNames::Of<FundType>().All()) {
    const FundType type = static_cast<FundType>(number);
    // A reference into the map, so that the assignment below fills the slot which [] has just made
    // for a missing fund.
    std::shared_ptr<FundData>& fund = fundData[type];
    if (fund) {
      fund->Init();
    } else {
      fund = std::make_shared<FundData>(type);
    }
  }
  TimeLine("商店基金数据初始化完成_");

  // Seeded as a whole: one entry is enough for the map to be taken as it stands.
  if (doubleGemsData.empty()) {
    for (const std::string_view gems : {IApId::Gem1, IApId::Gem2, IApId::Gem3, IApId::Gem4, IApId::Gem5, IApId::Gem6}) {
      doubleGemsData.TryAdd(std::string(gems));
    }
  }
  TimeLine("商店双倍钻石数据初始化完成_");

  if (playerRuneStoneBuyState.empty()) {
    for (const GlobalShopInfo& info : DataManager::GlobalInfo->shopInfoList) {
      if (info.group == "RuneStone") playerRuneStoneBuyState.TryAdd(info.priceValue);
    }
  }
  TimeLine("商店技能石数据初始化完成_");
  // Comes after the seeding, so that ids just taken from the shop table are renamed too.
  NormalizeRuneStonePackPurchaseState();

  ReplaceLostCards(CardFettersType::Orcs, userOrcPackCofig);
  ReplaceLostCards(CardFettersType::Terran, userHumanPackCofig);
  ReplaceLostCards(CardFettersType::Undead, userUndeadPackCofig);
  ReplaceLostCards(CardFettersType::Machine, userMachinePackCofig);
  // Before the audit, which then judges the pack as already normalized.
  NormalizeArtifactPackConfigForBGroup();
  AuditArtifactPackConfig();
  AuditAllFetterPackConfig();
  ReplaceLostDailyCards();
}

// The packs were given new ids.
void PlayerShopData::NormalizeRuneStonePackPurchaseState() {
  engine::OrderedMap<std::string, bool> renamed;
  // Two old ids may end in one new id; |= keeps the purchase if either was bought, so false and
  // true give true.
  for (const auto& [id, bought] : playerRuneStoneBuyState) renamed[IApId::NormalizeRuneStonePackId(id)] |= bought;
  // With all ids already new, nothing is written.
  if (renamed == playerRuneStoneBuyState) return;
  playerRuneStoneBuyState = std::move(renamed);
  Save();
}

// An offered card that left the table becomes one that the player owns, of the same rarity if there is one.
void PlayerShopData::ReplaceLostDailyCards() {
  const auto& cards = DataManager::newUserData->playerCardData;
  if (!cards) return;
  std::vector<const UserHeroCardData*> owned;
  for (const auto& card : cards->userHeroCardDataList) {
    // A card needs its own table row too, or the replacement would be as lost as what it replaces.
    if (card->IsUnlock() && card->GetInfo()) owned.push_back(card.get());
  }
  for (const auto& offer : daliyShopCardDataList) {
    // Free gems have a marker instead of a card id, which the card table need not know.
    const bool isCard = offer && !offer->cardId.empty() && offer->cardId != UserDailyShopCardData::kFreeGems;
    // Without owned cards the lost offer stays as it is; past this line there is something to draw
    // from.
    if (!isCard || DataManager::GlobalInfo->heroCardInfos.Find(offer->cardId) || owned.empty()) continue;
    std::vector<const UserHeroCardData*> fitting;
    std::ranges::copy_if(owned, std::back_inserter(fitting), [&](const UserHeroCardData* card) {
      return static_cast<int>(card->GetRareLevel()) == offer->rareLevel;
    });
    const auto& from = fitting.empty() ? owned : fitting;
    // Only the id changes; rarity and the rest of the offer stay as they were.
    offer->cardId = from[static_cast<std::size_t>(engine::Dice::Shared().Range(0, static_cast<int>(from.size())))]->id;
    Save();
  }
}

void PlayerShopData::RecordPurchase(std::string_view productId) {
  // The first purchase of a product appends a record with 1, the second raises it to 2.
  const auto known = std::ranges::find(allIAPRecords, productId, &IAPRecord::productId);
  if (known != allIAPRecords.end()) {
    ++known->PurchaseCount;
  } else {
    allIAPRecords.push_back({std::string(productId), 1});
  }
}

}  // namespace DataModule
