#pragma once

#include "game/ui/bindings/BtnBuyDiamondItemComponents.h"

namespace DataModule {
struct GlobalShopInfo;
}

namespace UIModule {

// Gems for money. The first purchase of each product brings twice as many, as its ribbon tells.
class BtnBuyDiamondItem : public BtnBuyDiamondItemComponents {
 public:
  void Init(const DataModule::GlobalShopInfo& shopInfo);
  void ShowDoubleReward();

  void OnCreated() override;
  void OnButtonExtendBtnBuyDiamondItemClicked() override;

 private:
  const DataModule::GlobalShopInfo* shopInfo = nullptr;
};

}  // namespace UIModule
