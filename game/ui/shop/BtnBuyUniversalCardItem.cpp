/*
 * Shows a universal card sold for money, with its price, number of copies, rarity and animated
 * picture, and keeps to a purchase limit where the row sets one. Init resolves the product and
 * draws everything, while the text of remaining purchases is drawn apart, so that the daily event
 * and a finished purchase can renew it alone. The remaining count comes from the player's record
 * under the product's store id, with the row's limit as its start.
 */
#include "game/ui/shop/BtnBuyUniversalCardItem.h"

#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalIAPInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/ui/framework/CellLook.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/OfferShownTracker.h"

PANEL_CLASS(UIModule, BtnBuyUniversalCardItem);

namespace UIModule {

using SDKModule::BFIAPManager;

void BtnBuyUniversalCardItem::OnCreated() {
  // The day's event: all can be bought again.
  EventManager::Instance().StartListening(Events::TimeToZeroRefreshFreeResUI, this,
                                          &BtnBuyUniversalCardItem::UpdatePurchaseLimitation);
}

void BtnBuyUniversalCardItem::Init(const DataModule::GlobalShopInfo& row) {
  globalShopInfo = &row;
  productIapInfo = BFIAPManager::GetProduct(row.priceValue);
  // Emptied first, so that a cell used again does not keep the texts of an earlier product.
  LabelPriceText()->SetText("");
  LabelNumberText()->SetText("");
  if (productIapInfo) {
    const std::string& product = productIapInfo->googleProductId;
    LabelPriceText()->SetText(BFIAPManager::Instance().GetLocalizedPrice(product));
    const GameModule::RewardConfig goods(productIapInfo->reward(),
                                         GameModule::CurrencyTransactionSceneType::shop_related);
    // The number shown is that of the first asset in the reward.
    if (!goods.RewardAssetList.empty()) LabelNumberText()->SetText(goods.RewardAssetList[0]->Num);
    OfferShownTracker::Track(&Object(), product, "shop");
  }
  UpdatePurchaseLimitation();
  // "CommonCard_1" to "CommonCard_4", by rarity.
  const char kind = row.name.starts_with("CommonCard_") && row.name.size() == 12 ? row.name.back() : ' ';
  // "CommonCard_3" has 12 characters and gives '3', hence rarity 2 and the skeleton tyk-3. Another
  // name keeps the picture and rarity as they were.
  if (kind < '1' || kind > '4') return;
  UIFramework::ShowRarity(ImageShell(), ImagePips(), kind - '1', true);
  ShowCard(std::string("SpineNew/Items/UniversalCard/tyk-") + kind + "_SkeletonData").Forget();
}

// Takes the path by value, because the coroutine may still need it after the caller's temporary is
// gone.
engine::Task<> BtnBuyUniversalCardItem::ShowCard(std::string path) {
  loads_.Begin();
  auto card = co_await loads_.Moving(std::move(path));
  SkeletalCardSpine()->SetData(std::move(card));
  SkeletalCardSpine()->Play(0, "idle", true);
}

bool BtnBuyUniversalCardItem::IsPurchaseLimitation() const {
  // A limitCount of 0 or less means no limit.
  return globalShopInfo && globalShopInfo->limitCount > 0;
}

int BtnBuyUniversalCardItem::Left() const {
  if (!productIapInfo) return 0;
  const int* left = DataModule::DataManager::newUserData->playerShopData->universalCardPurchaseRestriction.Find(
      productIapInfo->googleProductId);
  // No entry means that nothing has been counted yet: with a limit of 3, all 3 are left.
  return left ? *left : globalShopInfo->limitCount;
}

void BtnBuyUniversalCardItem::UpdatePurchaseLimitation() {
  // Without a limit the text is hidden, and Left is not asked.
  ObjectAvailableText()->SetActive(IsPurchaseLimitation());
  if (!IsPurchaseLimitation()) return;
  LabelAvailableText()->SetText(
      GetLocalization("ShoPanel_UniversalCard_Available", Left(), globalShopInfo->limitCount));
}

void BtnBuyUniversalCardItem::OnButtonExtendBtnBuyUniversalCardItemClicked() {
  BtnBuyUniversalCardItemComponents::OnButtonExtendBtnBuyUniversalCardItemClicked();
  if (!productIapInfo) return;
  if (IsPurchaseLimitation() && !IsCanBePurchased()) {
    return TipManager::ShowTip(GetLocalization("ShoPanel_UniversalCard_PurchaseHint"));
  }
  // The cell may show something else, or be gone, when the answer comes.
  const engine::Ref<BtnBuyUniversalCardItem> self = this;
  BFIAPManager::Instance().PurchaseProduct(productIapInfo->googleProductId, "shop", [self](bool bought) {
    // A purchase that did not go through leaves the text alone, as it used up nothing.
    if (bought && self) self->UpdatePurchaseLimitation();
  });
}

}  // namespace UIModule
