/*
 * Shows one offer with its goods, discount and price, and starts the purchase on a tap. InitItem
 * works out _rewardConfig and price, and Ask passes them on, so a tap does nothing before InitItem
 * has run. In the old art the affirm panel pays and books the purchase itself; in the new art the
 * confirm panel is given callbacks instead.
 */
#include "game/ui/offers/MysteriousStoreItem.h"

#include <cmath>

#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/StringTool.h"
#include "game/data/records/ShopOffers.h"
#include "game/data/tables/IGlobalAssetsInfo.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"
#include "game/ui/offers/OfferParts.h"

PANEL_CLASS(UIModule, MysteriousStoreItem);

namespace UIModule {

using GameModule::MysteriousStoreManager;
using OfferParts::Either;
using StrConstants::ResourcesId;

void MysteriousStoreItem::InitItem(Offer data) {
  _data = std::move(data);
  // In the old art it moves, from its beginning.
  if (auto* light = SkeletalBackground()) light->SetClip("action");
  // The reward text is built as id and count: id 1013 with a count of 8 gives "1013:8".
  _rewardConfig = {_data->AssetsInfoId + ":" + std::to_string(_data->Count),
                   GameModule::CurrencyTransactionSceneType::mysteriousStore_Item_buy};
  const auto& rewards = _rewardConfig.RewardAssetList;
  // Null if the text gave no reward or the reward has no Info. The price is then 0 and the offer
  // can't be bought.
  const auto* goods = rewards.empty() ? nullptr : rewards.front()->Info;
  price = goods ? MysteriousStoreManager::CalculateTheTotalValue(_data->Count, _data->GetSinglePrice(), _data->Discount)
                : 0;
  const bool isForSale = !_data->IsGet && goods;
  ButtonExtendMysteriousStoreItem()->SetInteractable(isForSale);
  ObjectIsGet()->SetActive(_data->IsGet);
  ObjectPurchasedText()->SetActive(_data->IsGet);
  ObjectPriceText()->SetActive(isForSale);
  LabelPriceText()->SetText(ToolModule::StringTool::ToSpriteText(std::to_string(price), ResourcesId::Diamond));
  // Leaves only after the button and the marks are set, since a cell that is used again would
  // otherwise keep those of its last offer.
  if (!goods) return;
  LabelName()->SetTerm(goods->Name());
  // Halves go to the even number.
  LabelDiscountText()->SetText(
      GetLocalization("MysteriousStoreItem_Tag", static_cast<int>(std::nearbyint(_data->Discount * 100))));
  Either(RewardItemUIRewardItemUI(), RewardItemUINewRewardItemUI())->UpdateInfo(rewards.front());
}

void MysteriousStoreItem::OnButtonExtendMysteriousStoreItemClicked() {
  MysteriousStoreItemComponents::OnButtonExtendMysteriousStoreItemClicked();
  Ask();
}

void MysteriousStoreItem::Ask() const {
  // Covers a cell without an offer, one already bought and one whose reward couldn't be read.
  if (!_data || _data->IsGet || _rewardConfig.RewardAssetList.empty()) return;
  if (!IsNewArt()) {
    UIManager::Instance()
        .ShowPanel(std::string(PanelPaths::MysteriousStoreAffirmPanel), {_rewardConfig, price, _data})
        .Forget();
    return;
  }
  // Holds the offer itself rather than the cell, which may show another one by the time the
  // purchase is through.
  const auto bought = [offer = _data] {
    MysteriousStoreManager::Instance().BuyMysteriousStoreItem(offer);
    EventManager::Instance().TriggerEvent(Events::MysteriousStoreRefresh);
    TipManager::ShowTip(GetLocalization("ShopPanel_BuySuccess"));
  };
  const auto leave = [] { UIManager::HideIfShowing(PanelPaths::NewMysteriousStorePanel); };
  UIManager::Instance()
      .ShowPanel(std::string(PanelPaths::ConfirmPurchasePanel),
                 {ResourcesId::Diamond, price, _rewardConfig, bought, leave})
      .Forget();
}

}  // namespace UIModule
