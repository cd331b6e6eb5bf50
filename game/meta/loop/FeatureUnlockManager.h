#pragma once

#include <set>
#include <string>
#include <string_view>

#include "engine/base/DateTime.h"
#include "engine/base/EnumNames.h"
#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct GlobalFeatureUnlockInfo;
struct UserFeatureUnlockData;
NAMED_ENUM(FeatureUnlockType, Unfinished, Tier, Arena, TotalMinutes, TotalDays, League, WeeklyUnlock, CycleType);
}  // namespace DataModule

namespace GameModule {

// Makes the tutorials ready, and opens the game's features to the player: with the arenas, with time, on a day of the
// week, or in turns. An event that bears the feature's id tells of each that opens.
class FeatureUnlockManager : public ToolModule::ManagerBase<FeatureUnlockManager> {
 public:
  using Info = DataModule::GlobalFeatureUnlockInfo;

  engine::Task<> Init() override;

  // showTip tells the player what a locked one waits for. What is open stays so, but for those that open by the day.
  bool IsUnlock(std::string_view infoId, bool showTip) const;
  void ShowUnlockTip(std::string_view infoId) const;
  std::string GetUnlockTip(std::string_view infoId) const;
  // Whether the player has seen the step that introduces it; false for a feature without one.
  bool IsTutorialComplete(std::string_view infoId) const;
  // Null while the feature was never open.
  DataModule::UserFeatureUnlockData* GetFeatureData(std::string_view infoId) const;

  // --- Features that take turns
  // The one whose turn it is; empty in the pauses, and before the first turn.
  std::string GetCurrentActiveFeature(std::string_view infoId) const;
  // -1 before the first turn.
  int GetDaysToNextFeature(std::string_view infoId) const;
  // Of the present turn or pause.
  engine::TimeSpan GetRemainingActiveTime(std::string_view infoId) const;

 private:
  struct Cycle;

  void CheckArenas();
  void CheckDays();
  void CheckMinutes();
  bool Holds(const Info& info) const;
  void ToUnlock(const std::string& id);
  void TakeTurns(const Info& info);

  // Open today.
  std::set<std::string, std::less<>> today_;
};

}  // namespace GameModule
