#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace Zandor::Nakama::Data {
struct RecordType;
}

// The player's records, in the order in which they are made ready.
#define PLAYER_RECORDS(RECORD)                             \
  RECORD(PlayerMainCityData, playerMainCityData)           \
  RECORD(PlayerCardData, playerCardData)                   \
  RECORD(PlayerShopData, playerShopData)                   \
  RECORD(PlayerArenaData, playerArenaData)                 \
  RECORD(PlayerRankData, playerRankData)                   \
  RECORD(PlayerResourceData, playerResourcesData)          \
  RECORD(PlayerChestData, playerChestData)                 \
  RECORD(PlayerAdData, playerAdData)                       \
  RECORD(PlayerArtifactData, playerArtifactData)           \
  RECORD(PlayerCustomizationData, playerCustomizationData) \
  RECORD(PlayerCoreData, playerCoreData)                   \
  RECORD(PlayerGuideData, playerGuideData)                 \
  RECORD(PlayerTimeData, playerTimeData)

namespace DataModule {

class BFServerBaseData;
#define PLAYER_RECORD(Type, field) struct Type;
PLAYER_RECORDS(PLAYER_RECORD)
#undef PLAYER_RECORD

// The player's saved state, one record for each part of it. Records are changed in place and then handed to
// CloudSaveManager::SaveData. The backend layer owns them and keeps its copies.
class NewUserData {
 public:
  NewUserData();
  ~NewUserData();
  // Repairs every record. One that fails does not hold up the others.
  void InitData();

#define PLAYER_RECORD(Type, field) const std::shared_ptr<Type> field;
  PLAYER_RECORDS(PLAYER_RECORD)
#undef PLAYER_RECORD

  struct Part {
    // "DataModule.PlayerCoreData", as its own file is named.
    std::string name;
    BFServerBaseData* record;
    const Zandor::Nakama::Data::RecordType* type;
  };
  const std::vector<Part> allServerData;
  // By what it is saved as; null when there is no such record.
  const Part* Find(std::string_view savedAs) const;
};

}  // namespace DataModule
