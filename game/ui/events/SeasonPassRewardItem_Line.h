#pragma once

#include "game/data/records/FundData.h"
#include "game/meta/shop/FundManager.h"
#include "game/ui/bindings/SeasonPassRewardItem_LineComponents.h"

namespace UIModule {

// A level of the season's pass. Opened with its `const FundLevelData*` and the pass's FundData.
class SeasonPassRewardItem_Line : public SeasonPassRewardItem_LineComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  // How much of the way through the line is done: its lower half leads from the level before, its upper one to the
  // next.
  static float GetLineProgressValue(int level, const DataModule::FundData& fund);
};

}  // namespace UIModule
