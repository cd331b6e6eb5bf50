#pragma once

#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct GlobaUpgradeReward;
class IGlobalAssetsInfo;
}  // namespace DataModule

namespace GameModule {

// What the player's levels bring, each once.
class UpgradeRewardManager : public ToolModule::ManagerBase<UpgradeRewardManager> {
 public:
  // Levels that were reached before there were rewards count as claimed.
  engine::Task<> Init() override;

  // Some level that was reached has still its reward; the red dot tells.
  bool IsUnclaimedRewards() const;
  void CheckRedDot();
  // Whether it was claimed; false for a level without a reward.
  bool IsGetLevelReward(std::string_view level) const;

  // A chest, or a card that is new to the player; once none is, it is a copy. What was claimed counts as new. Null for
  // a level without a gift.
  static const DataModule::IGlobalAssetsInfo* GiftOf(const DataModule::GlobaUpgradeReward& row);
  // The term for it.
  static std::string GiftName(const DataModule::GlobaUpgradeReward& row);

  // Claiming gives nothing twice.
  void RewardsPreviewPanelGetLevelReward(const DataModule::GlobaUpgradeReward& row);
  void PlayerLevelUpPanelGetReward(int level);

  // The list of all levels, as part of a new level or for a look.
  void ShowUpgradeRewardsPreviewPanel(bool isupgrad);
  // Congratulates to the present level, whose reward is still to be claimed; over when it shows.
  engine::Task<> ShowUpgradeRewardsPanel();
  static std::string UpgradeRewardsPreviewPanelPath();
  // That list is just presenting a new level, as it says itself.
  bool UpgradeRewardPanelIsAnimation() const { return presentsLevel_; }
  void SetPresentsLevel(bool presents) { presentsLevel_ = presents; }

 private:
  bool Claim(std::string_view level);

  bool presentsLevel_ = false;
};

}  // namespace GameModule
