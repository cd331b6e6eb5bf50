#include "game/data/records/PlayerAdData.h"

#include "game/backend/services/HttpServerManager.h"

namespace DataModule {

RECORD_TABLES(PlayerAdData);

void PlayerAdData::InitFromDefaults() {
  BFServerBaseData::InitFromDefaults();
  InitializeVideosNumber();
}

void PlayerAdData::Init() {
  MaxWatchDailyGiftPackAdCount = 8;
  SDKModule::HttpServerManager::AddTimeLog("广告数据初始化完成_");
}

void PlayerAdData::InitializeVideosNumber() {
  WatchCoinAdCount = WatchWoodAdCount = WatchStoneAdCount = 5;
}

}  // namespace DataModule
