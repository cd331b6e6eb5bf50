#pragma once

#include <functional>

#include "game/ui/bindings/BFIAPEntryButtonComponents.h"

namespace UIModule {

// Shows what a product costs; what a tap does is its owner's business.
class BFIAPEntryButton : public BFIAPEntryButtonComponents {
 public:
  // The product's row; layouts may set it.
  std::string productInfoId;

  // A blank id keeps the one before.
  void Init(std::string_view productInfoId, std::function<void(bool)> onClickAction);

  void OnCreated() override;
  void OnButtonExtendBFIAPEntryButtonClicked() override;

 private:
  void UpdatePriceText();

  std::function<void(bool)> onClickAction;
};

}  // namespace UIModule
