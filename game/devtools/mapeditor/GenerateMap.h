#pragma once

#include <map>
#include <string>
#include <vector>

#include "game/battle/board/MapDataAsset.h"
#include "game/core/startup/ManagerBase.h"
#include "game/devtools/mapeditor/MapSheet.h"

namespace GenerateMapEditer {

class MapTileBehaviour;

// The land of the main city on a table: a tile for each place of the grid, and what all of them hold together. The
// shipped land is what one begins with.
class GenerateMap : public ToolModule::ManagerBase<GenerateMap> {
 public:
  engine::Task<> Init() override { co_return; }

  // Makes the tiles, one after the other.
  engine::Task<> CreateStart();
  // They all stand. Nothing is painted or stored before.
  bool isComplete = false;

  float tileSize = 1, mapMapSizeX = 20, mapMapSizeZ = 20;
  // In the order in which they are written.
  const std::vector<MapTileBehaviour*>& Tiles() const { return tiles_; }

  // What the next stroke paints.
  std::string currentDraw = "10001", currentDrawBuild = "1016";
  // What was last given to a camp and to citizens: new ones begin with it.
  std::pair<std::string, std::string> enemyCache, cityzenCache;

  GameModule::MapDataAsset mapDataAsset;
  void Save();

  // By name, as MapSheet counts. Changes come one by one; the recount tells them anew.
  MapSheet::Counts counts;
  void CheckChinUnLock();
  std::string CountsText() const;

  // The tiles' names, and the counts beside the map.
  void ChangeIsHaveName();
  bool allData = true;
  // Thin gaps between the tiles, or none.
  void ShowTileLine();

 private:
  std::vector<const MapTile*> Data() const;

  std::vector<MapTileBehaviour*> tiles_;
};

}  // namespace GenerateMapEditer
