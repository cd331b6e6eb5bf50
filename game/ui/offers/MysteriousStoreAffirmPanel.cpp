/*
 * Asks for a last yes before gems are spent on an offer. Show keeps the goods, the price and the
 * offer, and the buy button uses them up. Only after Pay has succeeded is the offer marked with
 * the store and the reward given.
 */
#include "game/ui/offers/MysteriousStoreAffirmPanel.h"

#include "game/core/constants/ConfigIds.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, MysteriousStoreAffirmPanel);

namespace UIModule {

void MysteriousStoreAffirmPanel::OnCreated() {
  SetTweenRoot(ObjectRoot());
}

engine::Task<> MysteriousStoreAffirmPanel::Show(PanelArgs args) {
  co_await MysteriousStoreAffirmPanelComponents::Show(args);
  _rewardConfig = args.Get<GameModule::RewardConfig>(0);
  price = args.Get<int>(1);
  offer_ = args.Get<GameModule::MysteriousStoreManager::Offer>(2);
  // With no goods in the list the cell is left alone and only the price is written.
  if (!_rewardConfig.RewardAssetList.empty()) RewardItemUIRewardItemUI()->UpdateInfo(_rewardConfig.RewardAssetList[0]);
  LabelTxtPriceNum()->SetText(std::to_string(price));
}

void MysteriousStoreAffirmPanel::OnButtonExtendBtnBuyClicked() {
  if (IsPlayTween() || !offer_) return;
  MysteriousStoreAffirmPanelComponents::OnButtonExtendBtnBuyClicked();
  // Taken out before anything else, so a second tap stops at the check above.
  const auto offer = std::exchange(offer_, nullptr);
  Hide();
  if (!GameModule::UserResourcesManager::Instance().Pay(StrConstants::ResourcesId::Diamond, price,
                                                        _rewardConfig.currencyTransactionSceneType)) {
    // It has led to where gems are sold.
    UIManager::HideIfShowing(PanelPaths::MysteriousStorePanel);
    return;
  }
  GameModule::MysteriousStoreManager::Instance().BuyMysteriousStoreItem(offer);
  GameModule::RewardManager::Instance().RewardUserAndShowPanel(_rewardConfig);
  // Comes last, so that whoever redraws on it finds the purchase already entered.
  EventManager::Instance().TriggerEvent(Events::MysteriousStoreRefresh);
}

}  // namespace UIModule
