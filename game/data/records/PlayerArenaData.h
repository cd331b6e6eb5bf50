#pragma once

#include "game/data/records/BFServerBaseData.h"
#include "game/data/records/TrophyProgressRewardData.h"
#include "game/data/records/UserAssetData.h"

namespace DataModule {

struct UserArenaData {
  RECORD(UserArenaData);
  STORED(arenaID, std::string);
  STORED(trophyNum, int) = 0;
  STORED(gameCountArena, int) = 0;
  STORED(isGetCompleteReward, bool) = false;
  STORED(isUnLock, bool) = false;
  STORED(hasFight, bool) = false;
  // The card of the arena's progress reward has been claimed, and which one.
  STORED(chaimProgressReward, bool) = false;
  STORED(chaimProgressRewardId, std::string);
};

// Arenas, rank and trophy road.
struct PlayerArenaData : BFServerBaseData {
  RECORD(PlayerArenaData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerArenaData";
  // One for each arena, in table order.
  STORED_AS(userArenaDataList, "uadl", SharedList<UserArenaData>);
  // Trophies ever won in battles.
  STORED_AS(WonTrophyCount, "wtc", int) = 0;
  // The rank, from 1 on; it follows the trophies.
  STORED_AS(DanNum, "dn", int) = 0;
  STORED_AS(isHandleArenaDanAbout, "ihada", bool) = false;
  // Had reached silver without the third arena: keeps the artifacts.
  STORED_AS(isSliverNoArena3SpecialPlayer, "isnasp", bool) = false;
  STORED_AS(isHandleOldPlayerArtifactsUnlock, "ihopau", bool) = false;
  STORED_AS(isArtifactsUnlockV1Grandfathered, "iauv1", bool) = false;
  STORED(trophyProgressRewardDataList, SharedList<TrophyProgressRewardData>);

  void InitFromDefaults() override;
  void Init() override;

 private:
  void ReadOver(const Read& read) override;
};

}  // namespace DataModule
