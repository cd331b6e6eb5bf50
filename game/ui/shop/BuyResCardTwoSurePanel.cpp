/*
 * Confirms and carries out purchases paid with the game's own currencies, either a card of the day
 * or an amount of a resource. Show stores which of the two it is, and isCard then decides how the
 * other fields are read, what is drawn and which purchase runs. The price is paid before anything
 * is granted, so a refused payment changes neither cards nor resources. A card ends in the
 * congratulations panel, a resource in the event that starts the flight to its counter.
 */
#include "game/ui/shop/BuyResCardTwoSurePanel.h"

#include "engine/base/BigInt.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/records/ShopOffers.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/ImgIAPCardItem.h"
#include "game/ui/shop/ShopGoods.h"

PANEL_CLASS(UIModule, BuyResCardTwoSurePanel);

namespace UIModule {

using engine::BigInt;
using GameModule::CurrencyTransactionSceneType;
using GameModule::CurrencyType;
using GameModule::UserResourcesManager;
using StrConstants::ResourcesId;

engine::Task<> BuyResCardTwoSurePanel::Show(PanelArgs args) {
  co_await BuyResCardTwoSurePanelComponents::Show(args);
  answered_ = false;
  isCard = args.Get<bool>(0);
  shopInfo = args.Has<const DataModule::GlobalShopInfo*>(1) ? args.Get<const DataModule::GlobalShopInfo*>(1) : nullptr;
  // The third argument has two meanings: the offer for a card, the flight's text for a resource.
  // The flag must be read first, and the field not in use is emptied so that nothing remains from
  // the last showing.
  data = isCard ? args.Get<BtnBuyCardItem::Offer>(2) : nullptr;
  cofig = isCard ? "" : args.Text(2);
  ObjectRewardRoot()->SetActive(isCard);
  ObjectTxtCardTip()->SetActive(isCard);
  ObjectImgResIcon()->SetActive(!isCard);
  // The tap handler repeats this condition, so a panel opened without its data sells nothing.
  if (!shopInfo || (isCard && !data)) co_return;
  isCard ? ShowCard() : ShowResource();
  // Other currencies leave the picture as the layout has it.
  if (shopInfo->priceResourceId == ResourcesId::OutSideCoin) ImageImgCoin()->SetPicture("price/coin");
  if (shopInfo->priceResourceId == ResourcesId::Diamond) ImageImgCoin()->SetPicture("price/gem");
}

void BuyResCardTwoSurePanel::ShowCard() {
  ImgIAPCardItem* tile = ImgIAPCardItemImgIAPCardItem();
  tile->Init("Card:" + data->cardId + "," + std::to_string(data->count), false);
  tile->ShowCardName(false);
  tile->ShowRareLevel();
  // A card's price comes from the offer, not from the row; the row gives the currency.
  LabelTxtPriceNum()->SetText(std::to_string(data->price));
}

void BuyResCardTwoSurePanel::ShowResource() {
  LabelTxtResNum()->SetText(ShopGoods(shopInfo->reward()).count);
  // Here priceValue is an amount written as text, unlike in the packs for money, where it is a
  // product id.
  LabelTxtPriceNum()->SetText(shopInfo->priceValue);
  // The id's last character chooses one of three pictures. With '2' the place is 1, which gives
  // number 12 for coins, 15 for wood and 2 for the rest. An empty id becomes a blank, which lies
  // below '1' and so loads no picture.
  const char last = shopInfo->id.empty() ? ' ' : shopInfo->id.back();
  if (last < '1' || last > '3') return;
  const int place = last - '1';
  const std::string icon = shopInfo->group == "Coins"   ? "icon_BF_sd_" + std::to_string(11 + place)
                           : shopInfo->group == "Woods" ? "icon_BF_sd_" + std::to_string(14 + place)
                                                        : "icon_BF_xjnxt_" + std::to_string(1 + place);
  ShowPicture(ImageImgResIcon(), "04MetaGameBundle/Sprites/ShopPanel/" + icon + ".png").Forget();
}

void BuyResCardTwoSurePanel::OnButtonExtendBtnBuyClicked() {
  // While it grows it could not close after the purchase.
  if (IsPlayTween() || !shopInfo || (isCard && !data) || std::exchange(answered_, true)) return;
  BuyResCardTwoSurePanelComponents::OnButtonExtendBtnBuyClicked();
  // Closed before paying, so whatever the purchase opens does so after this panel was told to go.
  Hide();
  isCard ? BuyCard() : BuyResource();
}

// A price of zero or less succeeds without asking the resource manager, so free things need no
// currency.
bool BuyResCardTwoSurePanel::Pay(const BigInt& price, CurrencyTransactionSceneType scene) const {
  return price <= 0 || UserResourcesManager::Instance().Pay(shopInfo->priceResourceId, price, scene);
}

void BuyResCardTwoSurePanel::BuyCard() {
  if (!Pay(data->price, CurrencyTransactionSceneType::daily_offer_shop)) return;
  const std::string& resource = shopInfo->priceResourceId;
  // Tells the card manager what was paid with; a currency other than coins or gems is passed as
  // none.
  const CurrencyType used = resource == ResourcesId::OutSideCoin ? CurrencyType::coins
                            : resource == ResourcesId::Diamond   ? CurrencyType::gems
                                                                 : CurrencyType::none;
  GameModule::HeroCardManager::Instance().GetCard(data->cardId, data->count, CurrencyTransactionSceneType::shop_related,
                                                  used);
  // The offer is marked after payment and grant, so a refused payment leaves it on sale.
  BtnBuyCardItem::Bought(data);
  TipManager::ShowTip(GetLocalization("ShopPanel_BuySuccess"));
  UIManager::Instance()
      .ShowPanel(PanelPaths::CongratulationsGetGiftPackPanel,
                 {"Card:" + data->cardId + "," + std::to_string(data->count)})
      .Forget();
}

void BuyResCardTwoSurePanel::BuyResource() {
  const ShopGoods goods(shopInfo->reward());
  // Whatever is neither wood nor talent stones is treated as coins, for the scene as well as for
  // the counter.
  const bool wood = goods.id == ResourcesId::Wood, stones = goods.id == ResourcesId::AbilityStone;
  const auto scene = wood     ? CurrencyTransactionSceneType::wood_shop
                     : stones ? CurrencyTransactionSceneType::abilitystone_shop
                              : CurrencyTransactionSceneType::coins_shop;
  const std::string_view counter = wood     ? Events::WoodNoUpdateUI
                                   : stones ? Events::RuneStoneNoUpdateUI
                                            : Events::CoinNoUpdateUI;
  auto& events = EventManager::Instance();
  // The counter waits for what flies there.
  events.TriggerEvent(counter, false);
  // A failed payment starts no flight, so the counter must be released here or it would go on
  // waiting.
  if (!Pay(BigInt::Parse(shopInfo->priceValue).value_or(0), scene)) return events.TriggerEvent(counter, true);
  UserResourcesManager::Instance().AddResourceCount(goods.id, BigInt::Parse(goods.count).value_or(0), false, scene,
                                                    false, CurrencyType::gems);
  TipManager::ShowTip(GetLocalization("ShopPanel_BuySuccess"));
  // The text given at opening tells the flight what to show; it is sent after the amount has been
  // added.
  events.TriggerEvent(Events::ShopRewardFlyAni, cofig);
}

}  // namespace UIModule
