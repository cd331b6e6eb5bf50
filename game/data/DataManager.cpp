#include "game/data/DataManager.h"

#include "engine/base/Log.h"
#include "engine/task/Waits.h"
#include "game/data/records/BFServerBaseData.h"
#include "game/data/tables/GlobalInfo.h"

namespace DataModule {

DataManager::DataManager() = default;
DataManager::~DataManager() = default;

engine::Task<> DataManager::Init() {
  co_return;
}

engine::Task<> DataManager::LoadConfig() {
  auto info = std::make_unique<DataModule::GlobalInfo>();
  co_await info->InitInfo();
  GlobalInfo = std::move(info);
}

engine::Task<> DataManager::LoadData() {
  co_await engine::Until([this] { return GlobalInfo != nullptr; });
  LoadDataCompleted = false;
  newUserData = std::make_unique<NewUserData>();
  for (const NewUserData::Part& part : newUserData->allServerData) {
    try {
      part.record->Init();
    } catch (const std::exception&) {
      engine::Log::Exception(part.name + ": " + engine::Log::CurrentException());
    }
  }
  LoadDataCompleted = true;
}

}  // namespace DataModule
