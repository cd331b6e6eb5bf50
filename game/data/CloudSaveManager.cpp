#include "game/data/CloudSaveManager.h"

#include "engine/base/Clock.h"
#include "engine/json/Json.h"
#include "engine/storage/Files.h"
#include "game/data/DataManager.h"
#include "game/data/SaveManager.h"
#include "game/data/records/BFServerBaseData.h"

namespace SDKModule {

engine::Task<> CloudSaveManager::Init() {
  initSuccess = true;
  co_return;
}

void CloudSaveManager::SaveData(std::string_view recordName) {
  lastRegisterSaveDataTime_ = 0;
  if (std::find(waitSaveData_.begin(), waitSaveData_.end(), recordName) == waitSaveData_.end()) {
    waitSaveData_.emplace_back(recordName);
  }
}

void CloudSaveManager::OnTick() {
  constexpr float kQuiet = 1, kLongest = 3;
  if (waitSaveData_.empty()) return;
  saveDataCurrentInter_ += engine::Clock::DeltaTime();
  lastRegisterSaveDataTime_ += engine::Clock::DeltaTime();
  if (lastRegisterSaveDataTime_ > kQuiet || saveDataCurrentInter_ > kLongest) ExecuteSaveData();
}

void CloudSaveManager::ExecuteSaveData() {
  saveDataCurrentInter_ = lastRegisterSaveDataTime_ = 0;
  const DataModule::NewUserData* records = DataModule::DataManager::Instance().newUserData.get();
  for (const std::string& name : std::exchange(waitSaveData_, {})) {
    const auto* part = records ? records->Find(name) : nullptr;
    if (!part) continue;
    part->record->lastSaveDataDate = engine::DateTime::UtcNow();
    SaveManager::Instance().SaveData(part->name, engine::WriteJson(*part->type, part->record));
  }
}

void CloudSaveManager::ForceSaveAllPendingData() {
  ExecuteSaveData();
  engine::Files::Finish();
}

}  // namespace SDKModule
