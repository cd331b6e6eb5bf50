#pragma once

#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/ui/bindings/BattleStatusLeaderboardItemComponents.h"

namespace UIModule {

// A place on a board. Opened with the leaderboard's record, and whether it is the player's own.
class BattleStatusLeaderboardItem : public BattleStatusLeaderboardItemComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  // The first three have a medal's colour.
  static std::string GetRankingBgPath(int ranking);
};

}  // namespace UIModule
