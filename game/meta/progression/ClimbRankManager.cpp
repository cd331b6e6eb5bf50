/*
 * Copies the player's present DanNum and place in the list of ranks into plain fields. Each call
 * overwrites its fields with what holds at that moment, so the old pair must be taken before the
 * change.
 */
#include "game/meta/progression/ClimbRankManager.h"

#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/meta/progression/RankManager.h"

namespace GameModule {

static int DanNum() {
  return DataModule::DataManager::newUserData->playerArenaData->DanNum;
}

void ClimbRankManager::RefreshRecordOldDanNum() {
  _oldDanNum = DanNum();
}

void ClimbRankManager::RefreshRecordOldRankIndex() {
  _oldRankIndex = RankManager::Instance().GetPlayerRankIndex();
}

void ClimbRankManager::RefreshRecordNowInfo() {
  _newDanNum = DanNum();
  _newRankIndex = RankManager::Instance().GetPlayerRankIndex();
}

}  // namespace GameModule
