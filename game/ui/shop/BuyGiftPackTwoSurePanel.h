#pragma once

#include <string>

#include "game/ui/bindings/BuyGiftPackTwoSurePanelComponents.h"
#include "game/ui/shop/PackOffer.h"

namespace UIModule {

// Shows all that a pack holds before it is bought. Opened with its row and where it was offered.
class BuyGiftPackTwoSurePanel : public BuyGiftPackTwoSurePanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnBuyClicked() override;

 private:
  void BuyGiftPackSuccess();
  void BuyRuneStonePackSuccess(const std::string& productId);

  PackOffer offer_;
  std::string _placement;
};

}  // namespace UIModule
