#pragma once

#include <string>

#include "engine/json/Record.h"

namespace DataModule {

// One row of the list of ranks; also tells who an opponent is.
struct RankItemData {
  RECORD(RankItemData);
  // The id of the portrait, and the name shown.
  STORED_TEXTS(iconPath, name);
  // Who guards the land has one name in all stored records; players read it in their language.
  std::string ShownName() const;
  STORED(trophyNum, int) = 0;
  STORED(isPlayer, bool) = false;

  RankItemData() = default;
  // The player with this many trophies, or an opponent who suits a player of this rank.
  RankItemData(int trophyOrDanNum, bool isPlayer, std::string name);
};

}  // namespace DataModule
