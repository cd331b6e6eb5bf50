#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Vec.h"
#include "game/data/tables/Enums.h"

namespace DataModule {

// One fixed tile of a training or guided battle.
struct TrainingHexConfig {
  engine::Vec3 position;
  HexType hexType = HexType::resources;
  Quality quality = Quality::OneStar;
  // Card that the tile yields; empty for a drawn one.
  std::string fixedCardId;
  // The tile stays locked until this id is told; empty for none.
  std::string endTriggerEventId;
  bool isLegendaryTile = false;

  // "place:kind:quality[:card[:event]];…". Entries without a place of three numbers, a kind and a quality are passed
  // over; unknown words mean a one-star resource tile.
  static std::vector<TrainingHexConfig> Parse(std::string_view layout);
};

}  // namespace DataModule
