/*
 * Decides which rewards of one trophy step can be claimed, from the step's table row and the
 * claims in the record. Each claimable test joins three conditions: not claimed yet, offered by
 * the row, and enough trophies. The Mark methods check none of these and hand out nothing, so the
 * caller has to ask first.
 */
#include "game/data/records/TrophyProgressRewardData.h"

#include <limits>

#include "engine/base/Log.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalTrophyProgressInfo.h"

namespace DataModule {

RECORD_TABLES(TrophyProgressRewardData);

const GlobalTrophyProgressInfo* TrophyProgressRewardData::GetConfig() const {
  const auto& table = DataManager::GlobalInfo->trophyProgressInfos;
  if (!table.IsLoaded()) engine::Log::Error("GlobalInfo.trophyProgressInfos is null");
  return table.Find(ConfigId);
}

bool TrophyProgressRewardData::HasCardReward() const {
  const auto* info = GetConfig();
  return info && !info->Card.empty();
}
bool TrophyProgressRewardData::HasExpressionReward() const {
  const auto* info = GetConfig();
  return info && !info->Expression.empty();
}
bool TrophyProgressRewardData::HasNormalReward() const {
  const auto* info = GetConfig();
  return info && (info->Gold > 0 || info->Diamond > 0 || info->TreasureBox > 0);
}

void TrophyProgressRewardData::MarkCardRewardClaimed(std::string_view cardId) {
  // The stored id doubles as the claimed flag, so an empty id is ignored; storing it would make a
  // claimed reward claimable again.
  if (!cardId.empty()) ClaimedCardId = cardId;
}

bool TrophyProgressRewardData::IsReached(int currentTrophy) const {
  const auto* info = GetConfig();
  return info && currentTrophy >= info->TrophyRequire;
}
bool TrophyProgressRewardData::IsCardRewardClaimable(int currentTrophy) const {
  return !IsCardRewardClaimed() && HasCardReward() && IsReached(currentTrophy);
}
bool TrophyProgressRewardData::IsExpressionRewardClaimable(int currentTrophy) const {
  return !IsExpressionRewardClaimed && HasExpressionReward() && IsReached(currentTrophy);
}
bool TrophyProgressRewardData::IsNormalRewardClaimable(int currentTrophy) const {
  return !IsNormalRewardClaimed && HasNormalReward() && IsReached(currentTrophy);
}
bool TrophyProgressRewardData::HasAnyClaimableReward(int currentTrophy) const {
  return IsCardRewardClaimable(currentTrophy) || IsExpressionRewardClaimable(currentTrophy) ||
         IsNormalRewardClaimable(currentTrophy);
}
bool TrophyProgressRewardData::AreAllRewardsClaimed() const {
  // The largest int reaches any TrophyRequire, so only unclaimed rewards can still count, whatever
  // trophies the player has. The row is tested first because a step without one has nothing
  // claimable and would pass as fully claimed.
  return GetConfig() && !HasAnyClaimableReward(std::numeric_limits<int>::max());
}

}  // namespace DataModule
