/*
 * Turns a configured product row into a store product id and uses that id for the price label, the
 * purchase and the tracking of the offer. Init has to find the row before a price or a purchase
 * makes sense, as productId stays empty until then.
 */
#include "game/ui/shop/BFIAPButton.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/OfferShownTracker.h"

namespace UIModule {

using SDKModule::BFIAPManager;

void BFIAPButton::OnCreated() {
  // A button that code has already set up keeps its callback; one that has its row from the layout
  // alone is set up here.
  if (productId.empty() && !productInfoId.empty()) Init({}, {});
}

void BFIAPButton::Init(std::string_view id, std::function<void(bool)> onOver, std::string_view where) {
  onPurchaseProductOver = std::move(onOver);
  if (!engine::IsBlank(where)) placement = where;
  if (!engine::IsBlank(id)) productInfoId = id;
  if (engine::IsBlank(productInfoId)) return;
  const auto* product = DataModule::DataManager::GlobalInfo->iapInfoList.Find(productInfoId);
  // An unknown row leaves the earlier productId and price in place.
  if (!product) return engine::Log::Error("此内购ID未在配置表中配置：" + productInfoId);
  productId = product->googleProductId;
  UpdatePriceText();
  OfferShownTracker::Track(&Object(), productId, placement);
}

void BFIAPButton::UpdatePriceText() {
  LabelPriceText()->SetText(BFIAPManager::Instance().GetLocalizedPrice(productId));
}

void BFIAPButton::PurchaseProduct() {
  BFIAPManager::Instance().PurchaseProduct(productId, placement, onPurchaseProductOver);
}

void BFIAPButton::OnButtonExtendBFIAPButtonClicked() {
  BFIAPButtonComponents::OnButtonExtendBFIAPButtonClicked();
  PurchaseProduct();
}

}  // namespace UIModule
