#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {
struct JsonType;
}

namespace DataModule {

class BFServerBaseData;
struct PlayerCoreData;
struct PlayerGuideData;
struct PlayerTimeData;

// The player's saved state, one record for each part of it. Records are changed in place and then handed to
// CloudSaveManager::SaveData. The backend layer owns them and keeps its copies.
class NewUserData {
 public:
  NewUserData();
  ~NewUserData();

  const std::shared_ptr<PlayerCoreData> playerCoreData;
  const std::shared_ptr<PlayerGuideData> playerGuideData;
  const std::shared_ptr<PlayerTimeData> playerTimeData;

  struct Part {
    // The record's full class name, under which it is saved.
    std::string name;
    BFServerBaseData* record;
    const engine::JsonType* type;
  };
  // In the order in which they are made ready.
  const std::vector<Part> allServerData;
  // Null when there is no such record.
  const Part* Find(std::string_view name) const;
};

}  // namespace DataModule
