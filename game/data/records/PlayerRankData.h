#pragma once

#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/RankItemData.h"

namespace DataModule {

// The list of ranks: generated opponents and the player.
struct PlayerRankData : BFServerBaseData {
  RECORD(PlayerRankData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerRankData";
  STORED_AS(rankInfo, "ri", std::vector<RankItemData>);
};

}  // namespace DataModule
