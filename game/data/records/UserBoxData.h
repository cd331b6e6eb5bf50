#pragma once

#include "game/data/records/UserAssetData.h"

namespace DataModule {

struct GlobalBoxInfo;

// One chest.
struct UserBoxData : UserAssetData {
  RECORD(UserBoxData, UserAssetData);
  // The arena that gave it.
  STORED(arenaID, std::string);
  // The position of its row in the chest table.
  STORED(boxID, int) = 0;
  // Names the timer of its unlock.
  STORED(UnlockKey, std::string);
  STORED(isUnlockIng, bool) = false;
  STORED(isUnlockEd, bool) = false;
  // Of the older form.
  STORED(coinRewardCount, int) = 0;
  STORED(cardRewardCount, int) = 0;
  // What is in it: "R,SR,SSR,SSSR,fifth;coins,wood".
  STORED(boxRewardCofig, std::string);
  STORED(watchAD, bool) = false;

  // By the id of a row.
  void SetBoxId(std::string_view boxId);
  // None for a position that the table lacks.
  const GlobalBoxInfo* GetInfo() const;
  // Fills the rewards of a chest of the older form.
  void ConvertOldRewards();
};

}  // namespace DataModule
