/*
 * Builds the grid of tiles for the map editor, and counts, stores and toggles them as a whole.
 * CreateStart reads the stored map and makes the tiles, whose data is from then on what Save
 * writes and CheckChinUnLock counts. Until isComplete is set, Save does nothing.
 */
#include "game/devtools/mapeditor/GenerateMap.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneTemplate.h"
#include "game/data/DataManager.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/GlobalMainCityMapInfo.h"
#include "game/devtools/mapeditor/MapTileBehaviour.h"
#include "game/presentation/AssetsManager.h"

namespace GenerateMapEditer {

engine::Task<> GenerateMap::CreateStart() {
  const auto stored = GameModule::MapDataAsset::Load();
  if (!stored) co_return engine::Log::Error("The map can't be read: " + stored.Error());
  mapDataAsset = *stored;
  // A copy, so the shipped rows used in place of an empty map don't enter mapDataAsset until a
  // Save.
  std::vector<std::string> texts = mapDataAsset.mapData;
  if (texts.empty()) {
    for (const auto& row : DataModule::DataManager::GlobalInfo->mapInfos) texts.push_back(row.infos);
  }
  const auto known = MapSheet::Read(texts);
  if (!known) co_return engine::Log::Error("The map can't be read: " + known.Error());
  const auto base = co_await AssetsModule::AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(
      "04MetaGameBundle/Prefabs/Tile/TileBase");
  for (const engine::Vec3 place : MapSheet::Grid(tileSize, mapMapSizeX, mapMapSizeZ)) {
    engine::SceneObject* object = base->Instantiate(place, {}, &Object());
    auto* tile = object->Add<MapTileBehaviour>();
    const std::string key = DataModule::ToPositionKey(place);
    const auto own = known->find(key);
    // A place the texts don't mention gets a tile with nothing but its key set. Waiting for each
    // tile before the next keeps tiles_ in the grid's order.
    co_await tile->Init(own == known->end() ? MapTile{.tileKey = key} : own->second);
    tiles_.push_back(tile);
  }
  CheckChinUnLock();
  isComplete = true;
}

// The pointers lead into the live tiles, so the list is made afresh for each use and not kept.
std::vector<const MapTile*> GenerateMap::Data() const {
  std::vector<const MapTile*> data;
  for (const MapTileBehaviour* tile : tiles_) data.push_back(&tile->data);
  return data;
}

void GenerateMap::Save() {
  // With the tiles half made, writing would replace the stored map with a part of it.
  if (!isComplete) return;
  mapDataAsset.mapData = MapSheet::Write(Data());
  if (const auto saved = mapDataAsset.Save(); !saved) engine::Log::Error("The map can't be kept: " + saved.Error());
}

void GenerateMap::CheckChinUnLock() {
  counts = MapSheet::Count(Data(), tileSize);
}

std::string GenerateMap::CountsText() const {
  std::string text;
  for (const char* name :
       {"Hex",      "Mountain",  "Lake",         "Grass",  "Enemy",   "Citizen", "Forest",   "GrassBuild",
        "Atk",      "Hp",        "Gold",         "Church", "Tavern",  "Barrack", "Training", "VegetableStore",
        "Alchemy",  "MageTower", "PotionsTower", "Fort",   "Knights", "Foundry", "Farm",     "Exchange",
        "Fountain", "Bazaar",    "Pasture"}) {
    // Looks up without inserting, so a name that wasn't counted shows 0 and the lines keep their
    // places.
    const auto count = counts.find(name);
    text += std::string(name) + " " + std::to_string(count == counts.end() ? 0 : count->second) + "\n";
  }
  return text;
}

void GenerateMap::ChangeIsHaveName() {
  allData = !allData;
  // Each tile flips its own state; allData isn't handed to it.
  for (MapTileBehaviour* tile : tiles_) tile->SetShowName(!tile->ShowsName());
}

void GenerateMap::ShowTileLine() {
  // The limit lies between the two sizes, which makes the scale itself the switch: 1 is above
  // 0.985 and becomes 0.98, and 0.98 goes back to 1.
  constexpr float kLines = 0.985f, kSmaller = 0.98f;
  for (MapTileBehaviour* tile : tiles_) {
    tile->Object().SetLocalScale(tile->Object().LocalScale().x > kLines ? kSmaller : 1);
  }
}

}  // namespace GenerateMapEditer
