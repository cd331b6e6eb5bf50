#include "game/meta/shop/ShopManager.h"

#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerAdData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalShopInfo.h"

namespace GameModule {

using DataModule::DataManager;
using EventModule::EventManager;
using StrConstants::Events;

void ShopManager::DayBegins() {
  const auto& player = *DataManager::newUserData;
  RefreshUserUniversalCardData();
  DataModule::PlayerAdData& adverts = *player.playerAdData;
  adverts.WatchDailyGiftPackAdCount = 0;
  adverts.ShowInterstitialEd = false;
  adverts.InitializeVideosNumber();
  player.playerCoreData->isPopPacks = true;
  auto& saves = SDKModule::CloudSaveManager::Instance();
  saves.SaveData<DataModule::PlayerAdData>();
  saves.SaveData<DataModule::PlayerCoreData>();
  redDotThrottleTrigger.RegisterOneTrigger();
  EventManager::Instance().TriggerEvent(Events::TimeToZeroRefreshFreeResUI);
}

void ShopManager::WeekBegins() {
  DataModule::PlayerShopData& shop = *DataManager::newUserData->playerShopData;
  for (auto& [pack, count] : shop.cardPackBuyCountNowWeek) count = 0;
  for (auto& [pack, bought] : shop.playerRuneStoneBuyState) bought = false;
  DataModule::PlayerShopData::Save();
  EventManager::Instance().TriggerEvent(Events::RefreshRuneStonePack);
}

void ShopManager::RefreshUserUniversalCardData() {
  auto& left = DataManager::newUserData->playerShopData->universalCardPurchaseRestriction;
  for (const auto& row : DataManager::GlobalInfo->shopInfoList) {
    int* count = row.group == "Card" ? left.Find(row.priceValue) : nullptr;
    if (count) *count = row.limitCount;
  }
  DataModule::PlayerShopData::Save();
}

}  // namespace GameModule
