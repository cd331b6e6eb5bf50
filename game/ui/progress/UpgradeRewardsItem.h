#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/bindings/UpgradeRewardsItemComponents.h"

namespace DataModule {
struct GlobaUpgradeReward;
}

namespace UIModule {

// A player level with its gift: locked, ready, or claimed. A tap claims what is ready, and tells of all others what
// they are.
class UpgradeRewardsItem : public UpgradeRewardsItemComponents {
 public:
  // `isUpgrad`: it was just reached, and is still shown locked.
  void Refresh(const DataModule::GlobaUpgradeReward& data, bool isUpgrad);
  // The lock shakes and falls off.
  engine::Task<> UpgradeRefresh();

  void OnDisabled() override;
  void OnButtonExtendRewardClicked() override;

 private:
  // The first level is where everybody begins.
  bool IsStart() const;
  bool CanClaim() const { return isUnlock && !isGetReward; }
  void ShowReward();
  void PlayTween();

  const DataModule::GlobaUpgradeReward* _data = nullptr;
  bool isUnlock = false, isGetReward = false;
  engine::Tween getRwardTween;
  // What the chest shows.
  std::string chest_;
};

}  // namespace UIModule
