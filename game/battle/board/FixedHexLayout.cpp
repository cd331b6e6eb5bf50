/*
 * Turns a training row into a board layout and answers, place by place, what that layout
 * prescribes.
 */
#include "game/battle/board/FixedHexLayout.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/battle/board/BoardMap.h"
#include "game/data/tables/GlobalTrainingMapInfo.h"

namespace GameModule {

using DataModule::MapType;

FixedHexLayout FixedHexLayout::Read(const DataModule::GlobalTrainingMapInfo& row, std::string_view hexConfigs) {
  FixedHexLayout layout{.mainTowerPos = row.mainTowerPos,
                        .hexes = DataModule::TrainingHexConfig::Parse(hexConfigs),
                        .cameraLimitBounds = row.cameraLimitBounds,
                        .dragonKnightConfig = row.dragonKnightConfig};
  // A name that matches none of these, upper or lower case aside, leaves mapShape empty.
  for (const MapType shape : {MapType::RectangleMap, MapType::BridgeMap, MapType::CircleMap}) {
    if (engine::EqualIgnoringCase(row.mapShape, engine::EnumName(shape))) layout.mapShape = shape;
  }
  return layout;
}

const DataModule::TrainingHexConfig* FixedHexLayout::Find(engine::Vec3 position) const {
  const auto found =
      std::find_if(hexes.rbegin(), hexes.rend(), [&](const auto& hex) { return hex.position == position; });
  // Points into hexes, so it holds only while that list is unchanged.
  return found == hexes.rend() ? nullptr : &*found;
}

bool FixedHexLayout::BringsDragonKnight(engine::Vec3 position) const {
  const std::string_view config = engine::Trim(dragonKnightConfig);
  if (!engine::EqualIgnoringCase(config.substr(0, 4), "TRUE")) return false;
  // In "TRUE:0,0,2" the places start at index 5, and a tile at (0, 0.4, 2) matches because its
  // height is dropped. "TRUE:" with nothing after it still means every place.
  if (config.size() < 6 || config[4] != ':') return true;
  const auto places = BoardMap::ReadPositions(config.substr(5));
  return std::find(places.begin(), places.end(), engine::Vec3{position.x, 0, position.z}) != places.end();
}

}  // namespace GameModule
