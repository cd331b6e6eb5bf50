/*
 * Asks before something is bought for a resource, then pays, grants the reward and calls back. The
 * caller passes resource id, price, reward and two actions, one for success and one for too little
 * money; missing ones become empty values. Show reads them anew each time and Refresh draws price
 * and reward. The tap decides once whether the player can pay and follows that answer to the end.
 */
#include "game/ui/shop/ConfirmPurchasePanel.h"

#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/RewardItemUI.h"

PANEL_CLASS(UIModule, ConfirmPurchasePanel);

namespace UIModule {

using engine::BigInt;
using GameModule::RewardConfig;
using GameModule::UserResourcesManager;

// Prices come as texts and as numbers; what is none costs nothing.
static BigInt PriceOf(const UIFramework::PanelArgs& args, int place) {
  // The types are tried in turn and the first that fits counts; no match leaves 0. A double loses
  // its fraction, so 9.9 becomes 9, and a negative price is raised to 0.
  BigInt price = 0;
  if (args.Has<std::string>(place)) {
    price = BigInt::Parse(args.Text(place)).value_or(0);
  } else if (args.Has<BigInt>(place)) {
    price = args.Get<BigInt>(place);
  } else if (args.Has<std::int64_t>(place)) {
    price = args.Get<std::int64_t>(place);
  } else if (args.Has<double>(place)) {
    price = static_cast<std::int64_t>(args.Get<double>(place));
  }
  return price < 0 ? 0 : price;
}

void ConfirmPurchasePanel::OnCreated() {
  SetTweenRoot(ObjectImgBg());
  // Kept because Refresh may paint the label red; without it the original colour could not be
  // restored at the next showing.
  _defaultBuyTextColor = LabelTxtBuy()->GetColour();
}

engine::Task<> ConfirmPurchasePanel::Show(PanelArgs args) {
  co_await ConfirmPurchasePanelComponents::Show(args);
  answered_ = false;
  _resourceId = args.Has<std::string>(0) ? args.Text(0) : "";
  _resourceCount = PriceOf(args, 1);
  // Cleared first, so a call without a reward does not show or grant the previous one.
  _rewardConfig.reset();
  if (args.Has<RewardConfig>(2)) _rewardConfig = args.Get<RewardConfig>(2);
  using Action = std::function<void()>;
  _onPurchaseSuccess = args.Has<Action>(3) ? args.Get<Action>(3) : Action();
  _onCannotAfford = args.Has<Action>(4) ? args.Get<Action>(4) : Action();
  Refresh();
}

void ConfirmPurchasePanel::Refresh() {
  LabelTxtBuy()->SetText(ToolModule::StringTool::ToSpriteTag(_resourceCount.ToString(), _resourceId));
  LabelTxtBuy()->SetColour(CanAfford() ? _defaultBuyTextColor : engine::Colour{1, 0, 0, 1});
  // The panel has one cell and shows the first thing, while the purchase grants the whole
  // configuration.
  const bool any = _rewardConfig && !_rewardConfig->RewardAssetList.empty();
  ObjectNewRewardItemUI()->SetActive(any);
  if (!any) return;
  RewardItemUINewRewardItemUI()->SetIsShowCount(true);
  RewardItemUINewRewardItemUI()->UpdateInfo(_rewardConfig->RewardAssetList[0]);
}

bool ConfirmPurchasePanel::CanAfford() const {
  // Free things are affordable without asking the manager, even when no resource id was given.
  return _resourceCount == 0 || UserResourcesManager::Instance().CanPay(_resourceId, _resourceCount);
}

void ConfirmPurchasePanel::OnButtonExtendBtnBuyClicked() {
  // While it grows it could not close after the purchase.
  if (IsPlayTween() || std::exchange(answered_, true)) return;
  const bool affordable = CanAfford();
  if (affordable) ConfirmPurchasePanelComponents::OnButtonExtendBtnBuyClicked();
  Hide();
  // Moved out of the field into a local, so it belongs to this answer and stays valid if Show sets
  // new actions meanwhile.
  const auto after = std::exchange(affordable ? _onPurchaseSuccess : _onCannotAfford, {});
  // With too little money the action runs before the payment is tried, because Pay may lead the
  // player elsewhere.
  if (!affordable && after) after();
  const auto scene = _rewardConfig ? _rewardConfig->currencyTransactionSceneType
                                   : GameModule::CurrencyTransactionSceneType::shop_related;
  // Leads to where the missing thing is sold.
  if (_resourceCount > 0 && !UserResourcesManager::Instance().Pay(_resourceId, _resourceCount, scene)) return;
  if (_rewardConfig) GameModule::RewardManager::Instance().RewardUserAndShowPanel(*_rewardConfig);
  // Runs last, when price and reward are settled, so the caller finds the new amounts.
  if (after) after();
}

}  // namespace UIModule
