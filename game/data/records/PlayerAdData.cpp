/*
 * Gives a new record its daily advert counts, and at each Init sets the daily pack's limit to 8
 * again, whatever was stored.
 */
#include "game/data/records/PlayerAdData.h"

#include "game/core/tools/TimeLine.h"

namespace DataModule {

RECORD_TABLES(PlayerAdData);

void PlayerAdData::InitFromDefaults() {
  BFServerBaseData::InitFromDefaults();
  InitializeVideosNumber();
}

void PlayerAdData::Init() {
  MaxWatchDailyGiftPackAdCount = 8;
  ToolModule::TimeLine("广告数据初始化完成_");
}

void PlayerAdData::InitializeVideosNumber() {
  WatchCoinAdCount = WatchWoodAdCount = WatchStoneAdCount = 5;
}

}  // namespace DataModule
