#pragma once

#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Result.h"
#include "engine/base/Vec.h"

namespace GenerateMapEditer {

// What one tile of the city's land holds. What was never set is not written.
struct MapTile {
  std::string tileKey, tileTypeID = "10001";
  std::string humanType = "0", humanNumber = "0";
  std::optional<std::vector<std::string>> enemyCards;
  std::optional<std::string> enemyModelId, buildModelId, eventType;

  bool IsBlocking() const { return tileTypeID == "10003" || tileTypeID == "10004"; }
  bool IsEnemy() const { return tileTypeID == "20001"; }
  bool IsCitizen() const { return tileTypeID == "30001"; }
};

// The land as the editor reads and writes it: texts of JSON, each a list of up to 101 tiles, which go into the rows of
// GlobalMainCityMapInfo.
struct MapSheet {
  // All places of the grid around the middle, ring after ring.
  static std::vector<engine::Vec3> Grid(float tileSize, float halfX, float halfZ);
  // Left up, up, right up, right down, down, left down.
  static std::vector<engine::Vec3> Around(engine::Vec3 place, float tileSize);

  // By their keys. Fails for a text that is no list of tiles, and for two tiles in one place.
  static engine::Result<std::map<std::string, MapTile>> Read(const std::vector<std::string>& texts);
  static std::vector<std::string> Write(const std::vector<const MapTile*>& tiles);

  // How many tiles there are of each kind, and buildings of each kind, by the names that the editor shows.
  using Counts = std::map<std::string, int>;
  // The counter of a type of tile, and of a building; empty for one without.
  static std::string CounterOfType(const std::string& tileTypeID);
  static std::string CounterOfBuilding(const std::string& buildModelId);
  // What the building gives: "Atk", "Hp", "Gold", or "GrassBuild" for anything else.
  static std::string ClassOfBuilding(const std::string& buildModelId);
  // A building comes or goes. Until the next count it is in no class if it gives anything else.
  static void Change(Counts& counts, const std::string& buildModelId, int change);
  // Neighbouring mountains or lakes count as one in "Hex".
  static Counts Count(const std::vector<const MapTile*>& tiles, float tileSize);
};

}  // namespace GenerateMapEditer
