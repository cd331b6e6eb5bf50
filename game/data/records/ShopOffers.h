// What the shop record keeps of single offers.
#pragma once

#include <string>

#include "engine/base/DateTime.h"
#include "game/data/records/UserAssetData.h"

namespace DataModule {

struct ShopArenaPackInfos;

// A card on offer for today.
struct UserDailyShopCardData {
  RECORD(UserDailyShopCardData);
  // kFreeGems for the offer of free gems.
  STORED(cardId, std::string);
  STORED(rareLevel, int) = 0;
  STORED(price, int) = 0;
  STORED(count, int) = 0;
  STORED(isBuy, bool) = false;

  static constexpr std::string_view kFreeGems = "0";
};

// The pack of an arena, offered for some hours once the arena's trophies are collected.
struct ArenaPackageData {
  RECORD(ArenaPackageData);
  STORED(Id, std::string);
  // The minimum until then.
  STORED(UnlockTime, engine::DateTime);
  STORED(PurchaseNumber, int) = 0;
  // Names its timer.
  STORED(TimeKey, std::string);

  bool IsUnlocked() const { return !UnlockTime.IsMin(); }
  // None for a pack that left the table.
  const ShopArenaPackInfos* GetArenaPackageConfig() const;
  bool PackageIsPastDue() const;
  // It can still be bought.
  bool PackageIsPurchase() const;
};

// An offer of the mysterious store.
struct MysteriousStoreData {
  RECORD(MysteriousStoreData);
  STORED(ConfigId, std::string);
  STORED(Index, int) = 0;
  STORED(AssetsInfoId, std::string);
  STORED(Count, int) = 0;
  // A factor on the price.
  STORED(Discount, float) = 0;
  // The place kept for a guaranteed offer; -1 for none.
  STORED(VipGuaranteedDisplayOrder, int) = -1;
  // Sold.
  STORED(IsGet, bool) = false;

  // Gems for one piece.
  int GetSinglePrice() const;
};

struct GoldCardWeeklyGiftPackData {
  RECORD(GoldCardWeeklyGiftPackData);
  STORED(IAP_id, std::string);
  STORED(IsPurchase, bool) = false;

  // For a new week.
  void Clear() { IsPurchase = false; }
};

// How often a product was bought for money.
struct IAPRecord {
  RECORD(IAPRecord);
  STORED(productId, std::string);
  STORED(PurchaseCount, int) = 0;
};

struct GiftChainData {
  RECORD(GiftChainData);
  // Steps bought of each chain.
  STORED(giftChainBuyIdDic, engine::OrderedMap<std::string, int>);
};

// The weekly chain.
struct GiftChain2Data {
  RECORD(GiftChain2Data);
  // For each step -1 until it is bought, then 0.
  STORED(giftChainBuyIdDic, engine::OrderedMap<std::string, int>);
  // How often the chain has opened.
  STORED(chainStartCount, int) = 0;
};

// A starter pack whose rewards are paid out over three days. All times are the network's local time.
struct MultistageNewcomerPackageData {
  RECORD(MultistageNewcomerPackageData);
  STORED(IAP_id, std::string);
  STORED(IsPurchase, bool) = false;
  STORED(PurchaseTime, engine::DateTime);
  STORED(IsGetReward_Level1, bool) = false;
  STORED(IsGetReward_Level2, bool) = false;
  STORED(IsGetReward_Level3, bool) = false;
  // When it was first offered: it is for 48 hours.
  STORED(AppearTime, engine::DateTime);

  // Never, once bought.
  bool IsExpiredInV1() const;
  engine::TimeSpan GetRemainingTimeSpanInV1() const;
  std::string GetFormattedRemainingTimeInV1(int timeSpanFormatUnit) const;
  // Days on the calendar since it was bought.
  int GetAfterSeveralDays() const;
};

}  // namespace DataModule
