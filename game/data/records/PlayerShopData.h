#pragma once

#include "game/data/records/ArtifactPackConfigHelper.h"
#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/FundData.h"
#include "game/data/records/ShopOffers.h"
#include "game/data/tables/Enums.h"

namespace DataModule {

// All that the shop remembers of the player. Products are known by their store ids (IApId).
struct PlayerShopData : BFServerBaseData {
  RECORD(PlayerShopData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerShopData";
  // The first offer is that of free gems.
  STORED_AS(daliyShopCardDataList, "dscdl", SharedList<UserDailyShopCardData>);

  // What was drawn for the packs. A faction's pack holds three cards: SSSR, SSR, SR.
  STORED_AS(userHumanPackCofig, "uhpc", PackConfig);
  STORED_AS(userOrcPackCofig, "uopc", PackConfig);
  STORED(userMachinePackCofig, PackConfig);
  STORED_AS(userUndeadPackCofig, "uupc", PackConfig);
  STORED_AS(userArtifactPackCofig, "uapc", PackConfig);
  STORED_AS(userCommonCardPackCofig, "ucpc", PackConfig);
  STORED_AS(userAllFetterPackCofig, "uafpc", PackConfig);

  // The pack for beginners is still on offer.
  STORED_AS(isShowNewBieGiftPack, "isnbgp", bool) = false;
  STORED_AS(fistUnLockPropShowPropPack, "fupspp", bool) = false;
  // Packs that are pushed now and then: whether they may be, and the present one.
  STORED_AS(canTimingPushGiftPackage, "ctpgp", bool) = false;
  STORED_AS(timingPushGiftPackageCdIng, "tpgpci", bool) = false;
  STORED_AS(timingPushGiftPlayerBuyCdIng, "tpgpbci", bool) = false;
  STORED_AS(timingPushGiftPackType, "tpgpt", TimingPushGiftPackType) = TimingPushGiftPackType::CardCustom;
  STORED_AS(hadHandleTwoSixOneBug, "hhtsob", bool) = false;
  STORED(hadCharmGemDiamondCompensation, bool) = false;
  // Rewarded adverts ever watched, by kind.
  STORED_AS(allUserWatchAdRecords, "auwars", engine::OrderedMap<std::string, int>);
  STORED_AS(fundData, "frd", SharedMap<FundData, FundType>);
  STORED_AS(cardPackBuyCountNowWeek, "cpbcnw", engine::OrderedMap<std::string, int>);
  STORED(giftChainData, GiftChainData);
  STORED(giftChain2Data, GiftChain2Data);
  STORED(multistageNewcomerPackageData, SharedList<MultistageNewcomerPackageData>);
  // Left today of each product of universal cards.
  STORED(universalCardPurchaseRestriction, engine::OrderedMap<std::string, int>);
  STORED(arenaPackageDatas, SharedList<ArenaPackageData>);
  // The first purchase of these gems, which counts double, has been made.
  STORED(doubleGemsData, engine::OrderedMap<std::string, bool>);
  STORED(mysteriousStoreData, SharedList<MysteriousStoreData>);
  STORED(goldCardWeeklyGiftPackData, SharedList<GoldCardWeeklyGiftPackData>);
  STORED(hasSpecialOffer, bool) = true;
  STORED(hasElitePack, bool) = true;
  STORED(canPushRuneStonePack, bool) = false;
  // Bought this week.
  STORED(playerRuneStoneBuyState, engine::OrderedMap<std::string, bool>);
  // All that was ever bought for money.
  STORED(allIAPRecords, std::vector<IAPRecord>);

  void InitFromDefaults() override;
  void Init() override;

  // Neither of them saves.
  void RecordUserWathcAdCount(const std::string& adType) { ++allUserWatchAdRecords[adType]; }
  void RecordPurchase(std::string_view productId);

  static void Save();

 private:
  void ReadOver(const Read& read) override;
  void NormalizeRuneStonePackPurchaseState();
  void ReplaceLostDailyCards();

  // In PlayerShopPacks.cpp: the contents of packs follow the tables.
  void ReplaceLostCards(CardFettersType fettersType, PackConfig& packConfig);
  void NormalizeArtifactPackConfigForBGroup();
  void AuditArtifactPackConfig();
  void AuditAllFetterPackConfig();
};

}  // namespace DataModule
