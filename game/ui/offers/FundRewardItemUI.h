#pragma once

#include "game/ui/bindings/FundRewardItemUIComponents.h"

namespace GameModule {
struct RewardConfigSingle;
}

namespace UIModule {

// One thing that a level of a fund brings.
class FundRewardItemUI : public FundRewardItemUIComponents {
 public:
  // Of a track that is not bought; of a level that is not reached.
  enum class RewardItemState { Lock, CantClaim, CanClaim, HadClaim };

  using FundRewardItemUIComponents::UpdateInfo;
  void UpdateInfo(std::shared_ptr<const GameModule::RewardConfigSingle> reward, RewardItemState rewardItemState);
};

}  // namespace UIModule
