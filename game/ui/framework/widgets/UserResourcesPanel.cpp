/*
 * Keeps five counters in step with the player's balances. Balances arrive as a list through
 * UpdateInfo, which skips counters on hold, or are fetched by UpdateUI, which lifts the holds and
 * shows them all; amounts that fly in come as events and go to a counter's DoAni. Place is the
 * shared index of counters_, updates_ and the list of balances, so their orders must agree.
 * RefreshActive decides by the current tab whether crystal and rune stone are seen, and the jump
 * events open the shop and let its page scroll.
 */
#include "game/ui/framework/widgets/UserResourcesPanel.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/ui/Stack.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/loop/SecondaryPanels.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/PanelInterfaces.h"
#include "game/ui/framework/widgets/UserResourceUI.h"

PANEL_CLASS(UIModule, UserResourcesPanel);

namespace UIModule {

using engine::EventArgument;
using GameModule::MetaGameManager;
using GameModule::UserResourcesManager;

namespace {

constexpr float kAniTime = 0.1f;

// Takes the amount from an event that carries it either as an int or as a text.
std::string AmountOf(const EventArgument& argument) {
  const int* number = argument.As<int>();
  return number ? std::to_string(*number) : std::string(argument.Text());
}

// Opens the shop's page; null, and the log tells, when it can't scroll to things.
UIFramework::IMetaShopPanelJump* OpenShop() {
  GameModule::HideAllSecondaryPanelsExceptMetaSwitch();
  // While it is shown this would count as a second tap on its tab, which leads to another place of the page.
  constexpr std::string_view kShop = StrConstants::MetaIds::Shop;
  if (MetaGameManager::Instance().CurrentId() != kShop) {
    EventManager::Instance().TriggerEvent(Events::OnMetaSwitchBtnClick, std::string(kShop));
  }
  auto* page = MetaGameManager::Instance().TryGetCurrentMetaChildPanel(Events::ShowShopPanel);
  // The cast gives null both for no page and for one that can't jump, so one test covers the two.
  auto* shop = dynamic_cast<UIFramework::IMetaShopPanelJump*>(page);
  if (!shop) engine::Log::Error("当前五栏商店页不支持资源跳转。");
  return shop;
}

}  // namespace

void UserResourcesPanel::OnCreated() {
  counters_ = {UserResourceUIUserResourceUICoin(), UserResourceUIUserResourceUIGem(),
               UserResourceUIUserResourceUIWood(), UserResourceUIUserResourceUIRuneStone(),
               UserResourceUIUserResourceUICrystal()};
  // The array has no initial values of its own, so this must come before the first UpdateInfo.
  updates_.fill(true);
  ListenToFlights();
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::RefreshUserResourcesUIActive, this, [this] { ShowCrystal(false); });
  events.StartListening(Events::SwitchCrystalUIActive, this, &UserResourcesPanel::ShowCrystal);
  events.StartListening(Events::JumpToPrimaryResBuy, this, &UserResourcesPanel::JumpToResPos);
  events.StartListening(Events::JumpToUniversalCardShop, this, &UserResourcesPanel::JumpToUniversalCardPos);
}

void UserResourcesPanel::ListenToFlights() {
  EventManager& events = EventManager::Instance();
  const auto count = [&](std::string_view event, Place place) {
    // The handler outlives this call, so it copies place, while count itself may hold its
    // surroundings by reference.
    events.StartListening(event, this, [this, place](const EventArgument& amount) {
      counters_[place]->DoAni(AmountOf(amount), kAniTime);
    });
  };
  const auto hold = [&](std::string_view event, Place place) {
    events.StartListening(event, this, [this, place](bool updates) { updates_[place] = updates; });
  };
  // Coins take their own way, because a recorded bet may replace the amount in the event.
  events.StartListening(Events::UserResourcesPanelCoinDoAni, this, &UserResourcesPanel::DoCoinAni);
  count(Events::UserResourcesPanelDiamondDoAni, Gem);
  count(Events::UserResourcesPanelWoodDoAni, Wood);
  events.StartListening(Events::RewardAnimationEnd, this, &UserResourcesPanel::UpdateUI);
  events.StartListening(Events::UpdateResourcesUI, this, &UserResourcesPanel::UpdateUI);
  events.StartListening(StrConstants::OtherUIEvents::BetStartGame, this, &UserResourcesPanel::BetRecordRewardNum);
  hold(Events::CoinNoUpdateUI, Coin);
  hold(Events::GemNoUpdateUI, Gem);
  hold(Events::WoodNoUpdateUI, Wood);
  hold(Events::RuneStoneNoUpdateUI, RuneStone);
  events.StartListening(Events::RewardSingleReached, this, &UserResourcesPanel::RewardSingleReached);
}

engine::Task<> UserResourcesPanel::Show(PanelArgs args) {
  co_await UserResourcesPanelComponents::Show(args);
  UpdateInfo(args);
}

void UserResourcesPanel::UpdateInfo(const PanelArgs& args) {
  RefreshActive();
  const auto balances = args.Get<std::vector<std::string>>(0);
  const bool rewardsFly = GameModule::GameReadyManager::Instance().isAnimation;
  for (std::size_t i = 0; i < std::min<std::size_t>(balances.size(), Count); ++i) {
    // While rewards fly, coins and gems keep their old text even without a hold; wood, for one,
    // still changes.
    if (updates_[i] && !(rewardsFly && (i == Coin || i == Gem))) counters_[i]->UpdateInfo({balances[i]});
  }
}

void UserResourcesPanel::RefreshActive() {
  const std::string& tab = MetaGameManager::Instance().CurrentId();
  const bool shop = tab == "10001", cards = tab == "10002", battle = tab == "10003";
  // With the new art _showCrystal alone decides; the old art also asks for one of the tabs 10001
  // and 10002.
  const bool crystal = _showCrystal && (IsNewArt() || shop || cards);
  counters_[Crystal]->Object().SetActive(crystal);
  // On the page for battles the gear stands beside them; on the others all four need the room.
  auto* row = Object().Get<engine::Stack>();
  engine::Insets padding = row->Padding();
  padding.right = battle ? 124 : 58;
  row->SetPadding(padding);
  // Crystal and rune stone are never seen together: the rune stone gives way whenever the crystal
  // is shown.
  counters_[RuneStone]->Object().SetActive(!crystal && (IsNewArt() ? !battle : shop || cards));
}

void UserResourcesPanel::UpdateUI() {
  updates_.fill(true);
  const std::vector<std::string> balances = UserResourcesManager::Instance().GetResourcesCountList();
  // Reads Count balances, so the list must be at least that long and in the order of Place.
  for (std::size_t i = 0; i < Count; ++i) {
    counters_[i]->UpdateInfo({balances[i]});
    counters_[i]->ChangeScaleToOri();
  }
}

void UserResourcesPanel::ShowCrystal(bool shown) {
  _showCrystal = shown;
  RefreshActive();
  if (shown) counters_[Crystal]->UpdateInfo({UserResourcesManager::Instance().GetResourcesCountList()[Crystal]});
}

void UserResourcesPanel::DoCoinAni(const EventArgument& amount) {
  const bool bet = GameModule::CoreGameManager::NowPlayEdArenaID != "1001" && !betRewardNum.empty();
  // A bet counts once: it is cleared below, so the next coins count by their own amount. In arena
  // 1001 it is dropped unused.
  counters_[Coin]->DoAni(bet ? betRewardNum : AmountOf(amount), kAniTime);
  betRewardNum.clear();
}

void UserResourcesPanel::BetRecordRewardNum(const EventArgument& amount) {
  betRewardNum = AmountOf(amount);
}

void UserResourcesPanel::RewardSingleReached(const std::string& idAndAmount) {
  const auto parts = engine::Split(idAndAmount, ';');
  for (UserResourceUI* counter : counters_) {
    // With "7;50" the counter whose resId is 7 counts up by 50; without an amount nothing moves.
    if (counter->resId == parts[0] && parts.size() > 1) counter->DoAni(parts[1], kAniTime);
  }
}

void UserResourcesPanel::JumpToResPos(const std::string& resId) {
  if (auto* shop = OpenShop()) shop->JumpToResPos(resId);
}

void UserResourcesPanel::JumpToUniversalCardPos() {
  if (auto* shop = OpenShop()) shop->JumpToUniversalCardPos();
}

}  // namespace UIModule
