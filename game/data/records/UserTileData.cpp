/*
 * Builds the tiles and houses of the main city from table rows, and prices a tile by how many are
 * already unlocked. The price is a stored snapshot, so UpdatePrice has to run again once that
 * number changes. Positions are kept as text keys and turned back into vectors on request.
 */
#include "game/data/records/UserTileData.h"

#include "engine/base/Dice.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/GlobalMainCityHouseInfo.h"
#include "game/data/time/TimeManager.h"

namespace DataModule {

RECORD_TABLES(UserTileData, UserOutsiderHexData, UserFamilyData);

UserTileData::UserTileData(const GlobalMapInfo& info, bool isMapEditor)
    : tileKey(info.tileKey),
      tileTypeID(info.tileTypeID),
      buildModelId(info.buildModelId),
      enemyModelId(info.enemyModelId),
      tileState(E_MainCityTileState::Lock) {
  if (!info.tileCards.empty()) customCardId = info.tileCards.front();
  if (isMapEditor) enemyCards = info.tileCards;
  if (!ToolModule::StringTool::IsNullOrEmpty(info.tileHumanData)) {
    // Kind and number are joined by an underscore: "a_3" gives enemyType "a" and enemyNumber "3".
    // Without an underscore the number stays empty.
    const std::vector<std::string_view> parts = engine::Split(info.tileHumanData, '_');
    enemyType = parts[0];
    if (parts.size() > 1) enemyNumber = parts[1];
  }
  UpdatePrice();
}

void UserTileData::UpdatePrice() {
  const auto& records = DataManager::newUserData;
  // Without the player's records or their city data the price keeps its value, which is 0 for a
  // new tile.
  if (records && records->playerMainCityData) price = CalcUnlockPrice(records->playerMainCityData->unLockTileNum);
}

int UserTileData::CalcUnlockPrice(int n) {
  const float count = static_cast<float>(n);
  // The square term makes later tiles dearer: 15 unlocked tiles give 75 + 22.5, rounded down to
  // 97.
  return engine::FloorToInt(5 * count + 0.1f * count * count);
}

void UserTileData::TileUnLock() {
  constexpr std::string_view kEvent = "20001";
  tileState = tileTypeID == kEvent ? E_MainCityTileState::HasEvent : E_MainCityTileState::HadBuilt;
}

engine::Vec3 UserTileData::GetPosition() const {
  return FromPositionKey(tileKey);
}

void UserOutsiderHexData::SetKey(float ori_x, float ori_y, float ori_z) {
  key = ToPositionKey({ori_x, ori_y, ori_z});
}
engine::Vec3 UserOutsiderHexData::GetPosition() const {
  return FromPositionKey(key);
}

UserFamilyData::UserFamilyData(std::string tileKey, const GlobalMainCityHouseInfo& info)
    : tileKey(std::move(tileKey)),
      configId(info.id),
      population(std::to_string(info.defaultPopulation)),
      faction(info.faction),
      iconId(std::to_string(engine::Dice::Shared().RangeInclusive(1, 2))),
      name(info.name),
      populationAddTime("0"),
      adReduceTime("0"),
      lastPopulationAddTime(std::to_string(TimeModule::TimeManager::Instance().GetNetworkTime().ToUnix())) {
  // Needs this->tileKey, since the parameter of the same name hides the member and was already
  // moved from in the initializer list. It is set in the body, once tileKey and configId both hold
  // their values.
  timerKey = "NewMainCityTimer" + this->tileKey + "-" + configId;
}

}  // namespace DataModule
