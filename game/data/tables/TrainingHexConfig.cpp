/*
 * Reads the fixed tiles of a battle from one line of text, split by semicolons into tiles, by
 * colons into fields and by commas into coordinates. Fields beyond the fifth are ignored.
 */
#include "game/data/tables/TrainingHexConfig.h"

#include "engine/base/Text.h"
#include "game/core/tools/StringTool.h"

namespace DataModule {

namespace {
// By name in any case; the first value for anything else.
template <class E>
E Named(std::string_view text) {
  for (const auto& [name, value] : engine::EnumNames::Of<E>().All())
    if (engine::EqualIgnoringCase(name, text)) return static_cast<E>(value);
  return E{};
}
}  // namespace

std::vector<TrainingHexConfig> TrainingHexConfig::Parse(std::string_view layout) {
  std::vector<TrainingHexConfig> tiles;
  for (const auto entry : engine::Split(layout, ';')) {
    const auto parts = engine::Split(entry, ':');
    const auto place = engine::Split(parts[0], ',');
    if (parts.size() < 3 || place.size() != 3) continue;
    using ToolModule::StringTool::ToFloat;
    TrainingHexConfig& tile = tiles.emplace_back();
    tile.position = {ToFloat(place[0]), ToFloat(place[1]), ToFloat(place[2])};
    tile.isLegendaryTile = engine::EqualIgnoringCase(parts[1], "LegendaryTile");
    // LegendaryTile is no hex type but a mark on a barracks tile. For example,
    // "0,1,2:LegendaryTile:UnCharted:c7" gives a legendary barracks at (0, 1, 2) with card c7, no
    // event, and three stars through the next rule but one.
    tile.hexType = tile.isLegendaryTile ? HexType::barracks : Named<HexType>(parts[1]);
    tile.quality = Named<Quality>(parts[2]);
    if (tile.isLegendaryTile && tile.quality == Quality::UnCharted) tile.quality = Quality::ThreeStar;
    if (parts.size() > 3) tile.fixedCardId = parts[3];
    if (parts.size() > 4) tile.endTriggerEventId = parts[4];
  }
  return tiles;
}

}  // namespace DataModule
