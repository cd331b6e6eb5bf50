#pragma once

#include "game/ui/bindings/RewardItemUIScrollViewComponents.h"

namespace UIModule {

// All that a reward text holds, in a row of cells. Opened with the text.
class RewardItemUIScrollView : public RewardItemUIScrollViewComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void UpdateRewardItemUI(std::string_view rewardStringByRank);
};

}  // namespace UIModule
