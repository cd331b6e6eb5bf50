#pragma once

#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// One text file for each key, in the folder "SaveInfo" of the player's folder.
class SaveManager : public ToolModule::ManagerBase<SaveManager> {
 public:
  engine::Task<> Init() override;

  // Does not wait for the disk.
  void SaveData(std::string_view key, std::shared_ptr<const std::string> value);
  void SaveData(std::string_view key, std::string value) {
    SaveData(key, std::make_shared<const std::string>(std::move(value)));
  }
  // Empty when nothing is saved under the key, or when it can't be read.
  std::string GetData(std::string_view key);
  static std::string GetFilePath(std::string_view key);
  // A file that comes with the program; empty when there is none of this name.
  std::string TestGetData(std::string_view key);
  void DeleteAllLocalData();
};

}  // namespace SDKModule
