#pragma once

#include "game/data/records/UserAssetData.h"
#include "game/data/tables/Enums.h"

namespace DataModule {

struct GlobalHeroCardInfo;

// One card of the collection, owned or not; its id is the card's.
struct UserHeroCardData : UserAssetData {
  RECORD(UserHeroCardData, UserAssetData);
  // 0 means locked.
  STORED(level, int) = 0;
  // In the selected deck.
  STORED(isEquip, bool) = false;
  STORED(isFound, bool) = false;

  UserHeroCardData() = default;
  explicit UserHeroCardData(const GlobalHeroCardInfo& info, bool isEquip = false);

  // Copies held.
  int Count() const;
  ONLY_WRITTEN(Count);
  // Also spends them; the caller sees to it that there are enough.
  void ChangeCardCount(int delta);
  // Unlocks a locked card. The caller checks the limits.
  void AddCardLevel();
  bool IsUnlock() const { return level > 0; }

  // None for a card that left the table.
  const GlobalHeroCardInfo* GetInfo() const;
  RareLevel GetRareLevel() const;
};

}  // namespace DataModule
