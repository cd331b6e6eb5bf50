#pragma once

#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/UserBoxData.h"

namespace DataModule {

struct ChestSlotUnlockData {
  RECORD(ChestSlotUnlockData);
  // 1 for an unlocked slot; the first slot has the number 1.
  STORED(unlockStatus, engine::OrderedMap<int, int>);
};

struct PlayerChestData : BFServerBaseData {
  RECORD(PlayerChestData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerChestData";
  // The slots; none in an empty one.
  STORED_PLACES_AS(userBoxData, "ubd", SharedList<UserBoxData>);
  // Chests whose opening has still to be shown.
  STORED_AS(userStayOpenBoxData, "usobd", SharedList<UserBoxData>);
  STORED(chestSlotUnlockData, ChestSlotUnlockData);
  // The stock of the newer chests, beside the slots.
  STORED(userHasAllBoxdata, SharedList<UserBoxData>);
  // The chests have been moved from the slots into the stock, and back.
  STORED(handleAToBBoxSlot, bool) = false;
  STORED(handleBToABoxSlot, bool) = false;
  // Chests received today.
  STORED(userGetBoxCount, int) = 0;

  void Init() override;

 private:
  void ReadOver(const Read& read) override;
};

}  // namespace DataModule
