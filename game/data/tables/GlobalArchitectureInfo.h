#pragma once

#include "game/data/tables/GlobalArchitectureInfoColumns.h"

namespace DataModule {

// The building of a card.
struct GlobalArchitectureInfo : GlobalArchitectureInfoColumns {
  // The template of one variant, for the player's side or the opponent's. Blank when there is no such variant.
  std::string GetPath(bool play, int index) const;
  // All templates of one side, to prepare crowds.
  std::vector<std::string> GetAllPath(bool play) const;
};

}  // namespace DataModule
