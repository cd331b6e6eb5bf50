#pragma once

#include "engine/base/Vec.h"
#include "game/data/records/EnemyBattleDataCofig.h"
#include "game/data/records/Enums.h"

namespace DataModule {

struct GlobalMainCityHouseInfo;
struct GlobalMapInfo;

// One tile of the main city.
struct UserTileData : UserDataBase {
  RECORD(UserTileData, UserDataBase);
  // Where it lies; see PositionKey.
  STORED(tileKey, std::string);
  STORED(tileTypeID, std::string);
  // Kind and number of the opponent.
  STORED_TEXTS(enemyType, enemyNumber);
  // Set by the map editor only.
  STORED(enemyCards, std::vector<std::string>);
  STORED(customCardId, std::string);
  // Made when the tile is first seen.
  STORED(enemyConfig, std::shared_ptr<EnemyBattleDataCofig>);
  STORED_TEXTS(buildModelId, enemyModelId);
  // 1 for the first lake or mountain, which counts as an unlocked tile.
  STORED(firstLakeOrMountain, int) = 0;
  STORED(tileState, E_MainCityTileState) = E_MainCityTileState::Default;
  // Wood.
  STORED(price, int) = 0;
  std::string talentId;

  UserTileData() = default;
  // A locked tile at its present price.
  explicit UserTileData(const GlobalMapInfo& info, bool isMapEditor = false);

  void UpdatePrice();
  // By the number of tiles that are unlocked.
  static int CalcUnlockPrice(int n);
  void TileUnLock();
  bool IsFirstLakeOrMountain() const { return firstLakeOrMountain == 1; }
  engine::Vec3 GetPosition() const;
};

// A tile of the older main city.
struct UserOutsiderHexData {
  RECORD(UserOutsiderHexData);
  STORED_TEXTS(key, talentId);
  // Wood.
  STORED(price, int) = 0;
  STORED(buildID, std::string);
  STORED(isOpen, bool) = false;

  void SetKey(float ori_x, float ori_y, float ori_z);
  engine::Vec3 GetPosition() const;
};

// A house on a tile.
struct UserFamilyData : UserDataBase {
  RECORD(UserFamilyData, UserDataBase);
  STORED_TEXTS(tileKey, configId, population, faction, iconId, name, timerKey, populationAddTime, adReduceTime,
               lastPopulationAddTime);

  UserFamilyData() = default;
  UserFamilyData(std::string tileKey, const GlobalMainCityHouseInfo& info);
};

}  // namespace DataModule
