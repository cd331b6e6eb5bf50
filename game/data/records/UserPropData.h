#pragma once

#include "game/data/records/UserAssetData.h"
#include "game/data/tables/Enums.h"

namespace DataModule {

struct GlobalPropInfo;

// One artifact, owned or not.
struct UserPropData : UserDataBase {
  RECORD(UserPropData, UserDataBase);
  // 0 means locked.
  STORED(level, int) = 0;
  STORED(isEquip, bool) = false;
  // The artifact's row, and the copies held in decimal digits.
  STORED_TEXTS(infoId, count);
  STORED(startLevel, int) = 0;
  STORED(traitList, std::vector<std::string>);

  UserPropData() = default;
  // The first artifact is a new player's own.
  explicit UserPropData(const GlobalPropInfo& info);

  int Count() const;
  ONLY_WRITTEN(Count);
  // Of the level and of the stars.
  int MaxLevel() const;
  ONLY_WRITTEN(MaxLevel);

  // Fails for an artifact that left the table.
  const GlobalPropInfo& GetInfo() const;
  RareLevel GetRareLevel() const;
  bool IsUnlock() const { return level > 0; }

  void AddPropLevel() { level += level < MaxLevel(); }
  bool IsMaxLevel() const { return level >= MaxLevel(); }
  // Divine crystals for the next level.
  int GetUpgradeCrystalCost() const { return 2 * level; }
  // There are enough of them.
  bool IsUpgrade() const;

  // Copies for the next star.
  int GetStarUpgradeCost() const;
  // Spends them: ask IsUpgradeStar first.
  void AddStarLevel();
  bool IsUpgradeStar() const { return startLevel < MaxLevel() && Count() >= GetStarUpgradeCost(); }
  bool IsMaxStar() const { return startLevel >= MaxLevel(); }
  // From 0 to 1.
  float GetStarUpgradeProgress() const;
  void ChangePropCount(int delta);
};

}  // namespace DataModule
