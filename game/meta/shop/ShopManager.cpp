/*
 * Sets up the shop at the start, gives back its daily and weekly allowances, and turns its red
 * dots on and off. Init runs its steps one after another through Attempt, so that a failure in one
 * does not keep the next from running. What the player has bought or has left lives in the saved
 * records, which these methods change and save before they send an event. Red dots are not set
 * directly on a change: AskForRedDot goes through the throttle, and CheckRedDot then works them
 * all out from the records.
 */
#include "game/meta/shop/ShopManager.h"

#include "game/core/constants/Events.h"
#include "game/core/constants/Keys.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerAdData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/BadgeName.h"

namespace GameModule {

using DataModule::DataManager;
using EventModule::EventManager;
using StrConstants::Events;
using ToolModule::Attempt;

// Fetched anew on each call rather than kept, so callers work on the data that is loaded at that
// time. The player's data has to be there already.
DataModule::PlayerShopData& ShopManager::Record() {
  return *DataManager::newUserData->playerShopData;
}

// The first row whose priceValue equals the id wins. That column holds a product id only in some
// rows; for daily offers that are sold it holds a price formula. The result points into the table
// and is not owned by the caller.
const DataModule::GlobalShopInfo* ShopManager::GetShopInfo(std::string_view productId) {
  const auto& shop = DataManager::GlobalInfo->shopInfoList;
  const auto row = std::ranges::find_if(shop, [&](const auto& info) { return info.priceValue == productId; });
  return row == shop.end() ? nullptr : &*row;
}

engine::Task<> ShopManager::Init() {
  auto& events = EventManager::Instance();
  // The game starts without what fails here.
  const std::pair<const char*, std::function<void()>> steps[] = {
      {"the packs of the shop", [this] { ListenToPacks(); }},
      {"the daily offers",
       [this] {
         // Only an empty list is filled. A restart on the same day thus keeps the offers and their
         // marks of being taken.
         if (Record().daliyShopCardDataList.empty()) RefreshUserDailyData();
       }},
      {"the page of the shop",
       [&] {
         events.StartListening(Events::ShowShopPanel, this, [] {
           MetaGameManager::Instance().ShowCurrentMetaChildPanel(Events::ShowShopPanel, {});
         });
         events.StartListening(Events::HideShopPanel, this,
                               [] { MetaGameManager::Instance().HideCurrentMetaChildPanel(Events::HideShopPanel); });
       }},
      {"purchases", [this] { BuyProductCallBack(); }},
      {"the red dots of the shop",
       [this] {
         // Until this runs there is no throttle and AskForRedDot does nothing, so requests made by
         // earlier steps may be lost. The request right after its creation makes up for them.
         GameManager::Instance().RegisterOnGameManagerInitComplete(this, [this] {
           constexpr float kSeconds = 0.2f;
           redDotThrottleTrigger = std::make_unique<Pipwork::ThrottleTrigger>(kSeconds, [this] { CheckRedDot(); });
           AskForRedDot();
         });
         DataManager::Instance().onRecordRefilled.Add(this, &ShopManager::AskForRedDot);
       }},
      {"wild cards", [this] { InitUniversalCardData(); }},
      {"the packs of arenas", [this] {
         EventManager::Instance().StartListening(Events::ArenaUnLockAnimationEnd, this,
                                                 &ShopManager::ShowArenaPackPanel);
         InitShopArenaPackData();
       }}};
  // The steps run in the order listed, and all within this call: nothing here waits, so the
  // references they capture stay valid.
  for (const auto& [what, step] : steps) Attempt(what, step);
  co_return;
}

// --- Day and week

void ShopManager::DayBegins() {
  const auto& player = *DataManager::newUserData;
  RefreshUserUniversalCardData();
  DataModule::PlayerAdData& adverts = *player.playerAdData;
  adverts.WatchDailyGiftPackAdCount = 0;
  adverts.ShowInterstitialEd = false;
  adverts.InitializeVideosNumber();
  player.playerCoreData->isPopPacks = true;
  auto& saves = SDKModule::CloudSaveManager::Instance();
  // PlayerShopData is missing here because the methods that refill wild cards and offers save it
  // themselves.
  saves.SaveData<DataModule::PlayerAdData>();
  saves.SaveData<DataModule::PlayerCoreData>();
  // Whoever hears of the new offers finds all counts reset.
  Attempt("the daily offers", [this] { RefreshDayCommodity(); });
  // Comes after Attempt, so it is still sent when the daily offers could not be drawn.
  EventManager::Instance().TriggerEvent(Events::TimeToZeroRefreshFreeResUI);
}

// Puts the values back but keeps the entries, so packs known to the record stay known.
void ShopManager::WeekBegins() {
  DataModule::PlayerShopData& shop = Record();
  for (auto& [pack, count] : shop.cardPackBuyCountNowWeek) count = 0;
  for (auto& [pack, bought] : shop.playerRuneStoneBuyState) bought = false;
  DataModule::PlayerShopData::Save();
  EventManager::Instance().TriggerEvent(Events::RefreshRuneStonePack);
}

// --- Wild cards: so many of each a day

void ShopManager::InitUniversalCardData() {
  auto& left = Record().universalCardPurchaseRestriction;
  bool isNew = false;
  for (const auto& row : DataManager::GlobalInfo->shopInfoList) {
    // TryAdd leaves an existing entry alone: with 2 of 5 left, a restart of the game still gives
    // 2, while a card new in the table begins with its full limit. The |= makes sure TryAdd runs
    // for each card row, even after one was new.
    if (row.group == "Card") isNew |= left.TryAdd(row.priceValue, row.limitCount).second;
  }
  if (isNew) DataModule::PlayerShopData::Save();
}

void ShopManager::RefreshUserUniversalCardData() {
  auto& left = Record().universalCardPurchaseRestriction;
  for (const auto& row : DataManager::GlobalInfo->shopInfoList) {
    int* count = row.group == "Card" ? left.Find(row.priceValue) : nullptr;
    // Back to the full limit, so 2 left of 5 become 5. A row without an entry is skipped;
    // InitUniversalCardData adds it at the next start.
    if (count) *count = row.limitCount;
  }
  DataModule::PlayerShopData::Save();
}

// --- Red dots

void ShopManager::CheckRedDot() {
  using Pipwork::BadgeName;
  const auto& adverts = *DataManager::newUserData->playerAdData;
  const auto& offers = Record().daliyShopCardDataList;
  // Positions in the list that RefreshUserDailyData builds. Gems come first there; with four cards
  // for sale after them, position 5 is the first card that is free for a video. Another number of
  // such rows in the table moves it.
  constexpr std::size_t kGems = 0, kFreeCard = 5;
  // A list that is too short, or empty, gives no dot instead of a read past its end.
  const auto isOpen = [&](std::size_t offer) { return offer < offers.size() && !offers[offer]->isBuy; };
  // A missing timer is treated like one that has completed.
  const auto summons = TimeModule::TimeManager::Instance().GetTimer(StrConstants::TimerKeys::ShopLotteryTimer);
  const std::pair<std::string_view, bool> dots[] = {
      {BadgeName::ShopArtifact_FreeSummon, ArenaProgressManager::Instance().ArtifactsIsUnLock() &&
                                               (!summons || summons->IsCompleted()) &&
                                               !(hasFreeSummon && hasFreeSummon())},
      {BadgeName::Primary_FreeCard, isOpen(kFreeCard)},
      {BadgeName::Primary_FreeCoin, adverts.WatchCoinAdCount > 0},
      {BadgeName::Primary_FreeDiamond, isOpen(kGems)},
      {BadgeName::Primary_FreeWood, adverts.WatchWoodAdCount > 0},
      {BadgeName::Primary_FreeStone, adverts.WatchStoneAdCount > 0}};
  // Dots that are off are set too, with 0; otherwise one that was on would stay.
  for (const auto& [name, isOn] : dots) Pipwork::BadgeManager::Instance().SetBadgeCount(name, isOn);
  CheckArenaDot();
}

}  // namespace GameModule
