/*
 * Gets a card the copies it lacks for its next level, for wild cards or gems. Show takes the
 * record and ShowCard works out three amounts, which the labels display and the button handlers
 * later spend. Each purchase runs in the same order: pay, add the copies, then return to the
 * card's page through BackToCard. Whether the layout has a gems button decides which labels are
 * filled.
 */
#include "game/ui/cardupgrade/GeneralCardExchangePanel2.h"

#include <algorithm>

#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/tools/StringExtend.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/data/tables/GlobalShopInfo.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/cards/CardItem.h"
#include "game/ui/cardupgrade/RestingButton.h"
#include "game/ui/framework/CloseAtOnce.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/shop/ImgIAPCardItem.h"

PANEL_CLASS(UIModule, GeneralCardExchangePanel2);

namespace UIModule {

using DataModule::DataManager;
using GameModule::CurrencyTransactionSceneType;
using GameModule::HeroCardManager;
using GameModule::UserResourcesManager;
using StrConstants::ResourcesId;

namespace {

constexpr engine::Colour kWhite{1, 1, 1, 1}, kRed{1, 0, 0, 1};

}  // namespace

// Without a record nothing is filled in, and the button handlers do nothing because they test data
// first.
engine::Task<> GeneralCardExchangePanel2::Show(PanelArgs args) {
  data = args.Get<std::shared_ptr<DataModule::UserHeroCardData>>(0);
  if (data) ShowCard();
  co_await GeneralCardExchangePanel2Components::Show(args);
}

void GeneralCardExchangePanel2::ShowCard() {
  // If the next level takes 50 copies and the card has 30, 20 are missing. With 12 wild cards
  // consumeNumber is 12, while the gem price is for all 20. A card that has more than it needs
  // gives 0, not a negative number.
  needCardCount = std::max(0, HeroCardManager::GetCardUpgradeConsumption(*data) - data->Count());
  consumeNumber = std::min(needCardCount, HeroCardManager::GetGeneralCardCount(*data));
  diamondConsumeNumber = HasGems() ? HeroCardManager::GetDiamondRefillCost(*data, needCardCount) : 0;

  // With gems the tile shows the whole gap, 20 in that example; without them just the 12 that wild
  // cards can cover.
  const std::string count = std::to_string(HasGems() ? needCardCount : consumeNumber);
  // The layouts differ in how they draw the card: one has a shop tile, which takes its content as
  // text, and the other a plain card item.
  if (auto* tile = ImgIAPCardItemImgIAPCardItem()) {
    tile->Init("Card:" + data->id + "," + count, false);
  } else {
    CardItemNewHeroCardItem()->UpdateDisplayOnlyInfo(data);
  }
  const std::string joker = "SpritesBundleNew/Dynamic/Items/ResourceIcon/" +
                            std::string(HeroCardManager::GetGeneralCardResourcesId(*data)) + ".png";
  if (!HasGems()) {
    LabelHint()->SetText(GetLocalization("GeneralCardExchangePanel_Hint", consumeNumber));
    LabelAffirmText()->SetText(count);
    // Ends here for the layout without gems, as the labels below belong to the other one.
    return ShowPicture(ImageAffirmIcon(), joker).Forget();
  }
  // Without any, the button leads to where they are sold.
  LabelTxtAddNumByCards()->SetText(consumeNumber > 0 ? ToolModule::StringExtend::AddSign(std::to_string(consumeNumber))
                                                     : std::string());
  LabelTxtAddNum()->SetText(ToolModule::StringExtend::AddSign(count));
  ShowPicture(ImageAffirmIconUniversalCard(), joker).Forget();
  LabelAffirmText_Diamond()->SetText(std::to_string(diamondConsumeNumber));
  // A price beyond the player's gems turns red, but the button stays active; OnDiamondClicked
  // deals with the failed payment.
  LabelAffirmText_Diamond()->SetColour(
      UserResourcesManager::Instance().CanPay(ResourcesId::Diamond, diamondConsumeNumber) ? kWhite : kRed);
  RefreshUniversalCardButtonState();
}

// The button has three states. With wild cards it shows in white how many will be spent. With none
// it shows the missing copies in red and leads to the shop. With none and nothing left to buy it
// is disabled and put to rest.
void GeneralCardExchangePanel2::RefreshUniversalCardButtonState() {
  const bool isEmpty = consumeNumber < 1, isSoldOut = isEmpty && !HasUniversalCardPurchaseRemaining();
  LabelAffirmText_UniversalCard()->SetText(std::to_string(isEmpty ? needCardCount : consumeNumber));
  LabelAffirmText_UniversalCard()->SetColour(isEmpty ? kRed : kWhite);
  ButtonExtendAffirmBtn_UniversalCard()->SetInteractable(!isSoldOut);
  SetRest(*ButtonExtendAffirmBtn_UniversalCard(), *LabelAffirmText_UniversalCard(), isSoldOut);
}

// The shop sells only so many of each kind.
bool GeneralCardExchangePanel2::HasUniversalCardPurchaseRemaining() const {
  // The shop's names count rarities from 1, so rarity 0 looks for CommonCard_1.
  const std::string kind = "CommonCard_" + std::to_string(static_cast<int>(data->GetRareLevel()) + 1);
  const auto& rows = DataManager::GlobalInfo->shopInfoList;
  const auto* row = std::find_if(rows.begin(), rows.end(),
                                 [&](const auto& sold) { return sold.group == "Card" && sold.name == kind; });
  // A kind that the shop doesn't list, or lists without a price value, counts as sold out.
  if (row == rows.end() || row->priceValue.empty()) return false;
  const int* left = DataManager::newUserData->playerShopData->universalCardPurchaseRestriction.Find(row->priceValue);
  // The remaining number is stored under the row's price value. No entry means that no limit is
  // recorded, so the kind can still be bought.
  return !left || *left > 0;
}

void GeneralCardExchangePanel2::OnUniversalCardClicked() {
  GeneralCardExchangePanel2Components::OnUniversalCardClicked();
  if (!data) return;
  // Wild cards in hand come first, even if they cover just part of the gap; the shop is the way
  // out at zero.
  if (consumeNumber > 0) return ExchangeWithUniversalCard();
  if (!HasUniversalCardPurchaseRemaining()) return;
  UIFramework::CloseAtOnce(*this);
  EventManager::Instance().TriggerEvent(Events::JumpToUniversalCardShop);
}

void GeneralCardExchangePanel2::OnButtonExtendAffirmBtnClicked() {
  GeneralCardExchangePanel2Components::OnButtonExtendAffirmBtnClicked();
  // The confirm button has no detour to the shop: without wild cards a tap does nothing.
  if (data && consumeNumber > 0) ExchangeWithUniversalCard();
}

void GeneralCardExchangePanel2::ExchangeWithUniversalCard() {
  // Payment comes first, so a refusal adds no copies and leaves the panel open as it was.
  if (!UserResourcesManager::Instance().Pay(HeroCardManager::GetGeneralCardResourcesId(*data), consumeNumber,
                                            CurrencyTransactionSceneType::shop_related))
    return;
  HeroCardManager::Instance().GetCard(data->id, consumeNumber, CurrencyTransactionSceneType::card_upgrade);
  BackToCard();
}

void GeneralCardExchangePanel2::OnDiamondClicked() {
  GeneralCardExchangePanel2Components::OnDiamondClicked();
  // A price of 0 means that nothing is missing, that the layout has no gems or that the purchase
  // is already done.
  if (!data || diamondConsumeNumber < 1) return;
  if (!UserResourcesManager::Instance().Pay(ResourcesId::Diamond, diamondConsumeNumber,
                                            CurrencyTransactionSceneType::card_upgrade))
    return UIFramework::CloseAtOnce(*this);
  // Gems fill the whole gap, so this adds needCardCount, where the wild cards add consumeNumber.
  HeroCardManager::Instance().GetCard(data->id, needCardCount, CurrencyTransactionSceneType::card_upgrade,
                                      GameModule::CurrencyType::gems);
  BackToCard();
}

// Call it after GetCard, because it clears the consumeNumber that the wild card exchange hands
// over.
void GeneralCardExchangePanel2::BackToCard() {
  // A second tap in this frame finds nothing to pay for.
  consumeNumber = diamondConsumeNumber = 0;
  UIFramework::CloseAtOnce(*this);
  if (HasGems()) EventManager::Instance().TriggerEvent(Events::RefreshHeroCardViewUI, data.get());
  UIManager::Instance()
      .ShowPanel(std::string(SDKModule::ABTestManager::Instance().UpgradeCardPanelPath()), {data, true})
      .Forget();
}

}  // namespace UIModule
