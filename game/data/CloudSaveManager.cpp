#include "game/data/CloudSaveManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/json/Json.h"
#include "engine/storage/Files.h"
#include "engine/task/Completion.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/data/BFDataConfigurator.h"
#include "game/data/DataManager.h"
#include "game/data/SaveManager.h"
#include "game/data/records/BFServerBaseData.h"

namespace SDKModule {

engine::Task<> CloudSaveManager::Init() {
  auto* backend = Zandor::Nakama::Managers::NakamaManager::Instance();
  if (!backend) throw engine::InvalidOperation("the start scene has no NakamaManager");
  engine::Completion<> loaded;
  backend->StartServer(std::make_shared<DataModule::BFDataConfigurator>(), [loaded]() mutable { loaded.Set(); });
  co_await loaded;
  initSuccess = !reInit;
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
    part->record->Save();
    SaveManager::Instance().SaveData(part->name, engine::WriteJson(*part->type, part->record));
  }
}

void CloudSaveManager::ForceSaveAllPendingData() {
  ExecuteSaveData();
  // The copy that is read at the next start is written in batches; the program may end before the next one.
  if (auto* backend = Zandor::Nakama::Managers::NakamaManager::Instance()) backend->SavePendingData();
  engine::Files::Finish();
}

}  // namespace SDKModule
