#pragma once

#include "game/data/tables/GlobalRoleInfoColumns.h"

namespace DataModule {

// A unit.
struct GlobalRoleInfo : GlobalRoleInfoColumns {
  // The template by side: 1 the opponent's, 0 the player's, others nobody's.
  std::string GetPrefabPath(int enemy) const;
  // What it strikes with, of what `attack` and whatever raises that come to.
  int StrikesWith(int attack) const;
};

}  // namespace DataModule
