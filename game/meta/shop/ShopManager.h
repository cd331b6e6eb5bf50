#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/startup/ManagerBase.h"
#include "game/data/records/ArtifactPackConfigHelper.h"
#include "game/data/records/Enums.h"
#include "game/data/tables/Enums.h"
#include "game/meta/loop/ThrottleTrigger.h"

namespace DataModule {
struct ArenaPackageData;
struct GlobalIAPInfo;
struct GlobalShopInfo;
struct PlayerShopData;
struct UserDailyShopCardData;
}  // namespace DataModule

namespace GameModule {

// What the shop sells: daily offers, packs whose content is drawn anew after each purchase, the packs of arenas. It
// gives and counts all that is bought for money, before anybody who shows it hears of the purchase; screens only read
// PlayerShopData and draw it. What costs coins, gems or a video is given by the cell that offers it.
class ShopManager : public ToolModule::ManagerBase<ShopManager> {
 public:
  using PackConfig = DataModule::PackConfig;
  using TimingPushGiftPackType = DataModule::TimingPushGiftPackType;

  engine::Task<> Init() override;

  // What may be bought or claimed again.
  void DayBegins();
  void WeekBegins();

  // The row of a store product; none for one that the shop itself does not list.
  static const DataModule::GlobalShopInfo* GetShopInfo(std::string_view productId);

  // Counts the shop's red dots anew, but not for every request. None before the game has started.
  std::unique_ptr<Pipwork::ThrottleTrigger> redDotThrottleTrigger;
  void AskForRedDot() {
    if (redDotThrottleTrigger) redDotThrottleTrigger->RegisterOneTrigger();
  }
  // Whether the artifacts offer a free summon at present; they tell.
  std::function<bool()> hasFreeSummon;

  // --- Daily offers, ShopOffers.cpp. The first is that of free gems; offer i belongs to row i of its shelf.
  void RefreshUserDailyData();
  // Marks an offer as taken: the first with this card, or this very one if it is still listed.
  void RecordBuyDaliyReward(std::string_view cardId);
  void RecordBuyDaliyReward(const std::shared_ptr<DataModule::UserDailyShopCardData>& offer);

  // --- Packs. Each has its content in PlayerShopData.
  // Copies that a push pack brings of a chosen card or artifact; 0 for what cannot be chosen.
  static int GetNum(DataModule::RareLevel rare, bool isCard);
  // The player's choice, "Card:1013,30;…": to be told before PurchaseProduct. While a purchase is open, the choice that
  // belongs to it stays.
  void RecordCustomRewardParts(std::string customReward);
  const std::string& RewardPartsCustom() const { return rewardPartsCustom; }
  // "Card:1013,10;Resources:20005,500" as a reward; entries that are none are left out.
  static std::string BuildRewardStringFromPartsSegments(std::string_view parts);

  // --- Packs of arenas, ShopArenaPacks.cpp
  // Those on offer, in their order. An arena's pack comes on offer, and its hours begin, when this is first asked for
  // after all of the arena's trophies are collected: ask where the player sees the answer.
  std::vector<std::shared_ptr<DataModule::ArenaPackageData>> GetShowArenaPackData();
  // Its time is over: tells it once, whoever sees it first.
  void TellArenaPackIsOver(const std::shared_ptr<DataModule::ArenaPackageData>& pack);
  // There is one; the tab's red dot follows.
  bool IsShowShopArenaPack();

 private:
  struct Pack;
  static const Pack kPacks[];

  static DataModule::PlayerShopData& Record();
  void CheckRedDot();
  void RefreshDayCommodity();
  void InitUniversalCardData();
  static void RefreshUserUniversalCardData();

  // ShopPacks.cpp
  void ListenToPacks();
  static void FillPack(const Pack& pack, bool anew);
  void SellPushPack(std::string_view productId);
  std::string ChosenReward(bool isCard) const;

  // ShopPurchases.cpp
  void BuyProductCallBack();
  void PurchaseProductCallBack(const std::string& productId);
  engine::Task<> FlyGems(std::string flight, bool isDoubled);
  void Count(const std::string& productId, const DataModule::GlobalShopInfo* row);

  void InitShopArenaPackData();
  // Opens none.
  std::vector<std::shared_ptr<DataModule::ArenaPackageData>> GetOpenArenaPacks();
  void CheckArenaDot();
  void WatchArenaPacks();
  void WatchArenaPack(const DataModule::ArenaPackageData& pack);
  void ShowArenaPackPanel();
  void ArenaPackagePurchaseOrPastDue(const std::shared_ptr<DataModule::ArenaPackageData>& data);

  std::string rewardPartsCustom;
  std::vector<std::string> arenaPacksOver_;
};

}  // namespace GameModule
