#pragma once

namespace GameModule {

// A battle of the weekly clash: against the game itself, under the name of somebody near the player on the clash's
// leaderboard, and as strong as the player's score deserves.
struct WeeklyClashBattle {
  // Nothing happens outside of the clash's battles, for a player who has not qualified, or who has none left. It counts
  // as soon as it begins, however it ends.
  static void StartWeeklyClashBattle();
};

}  // namespace GameModule
