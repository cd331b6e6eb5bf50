/*
 * Runs a battle from its first coins to its result: the purse, the clock, pause, surrender and the
 * match intro. Init hooks it to the events, StartGame sets up coins and time, and EndGame tells
 * the context's callback and clears the state. RunClock counts down on the token of clock_ and
 * hands over to CountDownEnd; that, GameEndCheck and SurrenderBattle all lead to GameEnd, where
 * only the first call of a battle counts. GameEnd records the outcome before Settle and PlayEnd,
 * since the animation and EndGame read it later. Waits that belong to the battle use the token of
 * battle_, which EndGame cancels.
 */
#include "game/battle/flow/BattleGameManager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Dice.h"
#include "engine/base/Format.h"
#include "engine/base/FreshStart.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/GamePanelManager.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using DataModule::DataManager;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using StrConstants::PathInArt;
using ToolModule::Attempt;
using UIFramework::UIManager;

namespace {

constexpr int kFirstCoins = 50, kFirstCoinsOfAll = 150, kGuidedCoins = 200;
constexpr float kOvertime = 10;
// Until the clock has shown that time is up.
constexpr double kTimeIsUpSeconds = 2.3;

const engine::FreshStart first(BattleGameManager::IsGamePaused);

}  // namespace

engine::Task<> BattleGameManager::Init() {
  co_await FloatingTextManager::Instance().Init();
  EventManager& events = EventManager::Instance();
  using Self = BattleGameManager;
  events.StartListening(Events::CoinChangeUpdateGamePanel, this, &Self::CoinChangeUpdateGamePanel);
  events.StartListening(Events::HasHexDestroy, this, &Self::GameEndCheck);
  events.StartListening(Events::PlayerBeginOpenHex, this, &Self::CountOpenHex);
  events.StartListening(Events::PlayerIsBack, this, &Self::OnPlayerIsBack);
  events.StartListening(Events::GameEnd, this, &Self::OnBattleEndCloseSurrenderConfirm);
  events.StartListening(Events::OnGameOver, this, &Self::ShowInterstitial);
  // Bound to both events that mark the end. Whichever comes second finds the flag already lowered
  // and does nothing.
  events.StartListening(Events::OnGameOver, this, &Self::OnBattleEndCloseSurrenderConfirm);
  events.StartListening(Events::SettlementAnimationEnd, this, &Self::SettlementAnimationEnd);
  events.StartListening(StrConstants::OtherUIEvents::BetStartGame, this, &Self::RecordBet);
  events.StartListening(Events::CloseMatchPanel, this, &Self::CloseMatchPanel);
}

void BattleGameManager::RecordBet(const std::string& reward) {
  BetRewardNum = reward;
  hasStakes = BattleModes::Stakes;
}

void BattleGameManager::Expect(BattleContext battleContext) {
  _battleContext = std::move(battleContext);
  // Read from the stored context, as the argument has been moved from.
  GameType = _battleContext.GameType;
}

void BattleGameManager::StartGame() {
  _hasGameEnded = false;
  // A fresh source for the tokens of this battle, as EndGame has cancelled the last one.
  battle_ = {};
  countDownTime = DataManager::GlobalInfo->arenaInfos.Get(CoreGameManager::ArenaId()).countDownTime;
  _timeLeft = static_cast<float>(countDownTime);
  ShowTime();
  // The first case that fits decides: training, then the guide for old players, then the first
  // battle with 150 coins, and otherwise 50.
  hasCoin = PlayerProgress::IsInTraining() ? TrainingGroundManager::Instance().GetPlayerInitialCoin()
            : OldPlayerFeatureGuideManager::IsCurrentGuideGame ? OldPlayerFeatureGuideManager::PlayerInitialCoin
            : PlayerProgress::IsInFirstBattle()                ? kFirstCoinsOfAll
                                                               : kFirstCoins;
  // In the first battle the clock waits for OnGuideOpenCardProbabilityPanel instead.
  if (!PlayerProgress::IsInFirstBattle()) BeginStartCountDown().Forget();
  IsGamePaused = false;
  paused_.clear();
  // Each card of the deck starts with an entry of 0, so cards that are never opened are listed
  // too.
  for (const int id : DataManager::newUserData->playerCardData->GetBattleCardIDList()) {
    cardOpenCount.emplace(std::to_string(id), 0);
  }
}

void BattleGameManager::EndGame() {
  // Cancelled first, so that neither the wait for the clock nor the closing animation goes on
  // after the battle is left.
  battle_.Cancel();
  StopClock();
  // Taken out of the context before it is called, so it runs at most once, even if the callback
  // leads back here. It needs isVictory as GameEnd left it.
  if (const auto tell = std::exchange(_battleContext.gameEndCallBack, {})) tell(isVictory);
  playerNowGameOpenGoldCardEd = canCutDown = _isSurrenderConfirmShowing = IsGamePaused = false;
  openHexCount = hasCoin = countDownTime = gameUseCoinNums = 0;
  _timeLeft = 0;
  paused_.clear();
  for (Counts* counts : {&roleAllDamageDic, &towerAllDamageDic, &cardOpenCount}) counts->clear();
}

// --- Coins

void BattleGameManager::ChangeCoin(int coinNum) {
  EventManager& events = EventManager::Instance();
  // Spending is announced as a positive number, and before the balance changes: for -30 listeners
  // hear 30 while hasCoin is still the old figure.
  if (coinNum < 0) events.TriggerEvent(Events::PlayerGameCostCoin, -coinNum);
  // Stays between 0 and the most a side may hold, whatever is added or taken: 50 coins and -80
  // leave 0.
  hasCoin = std::clamp(hasCoin + coinNum, 0, kMostBattleCoins);
  events.TriggerEvent(Events::CoinChangeUpdateGamePanel);
  events.TriggerEvent(Events::PlayerCoinChange, hasCoin);
}

void BattleGameManager::CoinChangeUpdateGamePanel() {
  GamePanelManager::Instance().UpdateInfo(hasCoin, _timeString);
}

void BattleGameManager::Add(Counts& counts, std::string_view id, int number) {
  // Looked up by the view first, so a string for the key is only made when the id is new.
  const auto known = counts.find(id);
  if (known == counts.end()) {
    counts.emplace(id, number);
  } else {
    known->second += number;
  }
}

// --- The clock

engine::Task<> BattleGameManager::BeginStartCountDown() {
  // Checked here and again after the wait: two calls may wait for canCutDown at the same time, and
  // only the first to wake may start the clock.
  if (isCountDowning) co_return;
  co_await engine::Until([this] { return canCutDown; }, battle_.Token());
  if (!isCountDowning) StartClock();
}

void BattleGameManager::OnGuideOpenCardProbabilityPanel() {
  ChangeCoin(kGuidedCoins);
  BeginStartCountDown().Forget();
}

void BattleGameManager::StartClock() {
  // Stops the running loop before the next one gets a token of its own. Two loops at once would
  // take two seconds off for each one that passes.
  StopClock();
  isCountDowning = true;
  clock_ = {};
  RunClock(clock_.Token()).Forget();
}

void BattleGameManager::StopClock() {
  isCountDowning = false;
  clock_.Cancel();
}

void BattleGameManager::ShowTime() {
  // Parts of a second are cut off: 125.9 shows as 2:05.
  const int seconds = static_cast<int>(_timeLeft);
  _timeString = engine::Format("{0}:{1:00}", seconds / 60, seconds % 60);
  CoinChangeUpdateGamePanel();
}

engine::Task<> BattleGameManager::RunClock(engine::CancelToken stopped) {
  ToolModule::DebugExtend::Log("开启一次倒计时");
  while (_timeLeft > 0) {
    // Paused time is polled every tenth of a second and takes nothing off. The pause is only
    // looked at between two seconds, so one that has already begun is still counted.
    if (IsGamePaused) {
      co_await engine::Seconds(0.1, stopped);
      continue;
    }
    ShowTime();
    co_await engine::Seconds(1, stopped);
    _timeLeft -= 1;
    constexpr int kTaunt = 3;
    // 80 of the 101 possible draws pass, so the event comes in roughly four of five battles.
    // Overtime starts from 10 and is first checked a second later, so it doesn't bring the event
    // again.
    if (_timeLeft == 10 && engine::Dice::Shared().RangeInclusive(0, 100) <= 79) {
      EventManager::Instance().TriggerEvent(Events::CountDownIsTen, kTaunt);
    }
  }
  CountDownEnd();
}

// Whoever holds more land wins, then whoever has more units alive.
void BattleGameManager::CountDownEnd() {
  StopClock();
  const auto& scene = BattleGameSceneManager::Instance();
  auto& registry = BattleRegistry::Instance();
  const BattleDecision land{BattleEnd::Land, scene.HexCount(false), scene.HexCount(true)};
  const BattleDecision units{BattleEnd::Units, registry.Roles(false).Count(), registry.Roles(true).Count()};
  // Land is compared first, units only when it is even: 12 to 12 hexes and 5 to 3 units win by
  // units. The decision handed on carries the figures that settled it.
  for (const BattleDecision& each : {land, units}) {
    if (each.own != each.opponents) return GameEnd(each.own > each.opponents, true, each);
  }
  // Both are even, so ten more seconds are played and then counted anew, as often as it takes.
  _timeLeft += kOvertime;
  StartClock();
}

// --- The end

void BattleGameManager::GameEndCheck() {
  const auto& scene = BattleGameSceneManager::Instance();
  // The player's side is looked at first, so if both have lost their last building the player
  // loses. Passing isEnemy as the victory works because the side without buildings is the loser.
  for (const bool isEnemy : {false, true}) {
    if (scene.Architectures(isEnemy).empty()) return GameEnd(isEnemy, false, {BattleEnd::Buildings});
  }
}

// Whoever stays away for long has lost.
engine::Task<> BattleGameManager::OnPlayerIsBack(engine::TimeSpan away) {
  constexpr double kLongestAbsence = 10;
  // Gaming is false once GameEnd has run, so a late return can't end a battle twice. The first
  // battle is never lost by absence.
  if (!CoreGameManager::Gaming || PlayerProgress::IsInFirstBattle()) co_return;
  // Exactly ten seconds are still forgiven.
  if (away <= engine::TimeSpan::Seconds(kLongestAbsence)) co_return;
  ToolModule::DebugExtend::Log("结束游戏");
  // The result's screen tells why, and has to be there to hear it.
  const std::string panel = GetBattleResultPanelPath();
  if (UIManager::CanShow(panel)) co_await UIManager::Instance().GetPanel(panel);
  BattleOrders::Give({.what = "StayAway"});
}

void BattleGameManager::GameEnd(bool isVictory, bool doTxtAni, BattleDecision decision) {
  // The clock, the last building and a surrender can come close together. The first one sets the
  // result, and later calls leave it untouched.
  if (std::exchange(_hasGameEnded, true)) return;
  this->isVictory = isVictory;
  decision_ = decision;
  if (doTxtAni) GamePanelManager::Instance().DoAni();
  CoreGameManager::Gaming = false;
  // It still shows when a player comes back too late to a battle that has hardly begun.
  HideFoundEnemyPanel();
  BattleGameSceneManager::Instance().RecycleAllSpawnProgressHudOnGameEnd();
  // Needed when the battle ends before its time, or the loop would go on to CountDownEnd.
  StopClock();
  // Whoever fails to hear of it costs the player nothing.
  Attempt("the end of a battle", [] { EventManager::Instance().TriggerEvent(Events::GameEnd); });
  Attempt("the end of a battle", [] { Wayfinch::TutorialManager::Instance().ForceResetRuntimeState(); });
  Settle();
  // Not awaited: GameEnd returns at once, while the animation may start 2.3 seconds later.
  PlayEnd(doTxtAni, battle_.Token()).Forget();
}

engine::Task<> BattleGameManager::PlayEnd(bool doTxtAni, engine::CancelToken left) {
  if (doTxtAni) co_await engine::Seconds(kTimeIsUpSeconds, left);
  BattleGameSceneManager::Instance().SettlementAnimation(isVictory);
}

// --- Pause

void BattleGameManager::SetGamePaused(bool paused) {
  // Repeating the current state does nothing, so pausing twice neither freezes again nor loses the
  // speeds to go back to.
  if (std::exchange(IsGamePaused, paused) == paused) return;
  if (!paused) {
    // The list is emptied before the speeds are given back, so the next pause starts with none
    // remembered. Figures that no longer exist are skipped.
    for (const PausedFigure& each : std::exchange(paused_, {})) {
      if (each.figure) each.figure->SetPlayingSpeed(each.speed);
    }
    return;
  }
  for (const bool isEnemy : {false, true}) {
    auto& units = BattleRegistry::Instance().Roles(isEnemy);
    // From the last to the first, passing over empty places.
    for (int i = units.Count() - 1; i >= 0; --i) {
      if (RoleBehaviour* unit = units[i]) Freeze(*unit);
    }
  }
}

void BattleGameManager::TryApplyPauseToNewRole(RoleBehaviour& unit) {
  // Units that appear during a pause missed the round in SetGamePaused and are frozen here.
  if (IsGamePaused) Freeze(unit);
}

// Figures return to their pools and may come back within the same pause: each is remembered once.
void BattleGameManager::Freeze(RoleBehaviour& unit) {
  unit.SetAiCanMove(false);
  for (auto* figure : unit.Object().AllBelow<GPUInstanceAnimationBehaviour>(true)) {
    const auto is = [&](const PausedFigure& each) { return each.figure == figure; };
    // A figure frozen before already stands at 0. Remembered again, one that played at 1.5 would
    // get a second entry with 1, and that one would win on resuming.
    if (std::none_of(paused_.begin(), paused_.end(), is)) {
      const float speed = figure->GetPlayingSpeed();
      // A figure that stood still when the pause came goes on at 1, as a speed of 0 would keep it
      // frozen.
      paused_.push_back({figure, speed > 0 ? speed : 1});
    }
    // Set for known figures as well, since one that came back from its pool may be playing again.
    figure->SetPlayingSpeed(0);
  }
}

// --- Surrender

bool BattleGameManager::CanSurrenderBattle() const {
  return SDKModule::ABTestManager::Instance().SurrenderFeatureIsBTest() && !PlayerProgress::IsInTraining();
}

void BattleGameManager::ShowSurrenderConfirmPanel() {
  // The flag comes last in the condition, so it is only raised when the question really is about
  // to be shown. While it is up, further calls do nothing.
  if (!CanSurrenderBattle() || _hasGameEnded || std::exchange(_isSurrenderConfirmShowing, true)) return;
  using ToolModule::StringTool::GetLocalization;
  GameManager::Instance().ShowConfirmPanel(
      GetLocalization("BattleModule_Surrender"), GetLocalization("BattleModule_SurrenderConfirm"),
      GetLocalization("Common_Confirm"), true,
      [self = engine::Ref<BattleGameManager>(this)](bool confirmed) {
        // The answer may come after this manager is gone, so the reference is checked before it is
        // used.
        if (!self) return;
        // Lowered for either answer, so that a player who declines can ask again.
        self->_isSurrenderConfirmShowing = false;
        if (confirmed) BattleOrders::Give({.what = "Surrender"});
      },
      true);
}

void BattleGameManager::SurrenderBattle() {
  // Asks once more whether surrender is allowed, as this can be called without the question. A
  // battle that has already ended is left alone by GameEnd.
  if (CanSurrenderBattle()) GameEnd(false, false, {BattleEnd::Surrender});
}

void BattleGameManager::OnBattleEndCloseSurrenderConfirm() {
  // Hides the confirm panel only while it holds the surrender question, so other questions shown
  // in it stay open.
  if (!std::exchange(_isSurrenderConfirmShowing, false)) return;
  UIManager::HideIfShowing(PathInArt(PanelPaths::ConfirmPanel, PanelPaths::NewConfirmPanel));
}

// --- The match intro

std::string BattleGameManager::GetFoundEnemyPanelPath() {
  return PathInArt(PanelPaths::FoundEnemyPanel, PanelPaths::NewFoundEnemyPanel);
}

void BattleGameManager::ShowFoundEnemyPanel(GameModule::GameType gameType) {
  const std::string path = GetFoundEnemyPanelPath();
  // A second call while the intro is up changes nothing.
  if (!UIManager::CanShow(path) || UIManager::IsShowing(path)) return;
  UIManager::Instance().ShowPanel(path, {static_cast<int>(gameType)}).Forget();
}

void BattleGameManager::HideFoundEnemyPanel() {
  UIManager::HideIfShowing(GetFoundEnemyPanelPath());
}

}  // namespace GameModule
