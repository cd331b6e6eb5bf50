#pragma once

#include "engine/base/Registry.h"
#include "game/core/startup/ManagerBase.h"
#include "game/meta/progression/RewardConfig.h"

namespace GameModule {

// How each kind of thing is given, by the name that its row tells (IGlobalAssetsInfo::RewardClass). Whoever keeps a
// kind enters it. `shown` is what the player will be shown of all: an entry that stands for others, such as a card to
// be drawn, is replaced there.
struct RewardAppliers
    : engine::Registry<RewardAppliers, void (*)(const RewardConfigSingle& one, const RewardConfig& all,
                                                std::vector<RewardConfig::Entry>& shown)> {};

// Reads rewards and gives them to the player.
class RewardManager : public ToolModule::ManagerBase<RewardManager> {
 public:
  engine::Task<> Init() override;

  // See RewardConfig.
  RewardConfig GetRewardConfig(std::string_view text, CurrencyTransactionSceneType sceneType) const {
    return {text, sceneType};
  }
  // Gives it to the player. Returns it as it is to be shown.
  RewardConfig RewardUser(const RewardConfig& config);
  // And shows it in a panel; a chest alone has its own.
  void RewardUserAndShowPanel(const RewardConfig& config);
  static std::string GetRewardPanelPath();
  static void HideAllRewardPanels();
  // A panel shows what was given.
  static bool IsAnyRewardPanelShowing();
  // The row of whatever a player can own; the id's first digit tells its kind. None when there is no such row. A card
  // that the player doesn't have yet becomes a copy of one that he has, once he has all that could be drawn.
  static const DataModule::IGlobalAssetsInfo* TryFindAssetsInfo(std::string_view id);
};

}  // namespace GameModule
