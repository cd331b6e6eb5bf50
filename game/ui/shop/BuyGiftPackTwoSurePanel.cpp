/*
 * Lists all goods of a pack with name and price before it is bought. Show sets the offer from the
 * passed row, fills the cells and then fits the background to them, scrolling when they are too
 * many. Buy starts the purchase, and one of two events closes the panel afterwards: the general
 * one for gift packs, or the one for talent stones, which names its product.
 */
#include "game/ui/shop/BuyGiftPackTwoSurePanel.h"

#include "engine/ui/Sizing.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/offers/OfferParts.h"
#include "game/ui/shop/BenefitValueItem.h"
#include "game/ui/shop/OfferShownTracker.h"

PANEL_CLASS(UIModule, BuyGiftPackTwoSurePanel);

namespace UIModule {

void BuyGiftPackTwoSurePanel::OnCreated() {
  SetTweenRoot(ObjectRoot());
  auto& events = EventManager::Instance();
  // Two events because the second brings a product id and is checked against the shown pack, while
  // the first closes the panel without a check.
  events.StartListening(Events::BuyGiftPackSuccess, this, &BuyGiftPackTwoSurePanel::BuyGiftPackSuccess);
  events.StartListening(Events::BuyRuneStonePack, this, &BuyGiftPackTwoSurePanel::BuyRuneStonePackSuccess);
}

engine::Task<> BuyGiftPackTwoSurePanel::Show(PanelArgs args) {
  co_await BuyGiftPackTwoSurePanelComponents::Show(args);
  using Row = const DataModule::GlobalShopInfo*;
  _placement = OfferParts::PlacementOf(args, 1, "shop");
  // An argument of another type counts as no row, and without a row nothing below is filled.
  if (!offer_.Set(args.Has<Row>(0) ? args.Get<Row>(0) : nullptr)) co_return;
  const auto& row = offer_.Row();
  LabelTxtPriceNum()->SetText(offer_.PriceText());
  LabelTxtGiftName()->SetTerm(row.name);
  BenefitValueItemBenefitValueItem()->Init(row.priceValue);
  OfferShownTracker::Track(&Object(), offer_.ProductId(), _placement);
  const auto goods = offer_.Contents().RewardAssetList;
  UIFramework::FillCells<RewardItemUI>(ObjectContent(), goods, [](RewardItemUI& cell, const auto& one) {
    cell.showPropDetails = true;
    cell.UpdateInfo(one);
  });
  // As high as its goods, up to a little more than three rows.
  constexpr float kMost = 780, kEdges = 48;
  // Measured after the cells are filled, since the wanted height depends on them; the width stays
  // as it was.
  const float width = ObjectContentBg()->RectSize().x, height = engine::WantedSize(*ObjectContent(), width).y + kEdges;
  // Goods of height 400 give 448 with the edges and need no scrolling. Goods of 800 would give
  // 848, so the background stops at 780 and scrolling is turned on.
  ObjectContentBg()->SetRectSize({width, std::min(height, kMost)});
  ScrollRectScroll_View()->SetVertical(height > kMost);
  // The panel is used again for other packs, so movement and position left from an earlier showing
  // are reset.
  ScrollRectScroll_View()->Stop();
  ScrollRectScroll_View()->SetPosition({0, 1});
}

void BuyGiftPackTwoSurePanel::OnButtonExtendBtnBuyClicked() {
  if (!offer_) return;
  BuyGiftPackTwoSurePanelComponents::OnButtonExtendBtnBuyClicked();
  offer_.Buy(_placement);
}

// Whatever pack it was: this one may have changed.
void BuyGiftPackTwoSurePanel::BuyGiftPackSuccess() {
  OfferParts::Close(*this);
}

void BuyGiftPackTwoSurePanel::BuyRuneStonePackSuccess(const std::string& productId) {
  // For talent stones priceValue is the product id. Another product's purchase leaves this panel
  // open.
  if (offer_ && offer_.IsRuneStones() && productId == offer_.Row().priceValue) OfferParts::Close(*this);
}

}  // namespace UIModule
