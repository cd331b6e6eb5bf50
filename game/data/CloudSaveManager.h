#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/ClassName.h"
#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// Saves the player's records: a second after the last request, or at the latest three seconds after the first.
class CloudSaveManager : public ToolModule::ManagerBase<CloudSaveManager> {
 public:
  engine::Task<> Init() override;
  // False after Init when the account has changed and the game must start anew.
  bool initSuccess = false;
  // Set when the backend layer has changed the account.
  bool reInit = false;

  template <class T>
  void SaveData() {
    SaveData(engine::ClassName<T>());
  }
  void SaveData(std::string_view recordName);
  // At once, and on the disk when it returns: the program may end next.
  void ForceSaveAllPendingData();

  void OnTick() override;

 private:
  void ExecuteSaveData();

  std::vector<std::string> waitSaveData_;
  float saveDataCurrentInter_ = 0, lastRegisterSaveDataTime_ = 0;
};

}  // namespace SDKModule
