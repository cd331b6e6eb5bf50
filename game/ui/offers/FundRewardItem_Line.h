#pragma once

#include "game/meta/shop/FundManager.h"
#include "game/ui/bindings/FundRewardItem_LineComponents.h"

namespace UIModule {

// A level of a fund: its place on the way, and what each track brings there.
class FundRewardItem_Line : public FundRewardItem_LineComponents {
 public:
  using FundRewardItem_LineComponents::UpdateInfo;
  void UpdateInfo(const GameModule::FundManager::FundLevelData& level,
                  const std::shared_ptr<DataModule::FundData>& fund);
};

}  // namespace UIModule
