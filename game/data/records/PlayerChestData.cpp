#include "game/data/records/PlayerChestData.h"

#include "game/backend/services/HttpServerManager.h"

namespace DataModule {

RECORD_TABLES(ChestSlotUnlockData, PlayerChestData);

void PlayerChestData::Init() {
  if (userBoxData.empty()) {
    userBoxData.resize(4);
    SDKModule::HttpServerManager::AddTimeLog("宝箱数据初始化完成_");
    return;
  }
  for (const auto& chest : userBoxData) {
    if (chest) chest->ConvertOldRewards();
  }
}

}  // namespace DataModule
