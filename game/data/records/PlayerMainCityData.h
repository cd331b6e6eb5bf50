#pragma once

#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/UserTileData.h"

namespace DataModule {

struct GlobalMainCityTitleInfo;

struct PlayerMainCityData : BFServerBaseData {
  RECORD(PlayerMainCityData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerMainCityData";
  // Talents of the main city by row; each begins at level 1.
  STORED_AS(playerTalentLevel, "ptl", engine::OrderedMap<std::string, int>);
  STORED_AS(HexDatas, "hds", SharedList<UserOutsiderHexData>);
  STORED(tileDatas, SharedList<UserTileData>);
  STORED(familyDatas, SharedList<UserFamilyData>);
  STORED(unLockTileNum, int) = 0;
  // The title's row; their ids are consecutive numbers.
  STORED(mainCityTitleId, std::string);
  // The wood spent on the older main city has been given back.
  STORED(isReturnWood, bool) = false;
  STORED(isOldUserUpdateMapData, bool) = false;
  // What the talents come to now.
  engine::OrderedMap<std::string, int> playerTalentNew;

  void Init() override;

  // The row of the present title; none when there is no such row.
  const GlobalMainCityTitleInfo* Title() const;
  // What the castle looks like; the first level without a title.
  int TitleLevel() const;
  // What stands for that where a city has no titles; 0 where it has.
  int castleLook = 0;
  // What the main tower deals (1001), has (1002) or pays (1003): what its title gives, until the city has added up its
  // buildings.
  int TowerWorth(std::string_view id) const;

  // Raises the title as far as the unlocked tiles allow. At the start it does so in silence.
  void CheckTitleUpdate(bool isInit);
  // A tile that is unlocked along with another one does not count.
  void TileUnLock(std::string_view tileKey, bool isChinUnLock);
  // All at level 1.
  void ClearTalentLv();

 private:
  void ReadOver(const Read& read) override;
  int CountUnlockedTiles() const;
  bool RaiseTitle(bool isInit);
};

}  // namespace DataModule
