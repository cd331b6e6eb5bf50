/*
 * Writes a percentage and its localized caption on a badge, the figure coming either from a
 * product's benefit or straight from the caller.
 */
#include "game/ui/shop/BenefitValueItem.h"

#include "engine/base/Log.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, BenefitValueItem);

namespace UIModule {

void BenefitValueItem::Init(std::string_view iapId) {
  const auto* product = SDKModule::BFIAPManager::GetProduct(iapId);
  if (!product) return engine::Log::Error("There is no product " + std::string(iapId) + " to tell the value of.");
  Write(std::to_string(product->benefit));
}

void BenefitValueItem::Init(int value) {
  Write(std::to_string(value));
}

void BenefitValueItem::Write(const std::string& figure) {
  // The figure is in whole percents already: 300 becomes "300%".
  LabelbenefitText1()->SetText(figure + "%");
  LabelbenefitText2()->SetText(GetLocalization("ShopPanel_Value"));
}

}  // namespace UIModule
