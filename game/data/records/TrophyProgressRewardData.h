#pragma once

#include <string>

#include "engine/json/Record.h"

namespace DataModule {

struct GlobalTrophyProgressInfo;

// What the player has claimed of one step of the trophy road. Nothing here saves.
struct TrophyProgressRewardData {
  RECORD(TrophyProgressRewardData);
  STORED(ConfigId, std::string);
  // The card that was chosen; empty until then.
  STORED(ClaimedCardId, std::string);
  STORED(IsExpressionRewardClaimed, bool) = false;
  STORED(IsNormalRewardClaimed, bool) = false;

  // None when the step left the table; it then has no rewards.
  const GlobalTrophyProgressInfo* GetConfig() const;
  bool HasCardReward() const;
  bool HasExpressionReward() const;
  // Coins, gems or a chest.
  bool HasNormalReward() const;

  bool IsCardRewardClaimed() const { return !ClaimedCardId.empty(); }
  bool IsCardClaimed(std::string_view cardId) const { return IsCardRewardClaimed() && ClaimedCardId == cardId; }
  void MarkCardRewardClaimed(std::string_view cardId);
  void MarkExpressionRewardClaimed() { IsExpressionRewardClaimed = true; }
  void MarkNormalRewardClaimed() { IsNormalRewardClaimed = true; }

  bool IsCardRewardClaimable(int currentTrophy) const;
  bool IsExpressionRewardClaimable(int currentTrophy) const;
  bool IsNormalRewardClaimable(int currentTrophy) const;
  bool HasAnyClaimableReward(int currentTrophy) const;
  bool AreAllRewardsClaimed() const;

 private:
  bool IsReached(int currentTrophy) const;
};

}  // namespace DataModule
