/*
 * Lets the player choose a stake from nothing up to the arena's limit, and starts the battle with
 * it. Show works out an opening stake and the step of the two buttons from the arena's row and the
 * player's coins. Every change goes through Stake, so that both labels and the event always tell
 * of the same amount. The start button takes the coins, leaves the stake with the battle manager,
 * sends the events and hides the panel; closing it takes nothing.
 */
#include "game/ui/battle/BetPanel.h"

#include <algorithm>

#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/LocTermKeys.h"
#include "game/data/records/PlayerArenaData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, BetPanel);

namespace UIModule {

using GameModule::UserResourcesManager;
using StrConstants::LocTermKeys;
using StrConstants::UIEvents;

namespace {

int Coins() {
  return UserResourcesManager::Instance().OutSideCoin().ToInt();
}

// The step follows the size of the amount: 99 gives 10, 100 gives 100, and 1000 gives 1000.
int CalculateHumanizedBet(int amount) {
  return amount < 100 ? 10 : amount < 1000 ? 100 : 1000;
}

// A victory without a stake still pays something.
std::string BonusFor(int stake) {
  // Widened before it is doubled, so that a large stake can't overflow an int.
  return stake > 0 ? std::to_string(2LL * stake) : "5";
}

}  // namespace

engine::Task<> BetPanel::Show(PanelArgs args) {
  _data = args.Get<std::shared_ptr<const DataModule::UserArenaData>>(0);
  const auto* row = args.Get<const DataModule::GlobalArenaInfo*>(1);
  betMaxLimit = row ? std::max(row->playDiamondRequire(), 0) : 0;
  started_ = false;
  const int coins = Coins();
  const bool affordable = coins >= betMaxLimit;
  changeBetNum = CalculateHumanizedBet(affordable ? betMaxLimit : coins);
  // With a limit of 500, 1000 coins open at 500, 700 coins at 250, and 370 coins at 185, which the
  // next line rounds down to 180.
  const int stake = !affordable ? coins / 2 : coins / 2 >= betMaxLimit ? betMaxLimit : betMaxLimit / 2;
  Stake(stake / 10 * 10);
  co_await BetPanelComponents::Show(args);
}

void BetPanel::Stake(int coins) {
  nowBetNum = coins;
  LabelTxtBetCoinNum()->SetText(std::to_string(nowBetNum));
  LabelTxtRewardCoinNum()->SetText(BonusFor(nowBetNum));
  EventManager::Instance().TriggerEvent(Events::BetUpdateCoinUI, BonusFor(nowBetNum));
}

void BetPanel::OnButtonExtendBtnReduceClicked() {
  BetPanelComponents::OnButtonExtendBtnReduceClicked();
  Stake(std::max(nowBetNum - changeBetNum, 0));
}

void BetPanel::OnButtonExtendBtnBoostClicked() {
  BetPanelComponents::OnButtonExtendBtnBoostClicked();
  const int coins = Coins();
  // The last step is cut short at the limit: with a limit of 500 and a step of 100, 450 goes to
  // 500 and not to 550.
  const int raised = nowBetNum > betMaxLimit - changeBetNum ? betMaxLimit : nowBetNum + changeBetNum;
  const int stake = std::min(raised, coins);
  if (stake == betMaxLimit) TipManager::ShowTip(GetLocalization(LocTermKeys::BetPanel_BetMaxLimit));
  if (stake == coins) TipManager::ShowTip(GetLocalization(LocTermKeys::BetPanel_BetAllCoin));
  Stake(stake);
}

void BetPanel::OnButtonExtendBtnStartClicked() {
  // The flag is set only once the other two checks have passed, so a tap during the tween doesn't
  // use up the start. After that a second tap can't take the coins again.
  if (!_data || IsPlayTween() || std::exchange(started_, true)) return;
  BetPanelComponents::OnButtonExtendBtnStartClicked();
  const std::string arena = _data->arenaID;
  GameModule::CoreGameManager::NowPlayEdArenaID = arena;
  SDKModule::BFSDKManager::Instance().AddZELCurrentArenaIndexSessionContextParameter();
  UserResourcesManager::Instance().LoseResourceCount(StrConstants::ResourcesId::OutSideCoin, nowBetNum, false,
                                                     GameModule::CurrencyTransactionSceneType::game_start);
  GameModule::BattleGameManager::Instance().stake = nowBetNum;
  EventManager& events = EventManager::Instance();
  events.TriggerEvent(UIEvents::BetNum, nowBetNum);
  events.TriggerEvent(UIEvents::OnArenaUIBGItemStartBtnClicked, arena);
  events.TriggerEvent(UIEvents::BetStartGame, BonusFor(nowBetNum));
  Hide();
}

void BetPanel::OnButtonExtendBtnCloseClicked() {
  BetPanelComponents::OnButtonExtendBtnCloseClicked();
  Hide();
}

void BetPanel::OnButtonExtendBGClicked() {
  BetPanelComponents::OnButtonExtendBGClicked();
  Hide();
}

}  // namespace UIModule
