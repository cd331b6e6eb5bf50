#pragma once

#include <vector>

#include "game/ui/bindings/RewardItemUIScrollViewComponents.h"

namespace UIModule {

// All that a reward text holds, in a row of cells. Opened with the text.
class RewardItemUIScrollView : public RewardItemUIScrollViewComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void UpdateRewardItemUI(std::string_view rewardStringByRank);

 private:
  // One for each entry, first of all the layout's own; those that are not needed stay hidden.
  std::vector<RewardItemUI*> _rewardItemCache;
};

}  // namespace UIModule
