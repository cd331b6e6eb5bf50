/*
 * Draws a shop cell for one of three resources and sells from it, with a single code path for all
 * three. Which resource it is follows from the widgets of the layout, and OfResource turns that
 * into a table entry that the other methods read. Whether the cell is free or paid depends on
 * shopInfo alone: null leads to ShowFree and the video callback, a row to ShowPaid and a
 * confirming panel. The free side keeps its remaining videos in the player's saved record, which
 * AdCallBack lowers and saves before it redraws.
 */
#include "game/ui/shop/BtnBuyCoinItem.h"

#include "engine/base/BigInt.h"
#include "engine/ui/TweenAnimation.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/Attempt.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/ShopManager.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/framework/AdButtonExtend.h"
#include "game/ui/framework/CellLook.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/ShopGoods.h"

PANEL_CLASS(UIModule, BtnBuyCoinItem);

namespace UIModule {

using DataModule::DataManager;
using GameModule::CurrencyTransactionSceneType;
using GameModule::CurrencyType;
using StrConstants::ResourcesId;

// What sets the three resources apart, so that the rest of the code needs few branches on them.
struct BtnBuyCoinItem::Kind {
  std::string_view resource;
  // Amount that one video brings.
  int free;
  // Points to the member of PlayerAdData that counts this resource's videos, so that Left reaches
  // any of the three alike.
  int DataModule::PlayerAdData::*left;
  const char *placement, *name;
  // Event sent with false just before the amount is added.
  std::string_view holdsCounter;
  CurrencyTransactionSceneType scene;
  CurrencyType used;
  // By the last digit of the row's id.
  const char *icons[3], *newIcons[3];
};

const BtnBuyCoinItem::Kind& BtnBuyCoinItem::OfResource() const {
  static const Kind kKinds[] = {{ResourcesId::OutSideCoin,
                                 100,
                                 &DataModule::PlayerAdData::WatchCoinAdCount,
                                 "free_coins",
                                 "ShopPanel_Coins",
                                 Events::CoinNoUpdateUI,
                                 CurrencyTransactionSceneType::coins_shop,
                                 CurrencyType::none,
                                 {"icon_BF_sd_11", "icon_BF_sd_12", "icon_BF_sd_13"},
                                 {"ziyuan_jinbi_1", "ziyuan_jinbi_2", "ziyuan_jinbi_3"}},
                                {ResourcesId::Wood,
                                 50,
                                 &DataModule::PlayerAdData::WatchWoodAdCount,
                                 "free_woods",
                                 "ShopPanel_Wood",
                                 Events::WoodNoUpdateUI,
                                 CurrencyTransactionSceneType::wood_shop,
                                 CurrencyType::none,
                                 {"icon_BF_sd_14", "icon_BF_sd_15", "icon_BF_sd_16"},
                                 {"ziyuan_mucai_1", "ziyuan_mucai_2", "ziyuan_mucai_3"}},
                                {ResourcesId::AbilityStone,
                                 5,
                                 &DataModule::PlayerAdData::WatchStoneAdCount,
                                 "free_stones",
                                 "AbilitySystem2_ShopRuneStone1",
                                 Events::RuneStoneNoUpdateUI,
                                 CurrencyTransactionSceneType::abilitystone_shop,
                                 CurrencyType::gems,
                                 {"icon_BF_xjnxt_1", "icon_BF_xjnxt_2", "icon_BF_xjnxt_3"},
                                 {"ziyuan_fuwenshi_2", "ziyuan_fuwenshi_3", "ziyuan_fuwenshi_4"}}};
  // The layout tells the resource by the icon it has: coin, wood, else stone. The order of kKinds
  // must match these indices.
  return kKinds[ImageImgCoinIcon() ? 0 : ImageImgWoodIcon() ? 1 : 2];
}

int& BtnBuyCoinItem::Left() const {
  // A reference into the player's record, so that --Left() changes what is saved.
  return (*DataManager::newUserData->playerAdData).*OfResource().left;
}

engine::Image* BtnBuyCoinItem::Icon() const {
  return ImageImgCoinIcon() ? ImageImgCoinIcon() : ImageImgWoodIcon() ? ImageImgWoodIcon() : ImageImgAbilityStoneIcon();
}

engine::Label* BtnBuyCoinItem::Amount() const {
  // Two choices cover three kinds: a layout without TxtCoinNum shows its amount in TxtWoodNum.
  return LabelTxtCoinNum() ? LabelTxtCoinNum() : LabelTxtWoodNum();
}

void BtnBuyCoinItem::Init(const DataModule::GlobalShopInfo* row, bool isMostExpensive) {
  // Null makes this the free cell, and the later checks of shopInfo rest on that.
  shopInfo = row;
  Objectshop_bg_green()->SetActive(!row);
  Objectshop_bg_blue()->SetActive(!isMostExpensive);
  Objectshop_bg_dablue()->SetActive(isMostExpensive);
  ObjectBtnAd()->SetActive(!row);
  if (row) return ShowPaid();
  // A paid cell has returned already, so listening starts with the first free Init and happens
  // once. The handler checks shopInfo again, as the cell may have been given a row since.
  if (!std::exchange(listens_, true)) {
    EventManager::Instance().StartListening(Events::TimeToZeroRefreshFreeResUI, this,
                                            &BtnBuyCoinItem::TimeToZeroRefreshFreeResUI);
  }
  AdButtonExtendBtnAd()->SetInfo(
      OfResource().placement, [this] { AdCallBack(); }, [this] { return Left() > 0; });
  ShowFree();
}

// --- The free cell

void BtnBuyCoinItem::ShowFree() {
  const int left = Left();
  const bool any = left > 0;
  // Reported on each redraw that still has a video to offer.
  if (any) SDKModule::BFSDKManager::Instance().OnRewardedVideoButtonShown(OfResource().placement);
  Amount()->SetText(std::to_string(OfResource().free));
  ObjectImgBuyEd()->SetActive(!any);
  ObjectTxtFree()->SetActive(any);
  LabelTxtFree()->SetText(GetLocalization("MainReadyPanel_Free") + "(" + std::to_string(left) + ")");
  LabelTxtName()->SetTerm(OfResource().name);
  ObjectTxtPriceNum()->SetActive(false);
  Objectshop_light()->SetActive(any);
  AdButtonExtendBtnAd()->SetVideoBtnInter(any);
  auto* motion = Icon()->Object().Get<engine::TweenAnimation>();
  // Touched only when the state differs, so that a redraw does not start a running motion anew.
  if (any != motion->Playing()) any ? motion->Play() : motion->Stop();
}

void BtnBuyCoinItem::AdCallBack() {
  // Two videos may have begun for the last one.
  if (shopInfo || Left() < 1) return;
  const Kind& kind = OfResource();
  auto& events = EventManager::Instance();
  // The counter waits for what flies there.
  ToolModule::Attempt("a counter", [&] { events.TriggerEvent(kind.holdsCounter, false); });
  GameModule::UserResourcesManager::Instance().AddResourceCount(kind.resource, kind.free, false, kind.scene, false,
                                                                kind.used);
  // Counted down before the save, so that the stored record has it, and before ShowFree, which
  // draws the new number.
  --Left();
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerAdData>();
  GameModule::ShopManager::Instance().AskForRedDot();
  events.TriggerEvent(Events::WatchDailyOffersAdEnd);
  // The flight of a free reward begins at cell 1.
  events.TriggerEvent(Events::ShopRewardFlyAni, FlyText(std::to_string(kind.free), '1'));
  ShowFree();
}

void BtnBuyCoinItem::TimeToZeroRefreshFreeResUI() {
  if (!shopInfo) ShowFree();
}

// --- The others

void BtnBuyCoinItem::ShowPaid() {
  const Kind& kind = OfResource();
  // A blank id gives a character outside '1' to '3', which leaves the picture as it is.
  const char cell = shopInfo->id.empty() ? ' ' : shopInfo->id.back();
  Amount()->SetText(ShopGoods(shopInfo->reward()).count);
  ObjectTxtPriceNum()->SetActive(true);
  LabelTxtPriceNum()->SetText(shopInfo->priceValue);
  LabelTxtName()->SetTerm(shopInfo->name);
  ShowTimeLeft();
  for (engine::SceneObject* part : {ObjectImgBuyEd(), ObjectTxtFree(), Objectshop_light()}) part->SetActive(false);
  if (cell < '1' || cell > '3') return;
  // An id that ends in 2 takes the second picture: for coins, icon_BF_sd_12 in the old art and
  // ziyuan_jinbi_2 in the new.
  const std::string path = PathInArt(std::string("04MetaGameBundle/Sprites/ShopPanel/") + kind.icons[cell - '1'],
                                     std::string("SpritesBundleNew/Dynamic/Items/Shop/") + kind.newIcons[cell - '1']);
  ShowPicture(Icon(), path + ".png").Forget();
}

void BtnBuyCoinItem::ShowTimeLeft() {
  if (!shopInfo) return;
  // The price is text in the table; one that does not parse counts as 0.
  const engine::BigInt price = engine::BigInt::Parse(shopInfo->priceValue).value_or(0);
  UIFramework::ShowPayable(ObjectFoot(), LabelTxtPriceNum(),
                           GameModule::UserResourcesManager::Instance().CanPay(shopInfo->priceResourceId, price));
}

std::string BtnBuyCoinItem::FlyText(std::string_view count, char cell) const {
  return "Resources:" + std::string(OfResource().resource) + "," + std::string(count) + ";" + cell;
}

void BtnBuyCoinItem::OnButtonExtendBtnBuyCoinItemClicked() {
  BtnBuyCoinItemComponents::OnButtonExtendBtnBuyCoinItemClicked();
  // The free cell pays out through its video button, not through this one.
  if (!shopInfo) return;
  const std::string count = ShopGoods(shopInfo->reward()).count;
  UIManager& panels = UIManager::Instance();
  if (!IsNewArt()) {
    // The free cell comes first in the list of cells.
    const char cell = static_cast<char>(shopInfo->id.back() + 1);
    // A row whose id ends in 2 flies from cell 3, as the free cell takes 1.
    panels.ShowPanel(PanelPaths::BuyResCardTwoSurePanel, {false, shopInfo, FlyText(count, cell)}).Forget();
    return;
  }
  const GameModule::RewardConfig goods(std::string(OfResource().resource) + ":" + count, OfResource().scene);
  // Captures nothing of the cell, so it does not depend on the cell still being there.
  const auto bought = [] { TipManager::Instance().ShowTip(GetLocalization("ShopPanel_BuySuccess")); };
  panels
      .ShowPanel(PanelPaths::ConfirmPurchasePanel,
                 {shopInfo->priceResourceId, shopInfo->priceValue, goods, std::function<void()>(bought)})
      .Forget();
}

}  // namespace UIModule
