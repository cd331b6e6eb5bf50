/*
 * Keeps one arena entry for each table row, in table order, and lets a refill update the arena and
 * reward objects in place. A refill replaces the list as it was stored, so Init has to run after
 * it to restore the order.
 */
#include "game/data/records/PlayerArenaData.h"

#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/DataManager.h"
#include "game/data/records/KeepKnown.h"
#include "game/data/records/PlayerRankData.h"
#include "game/data/tables/GlobalArenaInfo.h"

namespace DataModule {

RECORD_TABLES(UserArenaData, PlayerArenaData, PlayerRankData);

void PlayerArenaData::InitFromDefaults() {
  BFServerBaseData::InitFromDefaults();
  DanNum = 1;
}

void PlayerArenaData::ReadOver(const Read& read) {
  // Both guards must outlive read(): they note the old objects now and put them back when the
  // method ends.
  const KeepKnown arenas(userArenaDataList, &UserArenaData::arenaID);
  const KeepKnown steps(trophyProgressRewardDataList, &TrophyProgressRewardData::ConfigId);
  read();
}

void PlayerArenaData::Init() {
  // One for each arena, in their order: others find them by their places.
  auto stored = std::exchange(userArenaDataList, {});
  // With C and A stored and a table of A, B, C, the list becomes A, a new B, C. Stored arenas
  // without a row are dropped.
  for (const GlobalArenaInfo& info : DataManager::GlobalInfo->arenaInfos) {
    const auto found = std::ranges::find_if(stored, [&](const auto& arena) { return arena->arenaID == info.id; });
    if (found != stored.end()) {
      userArenaDataList.push_back(*found);
      continue;
    }
    const auto& arena = userArenaDataList.emplace_back(std::make_shared<UserArenaData>());
    arena->arenaID = info.id;
    // A new entry starts locked, except the first arena.
    arena->isUnLock = info.id == StrConstants::ArenaID::Arena1001;
  }
  ToolModule::TimeLine("竞技场数据初始化完成_");
}

}  // namespace DataModule
