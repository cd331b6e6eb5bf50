// The battle's side of the tutorials: when a step is offered, when the battle stands still for it, and what it pays.
// There are two groups of players; the newer one meets the second battle's steps in a row.
#include "engine/base/Clock.h"
#include "engine/task/Waits.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/ai/GuidedOpponent.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/meta/cards/HeroCardManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using StrConstants::Events;
using StrConstants::TutorialIds;
using Wayfinch::TutorialManager;

namespace {

// The first and third are paid together with the offer of a step, the other two when a step has
// ended.
constexpr int kTimeStepCoins = 25, kGoldMineCoins = 500, kArcherCoins = 100, kStrategyCoins = 400;

const DataModule::PlayerGuideData& Guide() {
  return *DataModule::DataManager::newUserData->playerGuideData;
}
bool IsNewerGroup() {
  return SDKModule::ABTestManager::Instance().NewTutorialV3IsBTest();
}
bool IsComplete(std::string_view id) {
  return TutorialManager::Instance().IsStepComplete(id);
}
// The check has no condition of its own, so callers must test beforehand whether the step fits the
// moment.
void Offer(const std::string& id) {
  TutorialManager::Instance().RegisterTutorialCheck(id, [] { return true; });
}
// The lobby is asked for when the check runs, not when it is registered, so this may be called
// while another screen is open.
void OfferInLobby(const std::string& id) {
  TutorialManager::Instance().RegisterTutorialCheck(
      id, [] { return MetaGameManager::Instance().CurrentId() == StrConstants::MetaIds::Battle; });
}
void Pay(int coins) {
  BattleGameManager::Instance().ChangeCoin(coins);
}
bool HasMinesInTheWild() {
  return BattleGameSceneManager::Instance().GoldMineRevamp() != nullptr;
}

}  // namespace

// Init calls this whether or not the training is over, so events also arrive in ordinary battles.
// Handlers that offer steps therefore have to test for themselves which battle is running.
void TrainingGroundManager::ListenToScript() {
  using Self = TrainingGroundManager;
  using StrConstants::TutorialEvents;
  EventModule::EventManager& events = EventModule::EventManager::Instance();
  events.StartListening(Events::TutorOpenDefenseEnd, this, &Self::OnTutorOpenDefenseEnd);
  events.StartListening(Events::TutorOpenGoldMineEnd, this, &Self::OnTutorOpenGoldMineEnd);
  events.StartListening(Events::TutorOpenUnchartEnd, this, &Self::ResumeAfterStep);
  events.StartListening(Events::TutorOpenArcherEnd, this, &Self::OnTutorOpenArcherEnd);
  events.StartListening(Events::TutorAttractionStrategyEnded, this, &Self::OnTutorAttractionStrategyEnded);
  events.StartListening(Events::TutorPauseGameAndEnemyAI, this, &Self::PauseGameAndEnemyAI);
  events.StartListening(Events::TutorResumeGameAndEnemyAI, this, &Self::ResumeGameAndEnemyAI);
  events.StartListening(TutorialEvents::OnTutorialStart, this, &Self::OnTutorialStart);
  events.StartListening(TutorialEvents::EndCurrentTutorial, this, &Self::OnTutorialStepEnded);
  events.StartListening(Events::GameSteerEndShowCardProbabilityPanel, this,
                        &Self::OnGameSteerEndShowCardProbabilityPanel);
  events.StartListening(Events::GuideDoAni, this, &Self::DelayTriggerGoldMineRevampTutorial);
  events.StartListening(Events::TutorStrategyEnded, this, &Self::OnTutorStrategyEnded);
  events.StartListening(Events::PlayerCoinChange, this, &Self::OnPlayerCoinChange);
  events.StartListening(Events::EnemyBeginOpenHex, this, &Self::OnEnemyBeginOpenHex);
  events.StartListening(Events::TutorClaimUniversalCardEnd, this, &Self::OnTutorClaimUniversalCardEnd);
}

// The battle and the opponent's AI keep separate pause states. They have to change together, or
// one side would act while the other stands still.
void TrainingGroundManager::SetPaused(bool paused) {
  BattleGameManager::Instance().SetGamePaused(paused);
  AIBehaviourManager::Instance().SetGamePaused(paused);
}

// Between battles the index already names the one to come, so the index alone would also hold in
// the lobby; Gaming rules that out.
bool TrainingGroundManager::Runs(int trainingGame) {
  return IsInGuidedGame() && Guide().trainingGameIndex == trainingGame && CoreGameManager::Gaming;
}

// Pairs of a first id and a count: {17001, 3} marks 17001, 17002 and 17003.
void TrainingGroundManager::MarkTrainingStepsComplete() {
  for (const auto& [first, count] : {std::pair(16001, 2), {17001, 3}, {18001, 4}, {19001, 8}, {9001, 9}}) {
    for (int id = first; id < first + count; ++id) TutorialManager::Instance().SetComplete(std::to_string(id));
  }
}

// --- The beginning of a battle

engine::Task<> TrainingGroundManager::TriggerBeginTrainingGroundTutor() {
  const bool training = IsInGuidedGame(), first = Guide().isFirstThroghGame;
  // Outside the first battle its introduction is marked as done, or it could still turn up in a
  // later one. One step is asked on behalf of the whole group.
  if (!first || !training) {
    if (!IsComplete(TutorialIds::YinDaoStep1)) {
      for (int id = 1001; id <= 1008; ++id) TutorialManager::Instance().SetComplete(std::to_string(id));
    }
    if (!IsComplete(TutorialIds::TutorialNewGame)) MarkTrainingStepsComplete();
  }
  if (!training) co_return;
  const int battle = Guide().trainingGameIndex;
  // The introduction was already finished but the battle is still the first: the panel is shown
  // again in place of the steps, once per battle.
  if (first && IsComplete(TutorialIds::YinDaoStep8)) {
    if (!std::exchange(script_.shownTilesAgain, true)) ShowWhatTilesHold(true).Forget();
  } else if (first) {
    Offer(TutorialIds::TutorialNewGame);
  } else if (battle == 1 && !IsComplete(TutorialIds::TutorialNewGameDefense)) {
    co_await engine::Seconds(0.4);
    // The second battle stands still from its first step on. The third keeps running under its
    // step, and HoldTheGiant decides when to stop it.
    PauseGameAndEnemyAI();
    Offer(TutorialIds::TutorialNewGameDefense);
  } else if (battle == 2 && !IsComplete(TutorialIds::TutorialNewGameStepStrategy1)) {
    co_await engine::Seconds(0.4);
    Offer(TutorialIds::TutorialNewGameStepStrategy1);
    HoldTheGiant().Forget();
  }
}

// The panel that tells of the tiles; then the first battle begins in earnest.
engine::Task<> TrainingGroundManager::ShowWhatTilesHold(bool again) {
  // With `again` the panel comes even though its step is complete. Otherwise a completed step
  // skips the panel and the pause.
  if (again || !IsComplete(TutorialIds::YinDaoStep8)) {
    PauseGameAndEnemyAI();
    co_await engine::Seconds(0.05);
    co_await CoreGameManager::ShowHexDescribesPanel();
    ResumeGameAndEnemyAI();
  }
  // Reached with or without the panel: both managers have to hear that the player is through with
  // it.
  BattleGameManager::Instance().OnGuideOpenCardProbabilityPanel();
  AIBehaviourManager::Instance().OnGuideOpenCardProbabilityPanel();
}

bool TrainingGroundManager::MayTellOfGoldMineRevamp() const {
  return Runs(0) && HasMinesInTheWild() && !script_.toldOfGoldMineRevamp && !IsComplete(TutorialIds::GoldMineRevampV1);
}

// The opponent wants the mine in the wild too: once the player knows what tiles hold, and has seen his own for a while.
engine::Task<> TrainingGroundManager::DelayTriggerGoldMineRevampTutorial() {
  if (!MayTellOfGoldMineRevamp()) co_return;
  // Taken before the wait, to tell afterwards whether the same battle is still on. Without it a
  // call from one battle could stop the next.
  const SameBattle battle;
  co_await engine::Seconds(3);
  // Asked again because several calls may be waiting at once: the first to wake sets
  // toldOfGoldMineRevamp, and the others end here.
  if (!battle || !MayTellOfGoldMineRevamp()) co_return;
  script_.toldOfGoldMineRevamp = true;
  PauseGameAndEnemyAI();
  Offer(TutorialIds::GoldMineRevampV1);
}

void TrainingGroundManager::TryTriggerGoldMineRevampTutorialAfterEnemyFixedFlips() {
  const auto& opponent = GuidedOpponent::Current();
  // Places still listed are tiles the opponent has yet to open, so it is too early. Without a
  // guided opponent there is nothing to wait for.
  if (IsNewerGroup() || !MayTellOfGoldMineRevamp() || (opponent && !opponent->places.empty())) return;
  PauseGameAndEnemyAI();
  DelayTriggerGoldMineRevampTutorial().Forget();
}

// --- The second battle

// The mine beside the tower, or the way to one in the wild.
static std::string MineStep() {
  return HasMinesInTheWild() ? TutorialIds::TutorialNewGamePathStep3B : TutorialIds::TutorialNewGamePathStep3;
}

bool TrainingGroundManager::TakesMineBesideTower() {
  return IsNewerGroup() && !HasMinesInTheWild();
}

// For the newer group the battle is not resumed here; with a mine in the wild the next step
// follows at once. The older group plays on and gets its mine step from OnPlayerCoinChange.
void TrainingGroundManager::OnTutorOpenDefenseEnd() {
  ResumeAfterStep();
  if (KeepsStandingStill() && Runs(1) && HasMinesInTheWild()) Offer(MineStep());
}

// Started with each training battle, but goes on just for the older group's second one. After 28
// seconds that battle may be over or the step done, hence the second test.
engine::Task<> TrainingGroundManager::OfferTimeStep() {
  if (IsNewerGroup() || Guide().trainingGameIndex != 1) co_return;
  co_await engine::Seconds(28);
  if (!Runs(1) || script_.offeredTime || IsComplete(TutorialIds::TutorialNewGamePathStep4)) co_return;
  script_.offeredTime = true;
  Offer(TutorialIds::TutorialNewGamePathStep4);
  Pay(kTimeStepCoins);
  PauseGameAndEnemyAI();
}

// Runs at each change of the coins, so the cheap tests and offeredCoin keep it to one offer per
// battle. With step 2 done, 49 coins do nothing and 50 bring the offer.
void TrainingGroundManager::OnPlayerCoinChange() {
  constexpr int kEnoughForAMine = 50;
  if (IsNewerGroup() || !Runs(1) || script_.offeredCoin || !IsComplete(TutorialIds::TutorialNewGamePathStep2) ||
      IsComplete(MineStep()) || BattleGameManager::Instance().hasCoin < kEnoughForAMine) {
    return;
  }
  script_.offeredCoin = true;
  Offer(MineStep());
  PauseGameAndEnemyAI();
}

// From one step of the second battle to the next.
bool TrainingGroundManager::KeepsStandingStill() const {
  // Unlike Runs it does not ask whether a battle is being played; callers that offer a step or
  // resume at the end add Runs(1).
  return IsInGuidedGame() && IsNewerGroup() && Guide().trainingGameIndex == 1;
}

void TrainingGroundManager::ResumeAfterStep() {
  if (!KeepsStandingStill()) ResumeGameAndEnemyAI();
}

// The coins are paid to both groups, also when the battle stays paused for the next step.
void TrainingGroundManager::OnTutorOpenGoldMineEnd() {
  ResumeAfterStep();
  Pay(kGoldMineCoins);
}

// The handler for a step's end gets no id, so the one that started last is remembered here.
void TrainingGroundManager::OnTutorialStart(const engine::EventArgument& id) {
  script_.currentTutorialId = id.Text();
}

engine::Task<> TrainingGroundManager::OnTutorialStepEnded() {
  constexpr std::string_view kLastStep = "18005";
  // The order matters: waitsToResume is set only if the last step has ended. A second such event
  // during the wait finds it set and leaves.
  if (script_.currentTutorialId != kLastStep || std::exchange(script_.waitsToResume, true)) co_return;
  // Another tutorial may still be on the screen; resuming now would let the battle run behind it.
  co_await engine::Until([] { return !TutorialManager::Instance().tutorialing; });
  script_.waitsToResume = false;
  // The wait may outlast the battle, so the state is checked afresh before anything is resumed.
  if (KeepsStandingStill() && Runs(1)) ResumeGameAndEnemyAI();
}

// --- The third battle

// He comes while the player reads of him, but not as far as the tiles that will stop him: there the battle waits for
// the next step, which stands still in any case.
engine::Task<> TrainingGroundManager::HoldTheGiant() {
  constexpr float kNear = 5;
  const SameBattle battle;
  const auto hasRead = [] { return IsComplete(TutorialIds::TutorialNewGameStepStrategy1); };
  const auto isNear = [] {
    // The list is fetched anew at each check, so units that appear during the wait count too.
    // Empty places in it are skipped.
    auto& enemies = BattleRegistry::Instance().Roles(true);
    const engine::Vec3 tower = BattleGameSceneManager::Instance().playerMainTowerPos;
    for (int i = 0; i < enemies.Count(); ++i) {
      if (enemies[i] && Distance(enemies[i]->Place(), tower) < kNear) return true;
    }
    return false;
  };
  // Three ways out: another battle, the step read, or an enemy within 5 of the main tower. Only
  // the last leads to the pause, and not if the step was read by then.
  co_await engine::Until([&] { return !battle || hasRead() || isNear(); });
  if (battle && !hasRead()) PauseGameAndEnemyAI();
}

// The older group plays on for eight seconds before the next step. The newer group does not wait:
// the battle resumes and is paused again within the same call.
engine::Task<> TrainingGroundManager::OnTutorOpenArcherEnd() {
  ResumeGameAndEnemyAI();
  const SameBattle battle;
  if (!IsNewerGroup()) co_await engine::Seconds(8);
  if (!battle) co_return;
  Offer(TutorialIds::TutorialNewGameStepStrategy2);
  Pay(kArcherCoins);
  PauseGameAndEnemyAI();
}

// From the fourth tile on this calls at every further opening; OfferStrategyStep itself sees to it
// that the repeats have no effect.
void TrainingGroundManager::OnEnemyBeginOpenHex() {
  constexpr int kOpened = 4;
  if (AIBehaviourManager::Instance().openHexCount >= kOpened) OfferStrategyStep().Forget();
}

// The newer group need not wait for the opponent's fourth tile. Whichever call comes first starts
// the timer.
void TrainingGroundManager::OnTutorAttractionStrategyEnded() {
  ResumeGameAndEnemyAI();
  if (IsNewerGroup()) OfferStrategyStep().Forget();
}

bool TrainingGroundManager::MayOfferStrategyStep() const {
  return Runs(2) && !script_.offeredStrategy && !IsComplete(TutorialIds::TutorialNewGameStepStrategy3);
}

// After two seconds in which the battle went on.
engine::Task<> TrainingGroundManager::OfferStrategyStep() {
  // The permission is tested first, so a refused call leaves strategyTimer untouched and a later
  // one can still start it.
  if (!MayOfferStrategyStep() || std::exchange(script_.strategyTimer, true)) co_return;
  const SameBattle battle;
  for (float passed = 0; passed < 2;) {
    co_await engine::NextFrame();
    // The flag stays as it is: script_ may already belong to the next battle, whose own timer
    // would lose its guard.
    if (!battle) co_return;
    // Frames in which either side is paused do not count: after 1.5 seconds of play and a long
    // pause, half a second is still missing.
    if (!BattleGameManager::IsGamePaused && !AIBehaviourManager::Instance().IsGamePaused()) {
      passed += engine::Clock::DeltaTime();
    }
  }
  script_.strategyTimer = false;
  // Other steps may have come and gone during the two seconds, so the conditions are tested once
  // more before the offer.
  if (!MayOfferStrategyStep()) co_return;
  script_.offeredStrategy = script_.strategyRewardDue = true;
  Offer(TutorialIds::TutorialNewGameStepStrategy3);
  PauseGameAndEnemyAI();
}

void TrainingGroundManager::OnTutorStrategyEnded() {
  ResumeGameAndEnemyAI();
  // Paid once per offer: the event may also come without one, or a second time, and then brings no
  // coins.
  if (std::exchange(script_.strategyRewardDue, false)) Pay(kStrategyCoins);
}

// --- In the lobby

// The card to which the lesson leads: the second of the deck.
static bool CanRaiseTheCardOfTheLesson() {
  const auto& cards = *DataModule::DataManager::newUserData->playerCardData;
  const auto deck = HeroCardManager::Instance().GetUserCardDataList(cards.cardDeckIndex);
  // The size is tested first, as a deck of one card has no deck[1]. Both the copies and the coins
  // have to suffice.
  return deck.size() > 1 && deck[1]->Count() >= HeroCardManager::GetCardUpgradeConsumption(*deck[1]) &&
         UserResourcesManager::Instance().CanPay(StrConstants::ResourcesId::OutSideCoin,
                                                 HeroCardManager::GetCardUpgradePrice(*deck[1]));
}

// Meant for index 1 on, so after the first battle. A finished training qualifies too, since its
// index stands at the row count.
void TrainingGroundManager::TriggerOldCardUpgradeTutor() {
  if (Guide().trainingGameIndex < 1 || IsComplete(TutorialIds::YinDaoStep9)) return;
  // Newcomers have just got what it takes. Who has it no more, has found the way without the lesson.
  const bool isOver = !CanRaiseTheCardOfTheLesson();
  if (isOver) {
    TutorialManager::Instance().SetComplete(TutorialIds::YinDaoStep9);
  } else {
    Offer(TutorialIds::YinDaoStep9);
  }
  // What follows from it goes on without it.
  if (isOver || !TutorialManager::Instance().HasScreens(TutorialIds::YinDaoStep9)) {
    // Without the lesson, or without screens for it, this event is raised here in place of the
    // lesson's end; otherwise its listeners would wait in vain.
    EventModule::EventManager::Instance().TriggerEvent(Events::UpgradeCardSteerEnd);
  }
}

void TrainingGroundManager::TriggerOldFetterTutor() {
  // Index 2 means that two battles are behind the player.
  if (Guide().trainingGameIndex >= 2 && !IsComplete(TutorialIds::YinDaoStep16)) Offer(TutorialIds::YinDaoStep16);
}

void TrainingGroundManager::TriggerUniversalCardTutor() {
  if (!IsInGuidedGame() && !IsComplete(TutorialIds::TutorialUniversalCard)) {
    OfferInLobby(TutorialIds::TutorialUniversalCard);
  }
}

engine::Task<> TrainingGroundManager::OnTutorClaimUniversalCardEnd() {
  // A repeated event during the waits below would close panels and register the step a second
  // time.
  if (std::exchange(handlingUniversalCard_, true)) co_return;
  // The destructor clears the flag on every way out, also when something below throws. A flag left
  // set would block this handler for good.
  struct Handling {
    bool& flag;
    ~Handling() { flag = false; }
  } handling{handlingUniversalCard_};
  co_await engine::Seconds(0.1);
  using StrConstants::PanelPaths;
  UIFramework::UIManager::HideIfShowing(
      StrConstants::PathInArt(PanelPaths::TrophyProgressPanel, PanelPaths::NewTrophyProgressPanel));
  // The next step is held back until no reward panel is open, so that it does not appear on top of
  // one.
  co_await engine::Until([] { return !RewardManager::Instance().IsAnyRewardPanelShowing(); });

  const std::string next(TutorialIds::TutorialClaimUniversalCardNext2);
  const std::string line = "[TrainingGround] TutorClaimUniversalCardEnd => ";
  // A frame is left for the step's state to change, and then it is asked again; the second answer
  // decides whether the step is registered.
  if (!IsComplete(next)) co_await engine::NextFrame();
  if (IsComplete(next)) {
    ToolModule::DebugExtend::Log(line + next + " already complete, skip register");
  } else {
    ToolModule::DebugExtend::Log(line + "Register " + next + ", MetaId=" + MetaGameManager::Instance().CurrentId());
    OfferInLobby(next);
  }
}

}  // namespace GameModule
