/*
 * Draws one daily offer and carries out its sale, by a video or through a confirming panel. Init
 * stores the row and the shared offer, then draws the card and its state; later redraws go through
 * UpdateUI, which reads isBuy from that offer. A sale is recorded in ShopManager, and for cards an
 * event then makes the cells that show the same card redraw. Callbacks hold the offer they began
 * with, because the cell may have been given another one by the time they run.
 */
#include "game/ui/shop/BtnBuyCardItem.h"

#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/Attempt.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/ApplyRewardBase.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/ui/framework/AdButtonExtend.h"
#include "game/ui/framework/CellLook.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/shop/ImgIAPCardItem.h"
#include "game/ui/shop/ShopGoods.h"

PANEL_CLASS(UIModule, BtnBuyCardItem);

namespace UIModule {

using DataModule::DataManager;
using DataModule::UserDailyShopCardData;
using GameModule::CurrencyTransactionSceneType;
using GameModule::RewardConfig;
using GameModule::ShopManager;
using StrConstants::ResourcesId;

bool BtnBuyCardItem::IsGems() const {
  return data->cardId == UserDailyShopCardData::kFreeGems;
}
bool BtnBuyCardItem::IsFree() const {
  // A negative price marks a card that a video pays for; 0 would still count as a price.
  return IsGems() || data->price < 0;
}

RewardConfig BtnBuyCardItem::RewardOf(const UserDailyShopCardData& offer) {
  const bool gems = offer.cardId == UserDailyShopCardData::kFreeGems;
  // Text of the form id:count, so 20 copies of card X give "X:20"; the gem offer's marker is
  // swapped for the real resource id first.
  return {(gems ? std::string(ResourcesId::Diamond) : offer.cardId) + ":" + std::to_string(offer.count),
          CurrencyTransactionSceneType::daily_offer_shop};
}

void BtnBuyCardItem::Bought(const Offer& offer) {
  // The recording comes first, since the check below reads isBuy as it stands afterwards.
  ShopManager::Instance().RecordBuyDaliyReward(offer);
  // One of another day is in no cell any more.
  if (offer->isBuy) EventManager::Instance().TriggerEvent(Events::ShopBuyCardSuccess, offer->cardId);
}

void BtnBuyCardItem::Init(const DataModule::GlobalShopInfo& row, Offer offer) {
  // Only the address is kept, so the row must outlive its use by the cell.
  shopInfo = &row;
  data = std::move(offer);
  if (!data) return;
  // Init may run again for the same cell; the flag keeps it to one subscription.
  if (!std::exchange(listens_, true)) {
    EventManager::Instance().StartListening(Events::ShopBuyCardSuccess, this, &BtnBuyCardItem::ShopBuyCardSuccess);
  }
  Objectshop_bg_blue()->SetActive(!IsGems());
  Objectshop_bg_green()->SetActive(IsFree());
  ObjectBtnAd()->SetActive(IsFree());
  ObjectImgManyDiamond()->SetActive(IsGems());
  // The card tile is given the count itself in ShowCard, so the label stays empty beside it.
  const std::string copies = ImgIAPCardItemImgIAPCardItem() ? "" : "x" + std::to_string(data->count);
  LabelTxtGetDiamondNum()->SetText(IsGems() ? ShopGoods(shopInfo->reward()).count : copies);
  ImageImgPriceCoin()->SetPicture(shopInfo->priceResourceId == ResourcesId::Diamond ? "price/gem" : "price/coin");
  if (IsGems()) {
    LabelTxtProductName()->SetTerm("ShopPanel_Gems");
    UIFramework::ShowRarity(ImageShell(), ImagePips(), -1, true);
  }
  ShowCard();
  if (IsFree()) {
    // A video may end when the cell shows another day's offer.
    const auto reward = [this, shown = data] {
      shown->cardId == UserDailyShopCardData::kFreeGems ? DailyAdCallBack(shown) : EpicCardCallBack(shown);
    };
    // The check reads data when it is called and so follows the offer then in the cell, while
    // reward keeps the one that was shown here.
    AdButtonExtendBtnAd()->SetInfo(IsGems() ? "free_gems" : "Epic_Card", reward, [this] { return !data->isBuy; });
  }
  UpdateUI();
}

void BtnBuyCardItem::ShowCard() {
  // The older art shows the copies for the next level too.
  engine::SceneObject* cell = ObjectNewRewardItemUI() ? ObjectNewRewardItemUI() : ObjectImgIAPCardItem();
  cell->SetActive(!IsGems());
  if (IsGems()) return;
  if (const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(data->cardId)) {
    LabelTxtProductName()->SetTerm(card->name);
    UIFramework::ShowRarity(ImageShell(), ImagePips(), card->RareLevel(), true);
  }
  // The tile takes card and count as one text, such as "Card:X,5".
  if (ImgIAPCardItem* tile = ImgIAPCardItemImgIAPCardItem()) {
    tile->Init("Card:" + data->cardId + "," + std::to_string(data->count), false);
    return;
  }
  const auto goods = RewardOf(*data).RewardAssetList;
  // A reward that yields no asset hides the cell, and goods[0] is then not read.
  cell->SetActive(!goods.empty());
  if (!goods.empty()) RewardItemUINewRewardItemUI()->UpdateInfo(goods[0]);
}

void BtnBuyCardItem::UpdateUI() {
  if (!data) return;
  const bool open = !data->isBuy;
  ObjectTxtFree()->SetActive(open && IsFree());
  ObjectTxtPrice()->SetActive(open && !IsFree());
  LabelTxtPrice()->SetText(std::to_string(data->price));
  ObjectImgBuyEd()->SetActive(!open);
  if (IsFree()) AdButtonExtendBtnAd()->SetVideoBtnInter(open);
  ShowTimeLeft();
}

void BtnBuyCardItem::ShowTimeLeft() {
  // A free offer has no price to check, and a sold one no longer shows its price.
  if (!data || data->isBuy || IsFree()) return;
  UIFramework::ShowPayable(ObjectFoot(), LabelTxtPrice(),
                           GameModule::UserResourcesManager::Instance().CanPay(shopInfo->priceResourceId, data->price));
}

void BtnBuyCardItem::OnButtonExtendBtnBuyCardItemClicked() {
  BtnBuyCardItemComponents::OnButtonExtendBtnBuyCardItemClicked();
  if (!data || data->isBuy || IsFree()) return;
  UIManager& panels = UIManager::Instance();
  if (!IsNewArt()) {
    panels.ShowPanel(PanelPaths::BuyResCardTwoSurePanel, {true, shopInfo, data}).Forget();
    return;
  }
  // Holds the offer and not the cell, so that a late confirmation still records what was chosen.
  const auto bought = [offer = data] {
    Bought(offer);
    TipManager::ShowTip(GetLocalization("ShopPanel_BuySuccess"));
  };
  panels
      .ShowPanel(PanelPaths::ConfirmPurchasePanel,
                 {shopInfo->priceResourceId, data->price, RewardOf(*data), std::function<void()>(bought)})
      .Forget();
}

void BtnBuyCardItem::ShopBuyCardSuccess(const std::string& cardId) {
  // Two cells with the same card both redraw, each from its own isBuy.
  if (data && cardId == data->cardId) UpdateUI();
}

// --- What a video brings

void BtnBuyCardItem::DailyAdCallBack(const Offer& offer) {
  // A second video for the same offer pays nothing.
  if (offer->isBuy) return;
  auto& events = EventManager::Instance();
  // The counter waits for what flies there.
  ToolModule::Attempt("the counter of gems", [&] { events.TriggerEvent(Events::GemNoUpdateUI, false); });
  GameModule::UserResourcesManager::Instance().AddResourceCount(ResourcesId::Diamond,
                                                                ToInt(ShopGoods(shopInfo->reward()).count), false,
                                                                CurrencyTransactionSceneType::daily_offer_shop);
  ShopManager::Instance().RecordBuyDaliyReward(offer);
  // Must be set before UpdateUI, which draws the sold state from it.
  offer->isBuy = true;
  UpdateUI();
  // The figure after the semicolon is the cell that the flight begins at.
  events.TriggerEvent(Events::ShopRewardFlyAni, shopInfo->reward() + ";0");
  VideoEnded();
}

void BtnBuyCardItem::EpicCardCallBack(const Offer& offer) {
  if (offer->isBuy) return;
  const std::string count = std::to_string(offer->count);
  // The new art hands out and shows the card through one call; the old one gives it first and then
  // opens the panel itself.
  if (IsNewArt()) {
    RewardConfig reward(CurrencyTransactionSceneType::shop_related);
    reward.RewardAssetList.push_back(std::make_shared<GameModule::RewardConfigSingle>(
        offer->cardId, std::vector<std::string>{count, GameModule::ApplyRewardBase::BuildPlacementArg("shop_rv")}));
    GameModule::RewardManager::Instance().RewardUserAndShowPanel(reward);
  } else {
    GameModule::HeroCardManager::Instance().GetCard(offer->cardId, offer->count,
                                                    CurrencyTransactionSceneType::shop_related,
                                                    GameModule::CurrencyType::none, "shop_rv");
    UIManager::Instance()
        .ShowPanel(PanelPaths::CongratulationsGetGiftPackPanel, {"Card:" + offer->cardId + "," + count})
        .Forget();
  }
  Bought(offer);
  // Not before Bought: its check would then pass for an offer of another day too. Set here, it
  // still stops a second video from paying again.
  offer->isBuy = true;
  VideoEnded();
}

void BtnBuyCardItem::VideoEnded() {
  EventManager::Instance().TriggerEvent(Events::WatchDailyOffersAdEnd);
  ShopManager::Instance().AskForRedDot();
}

}  // namespace UIModule
