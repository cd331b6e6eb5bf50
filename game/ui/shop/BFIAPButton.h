#pragma once

#include <functional>

#include "game/ui/bindings/BFIAPButtonComponents.h"

namespace UIModule {

// Buys one product: shows its price, starts the purchase, and reports that the offer was seen.
class BFIAPButton : public BFIAPButtonComponents {
 public:
  // The product's row, and where the offer is seen; layouts may set both.
  std::string productInfoId, placement;

  // Whatever is blank stays as it was, but for the callback. That hears whether it was bought.
  void Init(std::string_view productInfoId, std::function<void(bool)> onPurchaseProductOver,
            std::string_view placement = {});
  void UpdatePriceText();
  void PurchaseProduct();

  void OnCreated() override;
  void OnButtonExtendBFIAPButtonClicked() override;

 private:
  std::function<void(bool)> onPurchaseProductOver;
  std::string productId;
};

}  // namespace UIModule
