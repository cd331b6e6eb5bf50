#pragma once

#include "game/ui/bindings/BtnWeeklyActivityThroughItemComponents.h"
#include "game/ui/shop/IShopCell.h"

namespace UIModule {

// The hero of the week in the shop, in either art. A tap leads to his event.
class BtnWeeklyActivityThroughItem : public BtnWeeklyActivityThroughItemComponents, public IShopCell {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void UpdateInfo(const PanelArgs& args) override;
  void ShowTimeLeft() override;
  void OnButtonExtendBtnWeeklyActivityThroughItemClicked() override;

 private:
  void ShowRewards(const std::string& hero);
};

}  // namespace UIModule
