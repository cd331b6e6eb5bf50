#pragma once

#include <memory>

#include "game/core/startup/ManagerBase.h"
#include "game/data/NewUserData.h"

namespace DataModule {

class GlobalInfo;

// Owns the configuration tables and the player's records.
class DataManager : public ToolModule::ManagerBase<DataManager> {
 public:
  DataManager();
  ~DataManager() override;
  engine::Task<> Init() override;
  // The configuration tables.
  engine::Task<> LoadConfig();
  // The player's records; waits for the tables.
  engine::Task<> LoadData();

  bool LoadDataCompleted = false;
  // None until LoadConfig is done.
  std::unique_ptr<DataModule::GlobalInfo> GlobalInfo;
  // None until LoadData has begun.
  std::unique_ptr<NewUserData> newUserData;
};

}  // namespace DataModule
