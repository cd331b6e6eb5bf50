/*
 * Keeps the title of the main city in step with the number of unlocked tiles. Init fills in
 * missing talent levels and the tile count, then checks the title; later TileUnLock raises the
 * count and checks again. The title in turn supplies the castle's level and the tower's values
 * wherever nothing more specific is set.
 */
#include "game/data/records/PlayerMainCityData.h"

#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/StringTool.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/DataManager.h"
#include "game/data/records/KeepKnown.h"
#include "game/data/tables/GlobalMainCityTitleInfo.h"
#include "game/data/tables/GlobalTalentFormulasInfo.h"
#include "game/meta/shop/FundManager.h"

namespace DataModule {

using EventModule::EventManager;
using StrConstants::Events;
using ToolModule::TimeLine;
using ToolModule::StringTool::ToInt;

RECORD_TABLES(PlayerMainCityData);

void PlayerMainCityData::ReadOver(const Read& read) {
  const KeepKnown tiles(tileDatas, &UserTileData::tileKey);
  const KeepKnown houses(familyDatas, &UserFamilyData::tileKey);
  read();
}

void PlayerMainCityData::Init() {
  if (playerTalentLevel.empty()) ClearTalentLv();
  TimeLine("周边玩法等级判断完成_");
  // Zero is taken as not counted yet. The title check compares this number, so the count has to
  // come first.
  if (unLockTileNum == 0) unLockTileNum = CountUnlockedTiles();
  TimeLine("周边玩法解锁格子数判断完成_");
  CheckTitleUpdate(true);
}

const GlobalMainCityTitleInfo* PlayerMainCityData::Title() const {
  return DataManager::GlobalInfo->mainCityTitleInfos.Find(mainCityTitleId);
}

int PlayerMainCityData::TitleLevel() const {
  const GlobalMainCityTitleInfo* title = Title();
  return castleLook > 0 ? castleLook : title ? title->titleLevel : 1;
}

int PlayerMainCityData::TowerWorth(std::string_view id) const {
  // A value worked out by the city goes before the title's. Without either the answer is 1; an id
  // other than 1001 and 1002 gets the title's gold.
  if (const int* value = playerTalentNew.Find(id)) return *value;
  const auto* title = Title();
  return !title ? 1 : id == "1001" ? title->attack : id == "1002" ? title->hp : title->gold;
}

int PlayerMainCityData::CountUnlockedTiles() const {
  using StrConstants::TileType;
  return static_cast<int>(std::ranges::count_if(tileDatas, [&](const auto& tile) {
    // Lakes and mountains count only where IsFirstLakeOrMountain says so; other tiles count once
    // they are not locked.
    const bool isGround =
        tile->tileTypeID != TileType::TileNatureLake && tile->tileTypeID != TileType::TileNatureMountains;
    return tile->tileState != E_MainCityTileState::Lock && (isGround || tile->IsFirstLakeOrMountain());
  }));
}

void PlayerMainCityData::CheckTitleUpdate(bool isInit) {
  bool raised = false;
  // Each pass raises the title by one row at most. With tiles enough for two more titles there are
  // three passes, and only the last, which raises nothing, sends UpdateMainCityLevel. That event
  // is sent at the start too.
  do {
    raised = RaiseTitle(isInit);
    if (!raised) EventManager::Instance().TriggerEvent(Events::UpdateMainCityLevel);
    if (isInit) TimeLine("周边玩法称号等级逻辑判断完成_");
  } while (raised);
}

bool PlayerMainCityData::RaiseTitle(bool isInit) {
  const auto& titles = DataManager::GlobalInfo->mainCityTitleInfos;
  if (titles.empty()) return false;
  if (ToolModule::StringTool::IsNullOrEmpty(mainCityTitleId)) mainCityTitleId = titles[0].id;
  // After "1003" comes "1004"; where that row is missing, the title stays.
  const GlobalMainCityTitleInfo* next = titles.Find(std::to_string(ToInt(mainCityTitleId) + 1));
  if (!next || unLockTileNum < next->hexLevel) return false;
  // Set before the event, so that listeners find the new title.
  mainCityTitleId = next->id;
  if (!isInit) {
    auto& funds = GameModule::FundManager::Instance();
    // Adds only the difference: at activity 3 a title of level 5 adds 2.
    funds.AddActivity(FundType::MainCityPass, next->titleLevel - funds.GetActivity(FundType::MainCityPass));
    EventManager::Instance().TriggerEvent(Events::MainCityLevelUp);
  }
  return true;
}

void PlayerMainCityData::TileUnLock(std::string_view tileKey, bool isChinUnLock) {
  const auto tile = std::ranges::find_if(tileDatas, [&](const auto& each) { return each->tileKey == tileKey; });
  if (tile != tileDatas.end()) (*tile)->TileUnLock();
  if (isChinUnLock) return;
  ++unLockTileNum;
  CheckTitleUpdate(false);
}

void PlayerMainCityData::ClearTalentLv() {
  // Also drops talents whose rows are no longer in the table.
  playerTalentLevel.clear();
  for (const GlobalTalentFormulasInfo& info : DataManager::GlobalInfo->talentFormulasInfos) {
    playerTalentLevel.Set(info.id, 1);
  }
}

}  // namespace DataModule
