/*
 * Declares a tab that keeps its fund's type, so that a click needs no argument.
 */
#pragma once

#include "game/data/records/Enums.h"
#include "game/ui/bindings/SwitchFundBtnComponents.h"

namespace UIModule {

// The tab of a fund.
class SwitchFundBtn : public SwitchFundBtnComponents {
 public:
  using SwitchFundBtnComponents::UpdateInfo;
  // Would hide the inherited overloads without the using declaration.
  void UpdateInfo(DataModule::FundType type, bool isShown);

  void OnButtonExtendSwitchFundBtnClicked() override;

 private:
  DataModule::FundType fundType = DataModule::FundType::CardFund;
};

}  // namespace UIModule
