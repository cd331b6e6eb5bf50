/*
 * Keeps the player's balances in two views of the same shared objects: the list is what gets
 * stored, the map finds them by id. Init rebuilds the map from the list and adds a balance for
 * table rows without one, so it has to run before any lookup. Counts are held as text and become
 * BigInt when read.
 */
#include "game/data/records/PlayerResourceData.h"

#include "engine/base/Log.h"
#include "game/core/tools/StringTool.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/KeepKnown.h"
#include "game/data/tables/GlobalAssetInfo.h"

namespace DataModule {

RECORD_TABLES(PlayerResourceData);

void PlayerResourceData::ReadOver(const Read& read) {
  const KeepKnown resources(userResourcesDataList, &UserAssetData::infoId);
  read();
}

void PlayerResourceData::Init() {
  userResourcesDataDic_.clear();
  // TryAdd keeps the first entry if an id occurs twice in the list.
  for (const auto& resource : userResourcesDataList) userResourcesDataDic_.TryAdd(resource->infoId, resource);
  for (const GlobalAssetInfo& info : DataManager::GlobalInfo->baseAssetInfos) {
    if (!userResourcesDataDic_.Contains(info.id)) Add(info);
  }
  ToolModule::TimeLine("资源数据初始化完成_");
}

// Meant for ids not yet in the map; otherwise the list would get a second entry for the same id.
void PlayerResourceData::Add(const GlobalAssetInfo& info) {
  userResourcesDataList.push_back(std::make_shared<UserAssetData>(info));
  userResourcesDataDic_.Set(info.id, userResourcesDataList.back());
}

engine::BigInt PlayerResourceData::GetResourceCount(std::string_view id) const {
  const auto* resource = userResourcesDataDic_.Find(id);
  if (resource) return ToolModule::StringTool::ToBigInter((*resource)->count);
  engine::Log::Error("没有这个Id的资源:" + std::string(id));
  for (const auto& each : userResourcesDataList) engine::Log::Info(each->infoId + "   " + each->count);
  return {};
}

bool PlayerResourceData::ChangeResourceCount(std::string_view id, const engine::BigInt& count) {
  // AddResourceCount comes through here with the finished sum: 100 held and 50 added arrive as 150
  // and are stored as "150".
  if (!userResourcesDataDic_.Contains(id)) {
    const GlobalAssetInfo* info = DataManager::GlobalInfo->baseAssetInfos.Find(id);
    if (!info) {
      engine::Log::Error("No asset has the id " + std::string(id));
      return false;
    }
    Add(*info);
  }
  (*userResourcesDataDic_.Find(id))->count = count.ToString();
  SDKModule::CloudSaveManager::Instance().SaveData<PlayerResourceData>();
  return true;
}

}  // namespace DataModule
