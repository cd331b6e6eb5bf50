/*
 * Shows one gem product with its amount, price and ribbon, and starts its purchase on a click. The
 * shop row's priceValue ties these together: it finds the product and is also the key under which
 * the player's record notes the doubling. The ribbon is drawn by Init and again on each
 * ShopDoubleGem event, which may come before there is a row.
 */
#include "game/ui/shop/BtnBuyDiamondItem.h"

#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/OfferShownTracker.h"
#include "game/ui/shop/ShopGoods.h"

PANEL_CLASS(UIModule, BtnBuyDiamondItem);

namespace UIModule {

using SDKModule::BFIAPManager;

void BtnBuyDiamondItem::OnCreated() {
  EventManager::Instance().StartListening(Events::ShopDoubleGem, this, &BtnBuyDiamondItem::ShowDoubleReward);
}

void BtnBuyDiamondItem::Init(const DataModule::GlobalShopInfo& row) {
  shopInfo = &row;
  LabelTxtDiamondNum()->SetText(ShopGoods(row.reward()).count);
  LabelTxtName()->SetTerm(row.name);
  // Here priceValue is the id of a product and not an amount; an unknown one leaves the price
  // blank.
  const auto* product = BFIAPManager::GetProduct(row.priceValue);
  LabelTxtPriceNum()->SetText(product ? BFIAPManager::Instance().GetLocalizedPrice(product->googleProductId) : "");
  if (product) OfferShownTracker::Track(&Object(), product->googleProductId, "shop");
  // The last digit of the id picks the picture: 1 gives old icon 17, and 6 gives 22.
  if (const char last = row.id.empty() ? ' ' : row.id.back(); last >= '1' && last <= '6') {
    const std::string old = "04MetaGameBundle/Sprites/ShopPanel/icon_BF_sd_" + std::to_string(last - '1' + 17);
    const std::string newest = std::string("SpritesBundleNew/Dynamic/Items/Shop/ziyuan_zuanshi_") + last;
    ShowPicture(ImageImgDiamondIcon(), PathInArt(old, newest) + ".png").Forget();
  }
  ShowDoubleReward();
}

void BtnBuyDiamondItem::ShowDoubleReward() {
  if (!shopInfo) return;
  // No entry counts like false, so the ribbon goes only once true is stored for this product.
  const bool* doubled = DataModule::DataManager::newUserData->playerShopData->doubleGemsData.Find(shopInfo->priceValue);
  ObjectdoubleGem()->SetActive(!doubled || !*doubled);
}

void BtnBuyDiamondItem::OnButtonExtendBtnBuyDiamondItemClicked() {
  BtnBuyDiamondItemComponents::OnButtonExtendBtnBuyDiamondItemClicked();
  const auto* product = shopInfo ? BFIAPManager::GetProduct(shopInfo->priceValue) : nullptr;
  if (product) BFIAPManager::Instance().PurchaseProduct(product->googleProductId, "shop");
}

}  // namespace UIModule
