#pragma once

namespace SDKModule {

// Reports of the weekly clash.
class SeasonTrackCustomEventController {
 public:
  // The battle has been counted already.
  void TrackWeeklyCompetition_StartGame() const;
  void WeeklyBattleStartGame() const;
  void TrackWeeklyCompetition_FinishGame(bool win) const;
  void WeeklyBattleFinishGame(bool isWin) const;
  // A clash is over: the leaderboard is asked for the player's place first.
  void TrackWeeklyCompetition_FinishEvent() const;
  void ChampionsRushFinishEvent() const;
};

}  // namespace SDKModule
