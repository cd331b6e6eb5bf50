/*
 * Brings loaded chests into a usable form: at least four slots, no unknown kinds, and old rewards
 * converted in the slots.
 */
#include "game/data/records/PlayerChestData.h"

#include "game/core/tools/TimeLine.h"
#include "game/data/records/KeepKnown.h"

namespace DataModule {

RECORD_TABLES(ChestSlotUnlockData, PlayerChestData);

void PlayerChestData::ReadOver(const Read& read) {
  // Arena "2", box 5 and key "k" give "2_5_k".
  const auto sameChest = [](const UserBoxData& chest) {
    return chest.arenaID + "_" + std::to_string(chest.boxID) + "_" + chest.UnlockKey;
  };
  const KeepKnown slots(userBoxData);
  const KeepKnown waiting(userStayOpenBoxData, sameChest), stock(userHasAllBoxdata, sameChest);
  read();
}

void PlayerChestData::Init() {
  constexpr std::size_t kSlots = 4;
  if (userBoxData.empty()) ToolModule::TimeLine("宝箱数据初始化完成_");
  // Only ever grows the list. Added slots are null, so the loop below has to skip them.
  userBoxData.resize(std::max(userBoxData.size(), kSlots));
  for (const auto* chests : {&userBoxData, &userStayOpenBoxData, &userHasAllBoxdata}) {
    for (const auto& chest : *chests) {
      if (!chest) continue;
      // Of a kind that there is no longer.
      if (!chest->GetInfo()) chest->boxID = 0;
      if (chests == &userBoxData) chest->ConvertOldRewards();
    }
  }
}

}  // namespace DataModule
