/*
 * Lays out the hexagonal places of the land, turns tiles from JSON texts into MapTile values and
 * back, and counts them under named counters. The functions share no changing state; places and
 * tiles are matched by position key, so Grid and Count both rely on Around rounding a place the
 * same way. Count starts from nothing, while Change moves existing counts by one building. Sorting
 * buildings into classes reads the rows of DataManager::GlobalInfo, which must be there by then.
 */
#include "game/devtools/mapeditor/MapSheet.h"

#include <algorithm>
#include <deque>
#include <set>

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/json/JsonValue.h"
#include "game/data/DataManager.h"
#include "game/data/records/PositionKey.h"
#include "game/data/tables/GlobalMainCityBuildTalentInfo.h"

namespace GenerateMapEditer {

using DataModule::FromPositionKey;
using DataModule::ToPositionKey;
using engine::JsonValue;
using engine::Vec3;

// --- The grid

static float Rounded(float value) {
  // Position keys are made from these values, so the leftovers of adding and subtracting have to
  // go. Anything this near to zero, minus zero included, gives plain 0; the rest keeps two
  // decimals, so 1.7320508 becomes 1.73.
  constexpr float kNothing = 1e-6f;
  return std::abs(value) < kNothing ? 0 : engine::RoundHalfEven(value * 100) / 100;
}

std::vector<Vec3> MapSheet::Around(Vec3 place, float tileSize) {
  // With tileSize as the distance from a tile's middle to its flat side, this is √3 times as much,
  // which puts all six neighbours 2 * tileSize away: for 1, √(1.732² + 1²) = 2.
  const float aside = tileSize / 1.7320508f * 3;
  std::vector<Vec3> around;
  for (const Vec3 step : {Vec3{-aside, 0, tileSize}, Vec3{0, 0, 2 * tileSize}, Vec3{aside, 0, tileSize},
                          Vec3{aside, 0, -tileSize}, Vec3{0, 0, -2 * tileSize}, Vec3{-aside, 0, -tileSize}}) {
    around.push_back({Rounded(place.x + step.x), place.y, Rounded(place.z + step.z)});
  }
  return around;
}

// Walks outward breadth first from the middle, which is in the result whatever the limits. Places
// beyond them are neither kept nor walked through. With tileSize 1 and both halves 2 this gives 7
// places, since the second ring already lies at x 3.46 or at z 3 and more.
std::vector<Vec3> MapSheet::Grid(float tileSize, float halfX, float halfZ) {
  std::vector<Vec3> places;
  std::set<std::string> known{ToPositionKey({})};
  std::deque<Vec3> waiting{{}};
  while (!waiting.empty()) {
    places.push_back(waiting.front());
    waiting.pop_front();
    for (const Vec3 next : Around(places.back(), tileSize)) {
      const bool inside = std::abs(next.x) <= halfX && std::abs(next.z) <= halfZ;
      // A place is marked when it is queued, not when it is taken out; otherwise two of its
      // neighbours could queue it twice.
      if (inside && known.insert(ToPositionKey(next)).second) waiting.push_back(next);
    }
  }
  return places;
}

// --- Texts

engine::Result<std::map<std::string, MapTile>> MapSheet::Read(const std::vector<std::string>& texts) {
  std::map<std::string, MapTile> tiles;
  for (const std::string& text : texts) {
    const auto read = JsonValue::Parse(text);
    if (!read) return engine::Failure{read.Error()};
    const auto* list = read->AsList();
    if (!list) return engine::Failure{"A piece of the map is no list of tiles."};
    for (const JsonValue& each : *list) {
      const auto own = [&](const char* member) {
        // A missing member stays unset instead of becoming an empty text, so that Write leaves it
        // out again.
        return each[member].IsNull() ? std::nullopt : std::optional(each[member].ToText());
      };
      MapTile tile{.tileKey = each["tileKey"].ToText()};
      const auto type = engine::ParsePlainInt(each["tileTypeID"].ToText());
      // A type that is no number leaves the default "10001". This has to come before the
      // inhabitants, whose rules ask IsEnemy and IsCitizen.
      if (type) tile.tileTypeID = std::to_string(*type);
      const std::string inhabitants = each["tileHumanData"].ToText();
      const auto parts = engine::Split(inhabitants, '_');
      tile.humanType = parts[0];
      tile.humanNumber = parts.size() > 1 ? parts[1] : "";
      // For enemies and citizens the number "0" is replaced by "3", and an enemy ends up with type
      // "1" in any case: "0_0" becomes "1_3" for an enemy and "2_3" for a citizen.
      if ((tile.IsEnemy() || tile.IsCitizen()) && tile.humanNumber == "0") tile.humanType = "2", tile.humanNumber = "3";
      if (tile.IsEnemy()) tile.humanType = "1";
      if (const auto* cards = each["tileCards"].AsList()) {
        tile.enemyCards.emplace();
        for (const JsonValue& card : *cards) tile.enemyCards->push_back(card.ToText());
      }
      tile.enemyModelId = own("enemyModelId");
      tile.buildModelId = own("buildModelId");
      tile.eventType = own("eventType");
      // Copied because the tile is moved away in the next statement, while the message still needs
      // its key.
      const std::string key = tile.tileKey;
      if (!tiles.emplace(key, std::move(tile)).second) return engine::Failure{"Two tiles lie at " + key + "."};
    }
  }
  return tiles;
}

std::vector<std::string> MapSheet::Write(const std::vector<const MapTile*>& tiles) {
  constexpr std::size_t kPiece = 101;
  std::vector<std::string> texts;
  JsonValue::List piece;
  // Hands over the piece and leaves an empty one behind. 250 tiles give texts of 101, 101 and 48;
  // 202 give two, as the last call finds nothing left.
  const auto end = [&] {
    if (!piece.empty()) texts.push_back(JsonValue(std::exchange(piece, {})).Write());
  };
  for (const MapTile* tile : tiles) {
    JsonValue::Object written{{"tileKey", tile->tileKey},
                              {"tileTypeID", tile->tileTypeID},
                              {"tileHumanData", tile->humanType + "_" + tile->humanNumber}};
    if (tile->enemyCards) {
      // The game looks at the first one only.
      JsonValue::List cards;
      if (!tile->enemyCards->empty()) {
        for (const auto card : engine::Split(tile->enemyCards->front(), ',')) cards.push_back(card);
      }
      written.Set("tileCards", std::move(cards));
    }
    if (tile->enemyModelId) written.Set("enemyModelId", *tile->enemyModelId);
    if (tile->buildModelId) written.Set("buildModelId", *tile->buildModelId);
    if (tile->eventType) written.Set("eventType", *tile->eventType);
    piece.push_back(std::move(written));
    if (piece.size() == kPiece) end();
  }
  end();
  return texts;
}

// --- Counts

std::string MapSheet::CounterOfType(const std::string& tileTypeID) {
  static const std::map<std::string, std::string> names{{"10001", "Grass"}, {"10002", "Grass"}, {"10003", "Mountain"},
                                                        {"10004", "Lake"},  {"20001", "Enemy"}, {"30001", "Citizen"},
                                                        {"30002", "Forest"}};
  const auto found = names.find(tileTypeID);
  return found == names.end() ? std::string() : found->second;
}

std::string MapSheet::CounterOfBuilding(const std::string& buildModelId) {
  static const std::map<std::string, std::string> names{
      {"1016", "Church"},         {"1017", "Tavern"},   {"1018", "Barrack"},   {"1019", "Training"},
      {"1022", "VegetableStore"}, {"1023", "Alchemy"},  {"1025", "MageTower"}, {"1026", "PotionsTower"},
      {"1027", "Fort"},           {"1028", "Knights"},  {"1029", "Foundry"},   {"1030", "Farm"},
      {"1031", "Exchange"},       {"1032", "Fountain"}, {"1033", "Bazaar"},    {"1034", "Pasture"}};
  const auto found = names.find(buildModelId);
  return found == names.end() ? std::string() : found->second;
}

// Null for a building without a row. The pointer leads into the table itself, so it is good only
// while the rows stay as they are.
static const DataModule::GlobalMainCityBuildTalentInfo* RowOf(const std::string& buildModelId) {
  const auto& rows = DataModule::DataManager::GlobalInfo->mainCityTalentInfos;
  const auto row = std::ranges::find(rows, buildModelId, &DataModule::GlobalMainCityBuildTalentInfo::assetInfoId);
  return row == rows.end() ? nullptr : &*row;
}

std::string MapSheet::ClassOfBuilding(const std::string& buildModelId) {
  const auto* row = RowOf(buildModelId);
  const std::string_view type = row ? std::string_view(row->buildType) : "";
  return type == "1001" ? "Atk" : type == "1002" ? "Hp" : type == "1003" ? "Gold" : "GrassBuild";
}

// An id without a row, the empty one included, counts as "GrassBuild" and under no name of its
// own. Putting up a first building of type "1001" thus takes one from "GrassBuild" with the first
// call and adds one to "Atk" with the second.
void MapSheet::Change(Counts& counts, const std::string& buildModelId, int change) {
  const std::string kind = ClassOfBuilding(buildModelId), own = CounterOfBuilding(buildModelId);
  const bool isKnown = RowOf(buildModelId);
  if (!isKnown || kind != "GrassBuild") counts[kind] += change;
  if (isKnown && !own.empty()) counts[own] += change;
}

MapSheet::Counts MapSheet::Count(const std::vector<const MapTile*>& tiles, float tileSize) {
  Counts counts;
  std::map<std::string, const MapTile*> byKey;
  for (const MapTile* tile : tiles) byKey[tile->tileKey] = tile;
  std::set<const MapTile*> seen;
  for (const MapTile* tile : tiles) {
    const std::string building = tile->buildModelId.value_or("");
    // A type or building without a counter lands under the empty name, which is erased at the end.
    ++counts[CounterOfType(tile->tileTypeID)];
    if (!tile->IsBlocking() && !tile->IsEnemy()) ++counts[ClassOfBuilding(building)];
    ++counts[CounterOfBuilding(building)];
    bool isNew = true;
    if (tile->IsBlocking()) {
      for (const Vec3 place : Around(FromPositionKey(tile->tileKey), tileSize)) {
        const auto next = byKey.find(ToPositionKey(place));
        // A mountain or lake adds to "Hex" unless a neighbour of the same type came earlier in the
        // list: three mountains listed along a row add 1, a lake beside them adds its own.
        isNew &= next == byKey.end() || next->second->tileTypeID != tile->tileTypeID || !seen.contains(next->second);
      }
      seen.insert(tile);
    }
    counts["Hex"] += isNew;
  }
  counts.erase("");
  return counts;
}

}  // namespace GenerateMapEditer
