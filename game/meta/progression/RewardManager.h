#pragma once

#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/RewardConfig.h"

namespace GameModule {

// Reads rewards.
class RewardManager : public ToolModule::ManagerBase<RewardManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // See RewardConfig.
  RewardConfig GetRewardConfig(std::string_view text, CurrencyTransactionSceneType sceneType) const {
    return {text, sceneType};
  }
  // Gives it to the player: so far balances alone.
  void RewardUser(const RewardConfig& config);
  // A panel shows what was given.
  static bool IsAnyRewardPanelShowing();
  // The row of whatever a player can own; the id's first digit tells its kind. None when there is no such row.
  static const DataModule::IGlobalAssetsInfo* TryFindAssetsInfo(std::string_view id);
};

}  // namespace GameModule
