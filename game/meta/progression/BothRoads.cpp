/*
 * Carries claims from one road to the other, for a single step or arena at a time, across the
 * player's own lists. The plain reward is matched by arena id, the card reward by the text of the
 * offer, and the id of the chosen card goes along.
 */
#include "game/meta/progression/BothRoads.h"

#include "game/data/DataManager.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/records/TrophyProgressRewardData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"

namespace GameModule::BothRoads {

using DataModule::DataManager;
using DataModule::GlobalTrophyProgressInfo;
using DataModule::TrophyProgressRewardData;
using DataModule::UserArenaData;

// The trophy road may offer an arena's cards at another one.
static bool OffersCardsOf(const GlobalTrophyProgressInfo& row, const UserArenaData& arena) {
  // A row without cards matches no arena, not even one whose own text is empty too.
  const auto* info = DataManager::GlobalInfo->arenaInfoDic.Find(arena.arenaID);
  return info && !row.Card.empty() && row.Card == info->arenaProgressReward;
}

void MarkOnArenaRoad(const TrophyProgressRewardData& step) {
  const GlobalTrophyProgressInfo* row = step.GetConfig();
  if (!row) return;
  for (const auto& arena : DataManager::newUserData->playerArenaData->userArenaDataList) {
    arena->isGetCompleteReward |= step.IsNormalRewardClaimed && row->Arena == arena->arenaID;
    // An arena that already has its card keeps the id it was claimed with; another step does not
    // overwrite it.
    if (!step.IsCardRewardClaimed() || arena->chaimProgressReward || !OffersCardsOf(*row, *arena)) continue;
    arena->chaimProgressReward = true;
    arena->chaimProgressRewardId = step.ClaimedCardId;
  }
}

void MarkOnTrophyRoad(const UserArenaData& arena) {
  for (const auto& step : DataManager::newUserData->playerArenaData->trophyProgressRewardDataList) {
    const GlobalTrophyProgressInfo* row = step->GetConfig();
    if (!row) continue;
    // The two claims are matched apart, as one arena's plain reward and its cards may stand on
    // different steps.
    if (arena.isGetCompleteReward && row->Arena == arena.arenaID) step->MarkNormalRewardClaimed();
    if (arena.chaimProgressReward && OffersCardsOf(*row, arena))
      step->MarkCardRewardClaimed(arena.chaimProgressRewardId);
  }
}

}  // namespace GameModule::BothRoads
