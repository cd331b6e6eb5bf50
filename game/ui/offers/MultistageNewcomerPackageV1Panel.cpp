/*
 * Shows one stage of a three-stage pack at a time, with its three days of rewards, its sale and
 * its claim button. _index picks the stage, and Record finds the player's record for it by product
 * id. DataRefreshView updates the manager before it draws, while the toggles go straight to
 * RefreshView. RefreshView stops without a record, and ShowClaim and ShowSale rely on that, as
 * they use Record() unchecked. OnTick keeps the countdown going and redraws once the offer has run
 * out.
 */
#include "game/ui/offers/MultistageNewcomerPackageV1Panel.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerShopData.h"
#include "game/meta/shop/BFIAPManager.h"
#include "game/meta/shop/MultistageNewcomerPackageManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/offers/DayAwardItem.h"
#include "game/ui/shop/BFIAPButton.h"
#include "game/ui/shop/BenefitValueItem.h"

PANEL_CLASS(UIModule, MultistageNewcomerPackageV1Panel);

namespace UIModule {

using GameModule::MultistageNewcomerPackageManager;
using GameModule::MultistageNewcomerPackagePanelData;
using OfferParts::Either;

namespace {

constexpr int kStages = 3;

const std::vector<MultistageNewcomerPackagePanelData>& Stages() {
  return MultistageNewcomerPackageManager::Instance().dataList;
}

// "…;…;1013:8": the copies of the hero on the panel.
std::string GetCardNumber(std::string_view rewardText) {
  const auto entries = engine::Split(rewardText, ';');
  // Only the third entry counts: "1:5;2:3;1013:8" gives "8". Fewer than three entries, or a third
  // one without a colon, give "0".
  const auto card = entries.size() < 3 ? std::vector<std::string_view>() : engine::Split(entries[2], ':');
  return card.size() < 2 ? "0" : std::string(card[1]);
}

}  // namespace

void MultistageNewcomerPackageV1Panel::OnCreated() {
  SetTweenRoot(ObjectContent());
  EventManager::Instance().StartListening(Events::MultistageNewcomerPackagePanelDataRefreshView, this,
                                          [this](const engine::EventArgument& next) {
                                            if (!IsShowing()) return;
                                            // The event may carry a stage to turn to; without a
                                            // number the present one stays.
                                            if (const int* index = next.As<int>()) SetCurrentPackageIndex(*index);
                                            DataRefreshView();
                                          });
}

engine::Task<> MultistageNewcomerPackageV1Panel::Show(PanelArgs args) {
  co_await MultistageNewcomerPackageV1PanelComponents::Show(args);
  _placement = OfferParts::PlacementOf(args, 1);
  SetCurrentPackageIndex(args.Get<int>(0));
  DataRefreshView();
}

std::shared_ptr<DataModule::MultistageNewcomerPackageData> MultistageNewcomerPackageV1Panel::Record() const {
  // The first version doesn't clamp _index, and the list may hold fewer stages than there are
  // toggles. Null thus stands for a bad index as well as for a stage without a record.
  if (_index < 0 || _index >= static_cast<int>(Stages().size())) return nullptr;
  for (const auto& record : DataModule::DataManager::newUserData->playerShopData->multistageNewcomerPackageData) {
    if (record->IAP_id == Stages()[static_cast<std::size_t>(_index)].iapId) return record;
  }
  return nullptr;
}

void MultistageNewcomerPackageV1Panel::SetCurrentPackageIndex(int index) {
  // In the later version 5 becomes 2 and -1 becomes 0. The first one keeps the index as it came,
  // and one out of range lights no toggle.
  _index = IsFirstVersion() ? index : std::clamp(index, 0, kStages - 1);
  engine::Toggle* const toggles[] = {ToggleMultistageNewcomerPackagePanel_ToggleLevel1(),
                                     ToggleMultistageNewcomerPackagePanel_ToggleLevel2(),
                                     ToggleMultistageNewcomerPackagePanel_ToggleLevel3()};
  // Set silently, since a toggle that reported its change would lead through Turn back into this
  // method.
  for (int i = 0; i < kStages; ++i) toggles[i]->SetOnSilently(i == _index);
}

// With stage 0 shown, a tap on its own toggle reports it as off, and setting index 0 again lights
// it once more. An off from another toggle is only that one giving way, and is dropped.
void MultistageNewcomerPackageV1Panel::Turn(int index, bool on) {
  // The one that is on stays on.
  if (!on && index != _index) return;
  SetCurrentPackageIndex(index);
  RefreshView();
}
void MultistageNewcomerPackageV1Panel::OnToggleLevel1ValueChanged(bool on) {
  MultistageNewcomerPackageV1PanelComponents::OnToggleLevel1ValueChanged(on);
  Turn(0, on);
}
void MultistageNewcomerPackageV1Panel::OnToggleLevel2ValueChanged(bool on) {
  MultistageNewcomerPackageV1PanelComponents::OnToggleLevel2ValueChanged(on);
  Turn(1, on);
}
void MultistageNewcomerPackageV1Panel::OnToggleLevel3ValueChanged(bool on) {
  MultistageNewcomerPackageV1PanelComponents::OnToggleLevel3ValueChanged(on);
  Turn(2, on);
}

void MultistageNewcomerPackageV1Panel::DataRefreshView() {
  MultistageNewcomerPackageManager::Instance().UpdateData();
  // The test is (Record() || IsFirstVersion()). Without a record the later version closes, while
  // the first stays open and RefreshView leaves it as it was.
  Record() || IsFirstVersion() ? RefreshView() : OfferParts::Close(*this);
}

void MultistageNewcomerPackageV1Panel::ShowHint(bool isBought, const std::string& cards) {
  // The first version has this one label and leaves before the parts below are touched.
  if (IsFirstVersion()) return LabelHint()->SetText(GetLocalization("MultistageNewcomerPackagePanel_Hint", cards));
  const std::string claimed = GetLocalization("MonthlyCardPanel_Claimed");
  LabelCardIHint()->SetText(!isBought    ? GetLocalization("MultistageNewcomerPackageV1PanelHint2", cards)
                            : IsNewArt() ? engine::Upper(claimed)
                                         : "<color=#FF9800>" + claimed + "</color>");
  ObjectCardIsGet()->SetActive(isBought);
}

void MultistageNewcomerPackageV1Panel::RefreshView() {
  const auto record = Record();
  if (!record) return;
  const MultistageNewcomerPackagePanelData& stage = Stages()[static_cast<std::size_t>(_index)];
  // The number comes from the first day's rewards alone, whichever days were claimed.
  const std::string cards = GetCardNumber(stage.day1Rewards);
  LabelCardNumber()->SetText("+" + cards);
  ShowHint(stage.IsPurchase, cards);
  OfferParts::Either(BenefitValueItemBenefitValueItem(), BenefitValueItemNewBenefitValueItem())->Init(stage.iapId);

  const int days = record->GetAfterSeveralDays();
  // The three cells are taken by position, so the root has to hold at least three, in the order of
  // the days.
  const auto cells = ObjectDayAwardRoot()->AllBelow<DayAwardItem>(true);
  cells[0]->Init(1, stage.IsGetReward_Level1, stage.day1Rewards, false);
  // After the purchase the last flag comes on for day 2 once days reaches 1, and for day 3 at 2.
  // With days at 1, the second cell has it and the third doesn't. The first day never gets it.
  cells[1]->Init(2, stage.IsGetReward_Level2, stage.day2Rewards, stage.IsPurchase && days >= 1);
  cells[2]->Init(3, stage.IsGetReward_Level3, stage.day3Rewards, stage.IsPurchase && days >= 2);
  ShowToggles();
  ShowClaim();
  ShowSale();
}

// Each stage leads to the next one; in the present version while anything is on sale.
void MultistageNewcomerPackageV1Panel::ShowToggles() {
  const auto& stages = Stages();
  const auto& records = DataModule::DataManager::newUserData->playerShopData->multistageNewcomerPackageData;
  // One record that is neither bought nor expired is enough to keep the toggles.
  const bool isLive = IsFirstVersion() || std::ranges::any_of(records, [](const auto& record) {
                        return !record->IsPurchase && !record->IsExpiredInV1();
                      });
  const bool hasAll = stages.size() >= kStages;
  // hasAll comes first, as it guards the access to stages[0] and stages[1]. With only the first
  // stage bought, toggles 1 and 2 show and 3 stays hidden.
  const bool second = hasAll && isLive && stages[0].IsPurchase, third = hasAll && isLive && stages[1].IsPurchase;
  // The first toggle hangs on the second stage too: with a single stage open there is nothing to
  // switch between.
  ObjectMultistageNewcomerPackagePanel_ToggleLevel1()->SetActive(second);
  ObjectMultistageNewcomerPackagePanel_ToggleLevel2()->SetActive(second);
  ObjectMultistageNewcomerPackagePanel_ToggleLevel3()->SetActive(third);
  // The prices below read stages 0 to 2, so all three have to be there.
  if (!hasAll) return;
  engine::Label* const prices[] = {LabelPriceText(), LabelPriceText1(), LabelPriceText2()};
  for (std::size_t i = 0; i < std::size(prices); ++i) {
    prices[i]->SetText(SDKModule::BFIAPManager::Instance().GetLocalizedPrice(stages[i].iapId));
  }
}

void MultistageNewcomerPackageV1Panel::ShowClaim() {
  const bool isBought = Record()->IsPurchase;
  const bool canClaim = MultistageNewcomerPackageManager::Instance().IsAwardDue(_index);
  // In the first version the button comes and goes with the award. Later it stays from the
  // purchase on, and the light or the mask tells whether there is something to claim.
  ObjectClaimBtn()->SetActive(IsFirstVersion() ? canClaim : isBought);
  ButtonExtendClaimBtn()->SetInteractable(canClaim);
  if (IsFirstVersion()) return;
  ObjectClaimBtnLight()->SetActive(canClaim);
  ObjectClaimBtnMask()->SetActive(!canClaim);
  ObjectRedDot_UI()->SetActive(!IsNewArt() && canClaim);
}

void MultistageNewcomerPackageV1Panel::ShowSale() {
  const auto record = Record();
  // Expiry counts in the later version only.
  const bool isOnSale = !record->IsPurchase && (IsFirstVersion() || !record->IsExpiredInV1());
  ObjectBFIAPButton()->SetActive(isOnSale);
  if (!IsFirstVersion()) Either(ObjectCountTimerBG(), ObjectCountTimer())->SetActive(isOnSale);
  if (!isOnSale) return;
  BFIAPButtonBFIAPButton()->Init(record->IAP_id, {}, _placement);
  second_.Reset();
}

void MultistageNewcomerPackageV1Panel::OnTick() {
  if (IsFirstVersion() || !second_.Passed()) return;
  const auto record = Record();
  if (!record || record->IsPurchase) return;
  constexpr int kStyle = 5;
  const std::string left = record->GetFormattedRemainingTimeInV1(kStyle);
  LabelCountTimer()->SetText(IsNewArt() ? left : GetLocalization("GoldCardWeeklySystem_EndsIn") + left);
  // RefreshView switches the sale button off for an expired offer, so its state keeps this from
  // running again every second.
  if (!record->IsExpiredInV1() || !ObjectBFIAPButton()->ActiveSelf()) return;
  MultistageNewcomerPackageManager::Instance().RefreshIsShowMultistageNewBieGiftPack();
  RefreshView();
}

// The button shows what was due at the last refresh, so the manager is asked again at the tap.
void MultistageNewcomerPackageV1Panel::OnButtonExtendClaimBtnClicked() {
  MultistageNewcomerPackageV1PanelComponents::OnButtonExtendClaimBtnClicked();
  // A quick finger finds it claimed.
  if (MultistageNewcomerPackageManager::Instance().IsAwardDue(_index)) {
    MultistageNewcomerPackageManager::Instance().GetDayAward(_index);
  }
}

}  // namespace UIModule
