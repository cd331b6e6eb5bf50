#include "game/data/records/PlayerChestData.h"

#include "game/backend/services/HttpServerManager.h"
#include "game/data/records/KeepKnown.h"

namespace DataModule {

RECORD_TABLES(ChestSlotUnlockData, PlayerChestData);

void PlayerChestData::ReadOver(const Read& read) {
  const auto sameChest = [](const UserBoxData& chest) {
    return chest.arenaID + "_" + std::to_string(chest.boxID) + "_" + chest.UnlockKey;
  };
  const KeepKnown slots(userBoxData);
  const KeepKnown waiting(userStayOpenBoxData, sameChest), stock(userHasAllBoxdata, sameChest);
  read();
}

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
