/*
 * Reads the entry bet from the B column and lets the art flag choose between two arena paths.
 */
#pragma once

#include "game/data/tables/GlobalArenaInfoColumns.h"
#include "game/data/tables/TableFlag.h"

namespace DataModule {

struct GlobalArenaInfo : GlobalArenaInfoColumns {
  // The entry bet.
  int playDiamondRequire() const { return BetlimitB; }
  const std::string& arenaPath() const { return IsOn(TableFlag::ArtVisualV1IsBTest) ? NewArenaPath : OldArenaPath; }
};

}  // namespace DataModule
