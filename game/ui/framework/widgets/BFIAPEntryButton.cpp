/*
 * Writes the localized price of a product on a button and passes taps on to a callback. OnCreated
 * covers an id set by the layout and Init covers one set by code; both end in UpdatePriceText.
 */
#include "game/ui/framework/widgets/BFIAPEntryButton.h"

#include "game/data/DataManager.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/ui/framework/PanelCode.h"

namespace UIModule {

void BFIAPEntryButton::OnCreated() {
  if (!productInfoId.empty()) UpdatePriceText();
}

void BFIAPEntryButton::Init(std::string_view id, std::function<void(bool)> onClick) {
  onClickAction = std::move(onClick);
  if (!ToolModule::StringTool::IsNullOrEmpty(id)) productInfoId = id;
  UpdatePriceText();
}

void BFIAPEntryButton::UpdatePriceText() {
  // An id without a row leaves the label's text as it was.
  const auto* product = DataModule::DataManager::GlobalInfo->iapInfoList.Find(productInfoId);
  if (!product) return;
  LabelPriceText()->SetText(SDKModule::BFIAPManager::Instance().GetLocalizedPrice(product->googleProductId));
}

void BFIAPEntryButton::OnButtonExtendBFIAPEntryButtonClicked() {
  BFIAPEntryButtonComponents::OnButtonExtendBFIAPEntryButtonClicked();
  if (onClickAction) onClickAction(true);
}

}  // namespace UIModule
