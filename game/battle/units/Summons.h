#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "engine/task/Task.h"
#include "game/battle/units/SpawnOrder.h"

namespace GameModule {

class RoleBehaviour;

// Units that leap out of something, each as a spark that lands on a free tile: piles of soldiers, druids, queens, the
// necromancer's dead. No more than ten sparks of a colour fly at a time, and units without a spark stay away.
// Those that a talent calls come all the same, but only as long as who calls them lives.
struct Summons {
  engine::Vec3 from;
  std::vector<SpawnOrder> units;
  // Where they land, one after the other; with fewer places than units they serve again.
  std::vector<engine::Vec3> places;
  // Of the sparks, and of the circles that they land in: "Green", "Blue", "Purple", "Gold". Without one a circle tells
  // how rare its unit is.
  const char *spark = "Green", *circle = nullptr;
  // Whose talent it is; none for all else.
  std::optional<engine::Life<RoleBehaviour>> summoner = {};
  // See UnitSpawner::Spawn.
  std::function<void(RoleBehaviour&)> prepare = {};

  // So many free tiles around.
  void PlaceAround(int count);
  // Whatever becomes of whoever calls them. Nothing without a place.
  static engine::Task<> Call(Summons summons);

  // Whoever would have called them has fallen.
  bool IsCalledOff() const;

  static const char* ColourOf(DataModule::RareLevel rareLevel);
};

}  // namespace GameModule
