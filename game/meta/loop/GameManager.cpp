/*
 * Brings the managers up in a fixed order and then steers the game between lobby and battle. Init
 * starts most managers without waiting, attaches the event handlers, runs the callbacks that have
 * queued up and sets InitComplete. After that, control arrives by events: the start event leads
 * through StartCoreGame into CoreGameManager, and the game-over event leads to EnterMeta, which
 * picks the lobby's tab and lets waiting panels open. OnTick does nothing until InitComplete, then
 * drives updateController and the connection check, which can pause a running battle.
 * _isFirstThroghGame decides whether the player lands in the lobby or goes straight into a battle.
 */
#include "game/meta/loop/GameManager.h"

#include "engine/base/Clock.h"
#include "engine/task/Waits.h"
#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/backend/services/game/GameCenterManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleRewards.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/battle/flow/PanelPopHandleManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/battle/flow/TutorialEventManager.h"
#include "game/battle/units/RoleShadowManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/Attempt.h"
#include "game/core/tools/CheatManager.h"
#include "game/core/tools/StringTool.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/UserLableManager.h"
#include "game/data/config/AppRestartTool.h"
#include "game/data/records/PlayerChestData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/loop/ManagerStart.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/loop/MetaBtnSecondClickManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/maincity/CityEnemies.h"
#include "game/meta/maincity/HomelLandCtrl.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/maincity/UpgradeMainTowerManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/BackpackManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/GetNewCardPanelManager.h"
#include "game/meta/progression/PlayerLevelManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/SkinManager.h"
#include "game/meta/progression/TrophyProgressManager.h"
#include "game/meta/progression/UpgradeRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/GiftChainManager.h"
#include "game/meta/shop/GiftChainManager2.h"
#include "game/meta/shop/MultistageNewcomerPackageManager.h"
#include "game/meta/shop/MysteriousStoreManager.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/meta/shop/PushedPackTimers.h"
#include "game/meta/shop/ShopManager.h"
#include "game/meta/shop/UserLablePushPackManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using SDKModule::CloudSaveManager;
using StrConstants::Events;
using StrConstants::PanelPaths;
using StrConstants::PathInArt;
using ToolModule::TimeLine;
using UIFramework::UIManager;

// The tab shown after the start and after each battle that isn't PVE.
static constexpr int kBattleTab = 2;

// Begin only sets a manager's Init going, so one that suspends may still be at work when the next
// line runs. The Inits behind co_await hold up everything below them.
engine::Task<> GameManager::Init() {
  // Read once, before the managers start, and not refreshed afterwards: it stays true even when
  // the first battle is over. LoadEnd and CloseLoadPanel rely on it later.
  _isFirstThroghGame = PlayerProgress::IsInFirstBattle();
  Begin<BFLeaderboardManager>("BFLeaderboardManager管理器加载完成_");
  Begin<HomelLandCtrl>();
  Begin<HomelLandCtrlNew>("周边玩法新管理器加载完成_");
  Begin<Pipwork::BadgeManager>("红点管理器初始化完成_");
  Begin<BoxManager>("宝箱管理器初始化完成_");
  Begin<ArenaManager>("竞技场管理器初始化完成_");
  Begin<ArenaProgressManager>("竞技场进度管理器初始化完成_");
  Begin<TrainingGroundManager>("训练场管理器初始化完成_");
  Begin<TrophyProgressManager>("奖杯进度管理器初始化完成_");
  Begin<PlayerLevelManager>("等级进度管理器初始化完成_");
  // Only this manager depends on the switch; the push packs in the next line start either way.
  if (UserLableManager::UserLableIsOpen()) Begin<UserLableManager>("用户标签管理器初始化完成_");
  Begin<UserLablePushPackManager>("用户标签推送礼包管理器初始化完成_");
  Begin<MetaBtnSecondClickManager>("底部五栏二次点击管理器初始化完成_");
  SDKModule::BFSDKManager::Instance().AddZELDanNumSessionContextParameter();
  SDKModule::BFSDKManager::Instance().AddZELCurrentArenaIndexSessionContextParameter();
  Begin<CheatManager>("作弊管理器初始化完成_");
  Begin<SkinManager>("皮肤管理器初始化完成_");
  Begin<RoleShadowManager>("角色阴影管理器初始化完成_");
  Begin<SDKModule::GameCenterManager>("IOS游戏中心管理器初始化完成_");

  auto& time = TimeModule::TimeManager::Instance();
  time.RegisterOnTimeToZero(this, &GameManager::DayBegins);
  time.RegisterOnWeekPassed(this, &GameManager::WeekBegins);
  TimeLine("注册零点相关事件逻辑完成_");
  PushedPackTimers::Repair();
  TimeLine("2.6.1倒计时bug处理完成_");
  PushedPackTimers::SetUp(_isFirstThroghGame);
  TimeLine("定时礼包推送的判断逻辑完成_");

  Begin<ToolModule::CollectTweenManager>();
  // Awaited, unlike those above, because what follows must not run before these are done. An
  // exception from an awaited Init leaves this coroutine, so InitComplete would stay false and
  // OnTick would keep returning at once.
  co_await UpgradeMainTowerManager::Instance().Init();
  co_await MetaGameManager::Instance().Init();
  CityEnemies::EnsurePeripheralEnemyTalentProfilesReady();
  TimeLine("meta管理器初始化完成_");
  Begin<GetNewCardPanelManager>("GetNewCardPanelManager初始化完成_");
  Begin<Wayfinch::TutorialEventManager>();
  // Battles begin with this panel; it is there when the first of them does.
  UIManager::Instance().GetPanel(PathInArt(PanelPaths::FoundEnemyPanel, PanelPaths::NewFoundEnemyPanel)).Forget();
  TimeLine("实例化匹配面板完成_");
  co_await CoreGameManager::Instance().Init();
  TimeLine("主玩法管理器初始化完成_");
  Begin<SeasonManager>("赛季管理器初始化完成_");
  Begin<FundManager>("基金管理器加载完成_");
  GiftPackageManager::Instance().Init();
  TimeLine("礼包管理器初始化完成_");
  Begin<GiftChainManager>("礼包链管理器1.0初始化完成_");
  Begin<GiftChainManager2>("礼包链管理器2.0初始化完成_");
  Begin<MultistageNewcomerPackageManager>("多段新手礼包管理器初始化完成_");
  Begin<UpgradeRewardManager>("升级奖励管理器初始化完成_");
  Begin<MysteriousStoreManager>("神秘商店管理器初始化完成_");
  Begin<BackpackManager>("背包管理器初始化完成_");
  Begin<WeeklyCardActivityManager>("金卡周管理器初始化完成");
  SDKModule::ReportEventsManager::Instance().ArenaUnLockRbi();

  auto& events = EventModule::EventManager::Instance();
  // A new player gets no lobby tab here, since LoadEnd sends him straight into a battle.
  if (!_isFirstThroghGame) {
    MetaGameManager::Instance().ShowMetaSwitchPanel(kBattleTab);
    events.TriggerEvent(Events::InitGameEndCheckIsHasLegacyBox);
  }
  events.StartListening(Events::FetterSteerEnd, &SDKModule::GameCenterManager::Instance(),
                        &SDKModule::GameCenterManager::AllowGameCenter);
  // LoadEnd raises this same event for a new player. Without this listener his first battle would
  // not start.
  events.StartListening(StrConstants::UIEvents::OnArenaUIBGItemStartBtnClicked, this, &GameManager::StartCoreGame);
  events.StartListening(Events::OnGameOver, this, &GameManager::EnterMeta);
  events.StartListening(Events::LoadEnd, this, &GameManager::LoadEnd);
  events.StartListening(Events::CloseLoadPanel, this, &GameManager::CloseLoadPanel);
  events.StartListening(Events::AccountReplaced, this, &GameManager::AskToStartAnew);
  TimeLine("执行GameManager管理器初始化完成的事件_");
  // The list is moved out first, so the loop walks a vector that nothing else can change, and each
  // entry gets an Attempt of its own.
  for (const auto& call : std::exchange(onInitComplete_, {})) ToolModule::Attempt("what waits for the start", call);
  // Set after the queued callbacks and before the GameStarted event, so listeners of that event
  // already see it as true. From here on a newly registered callback runs at once and OnTick
  // begins its work.
  InitComplete = true;
  CloudSaveManager::Instance().GameStarted();
  events.TriggerEvent(Events::GameStarted);
  SDKModule::ReportEventsManager::Instance().AppOpenEvent();
  TimeLine("GameManager管理器初始化完成_");
}

// What is counted by the day and by the week.
void GameManager::DayBegins() {
  const auto& player = *DataModule::DataManager::newUserData;
  player.playerChestData->userGetBoxCount = 0;
  DataModule::PlayerCoreData& core = *player.playerCoreData;
  core.PlayerDailyPlayGameCount = core.PlayerDailyWonGameCount = core.DailyNoBetGoldEarned = 0;
  core.seasonData.PlayerDailyGetSeasonPassCount = core.seasonData.PlayerDailyGetSeasonPassScore = 0;
  // Both records were changed above, so both are saved. The shop is told only afterwards and finds
  // the daily counters at zero.
  CloudSaveManager::Instance().SaveData<DataModule::PlayerChestData>();
  CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
  // Its cells hear of it, and whoever else waits for the day comes after this.
  ToolModule::Attempt("the day of the shop", [] { ShopManager::Instance().DayBegins(); });
}

// Works like DayBegins, but only the core record changes, so only that one is saved before the
// shop is told.
void GameManager::WeekBegins() {
  DataModule::PlayerCoreData& core = *DataModule::DataManager::newUserData->playerCoreData;
  core.PlayerWeeklyPlayGameCount = core.PlayerWeeklyWonGameCount = 0;
  CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
  ToolModule::Attempt("the week of the shop", [] { ShopManager::Instance().WeekBegins(); });
}

// A new player learns the game before he sees anything else of it.
void GameManager::LoadEnd() {
  // Whoever has played before stays in the lobby. For a new player the event below stands in for
  // the tap on the start button and reaches StartCoreGame through the listener from Init.
  if (!_isFirstThroghGame) return;
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::UIEvents::OnArenaUIBGItemStartBtnClicked);
}

// What opens by itself begins with the offers of the day.
void GameManager::CloseLoadPanel() {
  // A new player gets no packs here, but the gift queue is opened for him as well: until Begin has
  // run, nothing in it can be shown.
  if (!_isFirstThroghGame) PacksTipManager::Instance().FirstPopPacks();
  GiftPackageManager::Instance().Begin();
}

// Takes the stake out of BattleGameManager and leaves 0 behind, so that a second start can't use
// it again. The copy travels in the callback: with a stake of 100, a battle that doesn't begin
// gives 100 back, and with 0 the callback returns without touching the balance.
engine::Task<> GameManager::StartCoreGame() {
  const int stake = std::exchange(BattleGameManager::Instance().stake, 0);
  co_await StartBattle({.rewardConfigCallBack = BattleRewards, .didNotBeginCallBack = [stake] {
                          if (stake < 1) return;
                          UserResourcesManager::Instance().AddResourceCount(StrConstants::ResourcesId::OutSideCoin,
                                                                            stake, false,
                                                                            CurrencyTransactionSceneType::game_start);
                        }});
}

engine::Task<> GameManager::StartBattle(BattleContext context) {
  co_await CoreGameManager::Instance().StartGame(std::move(context));
}

void GameManager::EnterMeta(const BattleResult& result) {
  constexpr int kCityTab = 3;
  // Has to come before Play below, which returns at once while the gift queue is resting.
  GiftPackageManager::Instance().LobbyIsBack();
  const GameType type = result.BattleContext.GameType;
  // A PVE result leads to tab 3, every other type to tab 2.
  MetaGameManager::Instance().ShowMetaSwitchPanel(type == GameType::PVE ? kCityTab : kBattleTab);
  // After PVP the panels are left to PanelPopHandleManager; after other battles the gift queue
  // goes on directly.
  if (type == GameType::PVP) {
    PanelPopHandleManager::Instance().PanelPopPlay().Forget();
  } else {
    GiftPackageManager::Instance().Play();
  }
}

// The panel is requested as one that can't be cancelled, and the callback ignores its argument, so
// whichever answer arrives restarts the app.
void GameManager::AskToStartAnew() {
  using ToolModule::StringTool::GetLocalization;
  ShowConfirmPanel(GetLocalization("LoginSuccessful"), GetLocalization("LoginSuccessful_RestartGame"),
                   GetLocalization("Restart"), false, [](bool) { ToolModule::AppRestartTool::RestartApp(); });
}

// Returns without waiting for the player; the answer comes later through onClick, so whatever that
// captures must still be alive then. The six values go to the panel by position, so their order
// has to match what the panel reads.
void GameManager::ShowConfirmPanel(std::string titleStr, std::string contentStr, std::string buttonTextStr,
                                   bool canCancelPanel, std::function<void(bool)> onClick, bool destroys) {
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::ConfirmPanel, PanelPaths::NewConfirmPanel),
                 {titleStr, contentStr, buttonTextStr, canCancelPanel, onClick, destroys})
      .Forget();
}

void GameManager::OnTick() {
  if (!InitComplete) return;
  updateController.ToUpdate(engine::Clock::DeltaTime());
  CheckNetworkState();
}

// --- The connection

// The first battles go on without it.
void GameManager::CheckNetworkState() {
  // Whoever comes back to the window has the time asked for anew, which takes a moment.
  constexpr float kPatience = 0.5f;
  const bool connected = TimeModule::TimeManager::Instance().IsNetworkConnected;
  const bool gaming = CoreGameManager::Gaming;
  // In these two kinds of battle a lost connection neither shows the panel nor pauses, and a panel
  // that is already up gets hidden.
  const bool guided =
      gaming && (TrainingGroundManager::IsCurrentTrainingGame || OldPlayerFeatureGuideManager::IsCurrentGuideGame);
  // Adds up the time without a connection and falls back to 0 in the first connected frame. With
  // frames of 0.2 s it reads 0.2, 0.4, 0.6, so the third one exceeds kPatience.
  offline_ = connected ? 0 : offline_ + engine::Clock::RealDeltaTime();
  const bool wanted = offline_ > kPatience && !guided;
  // Acts only when the wanted state differs from the shown one. While a mask is held, showing is
  // put off and tried again on the next tick; hiding doesn't wait for the mask.
  if (wanted != showNoInternetPanel && !(wanted && MaskManager::Instance().IsHeld())) {
    showNoInternetPanel = wanted;
    UIManager& panels = UIManager::Instance();
    (wanted ? panels.ShowPanel(PanelPaths::NoInternetPanel) : panels.HidePanel(PanelPaths::NoInternetPanel)).Forget();
  }
  // Follows the panel and not the raw connection state, so a battle runs on for as long as the
  // panel is put off.
  const bool pause = showNoInternetPanel && gaming;
  // pausesBattle_ marks a pause that was made here, and only such a pause is lifted here again.
  if (pause == pausesBattle_) return;
  // A tutorial may have paused it before.
  if (pause && BattleGameManager::IsGamePaused) return;
  pausesBattle_ = pause;
  // When the battle ended during the pause, gaming is already false: the flag is cleared and no
  // resume is sent.
  if (gaming) pause ? PauseGame() : ResumeGame();
}

// CheckNetworkState comes here only outside training and guide battles, although
// TrainingGroundManager does the work.
void GameManager::PauseGame() {
  TrainingGroundManager::Instance().PauseGameAndEnemyAI();
}
void GameManager::ResumeGame() {
  TrainingGroundManager::Instance().ResumeGameAndEnemyAI();
}

}  // namespace GameModule
