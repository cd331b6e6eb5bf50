// Counts the steps that lead units through walls that stand against them.
#pragma once

#include "game/battle/board/HexSides.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"

namespace kit {

class Crossings {
 public:
  // Where a unit of this number stands now.
  void Note(std::size_t unit, engine::Vec3 position, GameModule::HexMoveCamp camp) {
    using namespace GameModule;
    if (unit >= places_.size()) places_.resize(unit + 1, HexCoordAt(position));
    const HexCoord from = std::exchange(places_[unit], HexCoordAt(position)), to = places_[unit];
    const auto& paths = HexPathRuntimeService::Instance();
    for (const WallType side : HexSides::Links) {
      count += from + Across(side) == to &&
               (paths.IsWallStillEnemy({from, side}, camp) || paths.IsWallStillEnemy({to, Opposite(side)}, camp));
    }
  }
  int count = 0;

 private:
  std::vector<GameModule::HexCoord> places_;
};

}  // namespace kit
