#pragma once

#include <functional>
#include <set>

#include "game/core/abtest/ABTestManager.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/records/Enums.h"

namespace DataModule {
struct UserLableData;
}

namespace GameModule {

// What is known of the player from recent battles, payments and visits. The battle is a little kinder to some.
class UserLableManager : public ToolModule::ManagerBase<UserLableManager> {
 public:
  engine::Task<> Init() override;
  // Reads the player's record anew.
  void CheckUpdateUserAllLable();
  static bool UserLableIsOpen() { return SDKModule::ABTestManager::UserSegmentationABIsBTest(); }

  // The player leaves the game, and comes back to it: after more than a day, the next battles are kinder. The start of
  // the game is such a coming back.
  void RefreshUserLableLastLoginTimeData();
  void RefreshUserInactiveUserLable();
  // After a battle against others.
  void RecordBattle(bool isVictory);
  // After a purchase: the next battles are kinder.
  void RefreshUserLableJustNowPaidData();
  // After it, and after a video: from the first one on, the player counts among those who pay, or who watch.
  void RefreshUserLableHasPaidData();
  void RefreshUserLableHasWatchedAdData();
  // Called then: another offer may suit the player.
  std::function<void()> onPaidOrWatched;
  // Writes the labels into the log.
  void ShowUserLableDebug() const;

  // The player's labels of now.
  std::set<DataModule::UserLable> userAllLableType;
  bool Has(DataModule::UserLable label) const { return userAllLableType.contains(label); }

  // Finer bands of the share of battles won, for how strong opponents are. From the next start on.
  static inline bool finerBands = SDKModule::ABTestManager::DynamicDifficulty01IsBTest();

  // How strong the arena's opponent is, and the seconds between two tiles that it opens, for this player.
  int EnmeyDifficultyLevelHandle(int difficultyLevel) const;
  float EnmeyOpenHexOffsetHandle(float enemyOpenHexOffset) const;

  // The player or the opponent finds legendary tiles more often.
  bool IsPlayerFavoured() const {
    using DataModule::UserLable;
    return Has(UserLable::LosingStreak) || Has(UserLable::JustPaidUser) || Has(UserLable::InactiveUser);
  }
  bool IsEnemyFavoured() const { return Has(DataModule::UserLable::WinningStreak); }

  // Weight that is added to a legendary tile of that side; none once it was used up.
  int UserOpenLendaryCardOddHandle(bool userLableReset) const {
    using DataModule::UserLable;
    if (userLableReset) return 0;
    return 50 * Has(UserLable::LosingStreak) + 10 * Has(UserLable::JustPaidUser) + 30 * Has(UserLable::InactiveUser);
  }
  int EnemyOpenLendaryCardOddHandle(bool UserLableEnemyReset) const;

 private:
  // The labels follow from what is recorded.
  void DayBegins();
  // How far the opponent's strength moves for this share of battles won, 0 for the middle band.
  static void RefreshBands(DataModule::UserLableData& record);
  int DifficultyShift() const;
  void BecomesOne(bool DataModule::UserLableData::*kind, bool does);
};

}  // namespace GameModule
