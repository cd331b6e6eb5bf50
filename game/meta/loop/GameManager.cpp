#include "game/meta/loop/GameManager.h"

#include "engine/base/Clock.h"
#include "engine/task/Waits.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleRewards.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/PanelPopHandleManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/battle/flow/TutorialEventManager.h"
#include "game/core/config/AppRestartTool.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/time/TimeManager.h"
#include "game/core/tools/StringTool.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerChestData.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/meta/loop/GiftPackageManager.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/maincity/CityEnemies.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/meta/maincity/UpgradeMainTowerManager.h"
#include "game/meta/progression/ArenaManager.h"
#include "game/meta/progression/ArenaProgressManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/GetNewCardPanelManager.h"
#include "game/meta/progression/PlayerLevelManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/meta/progression/SkinManager.h"
#include "game/meta/progression/TrophyProgressManager.h"
#include "game/meta/progression/UpgradeRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/presentation/RoleShadowManager.h"
#include "game/publisher/UserLableManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/BadgeManager.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/UIManager.h"

namespace GameModule {

using SDKModule::CloudSaveManager;
using StrConstants::PanelPaths;
using StrConstants::PathInArt;
using UIFramework::UIManager;

static constexpr int kBattleTab = 2;

engine::Task<> GameManager::Init() {
  EventModule::EventManager::Instance().StartListeningOnce(StrConstants::Events::LoadEnd, this,
                                                           &GameManager::OpenLobby);
  HomelLandCtrlNew::Instance().Init().Forget();
  if (UserLableManager::UserLableIsOpen()) UserLableManager::Instance().Init().Forget();
  Pipwork::BadgeManager::Instance().Init().Forget();
  SkinManager::Instance().Init().Forget();
  FundManager::Instance().Init().Forget();
  ToolModule::CollectTweenManager::Instance().Init().Forget();
  auto& events = EventModule::EventManager::Instance();
  events.StartListening(StrConstants::Events::AccountReplaced, this, &GameManager::AskToStartAnew);
  auto& time = TimeModule::TimeManager::Instance();
  time.RegisterOnTimeToZero(this, &GameManager::DayBegins);
  time.RegisterOnWeekPassed(this, &GameManager::WeekBegins);
  InitComplete = true;
  CloudSaveManager::Instance().GameStarted();
  events.TriggerEvent(StrConstants::Events::GameStarted);
  std::exchange(onInitComplete_, {})();
  co_return;
}

// What is counted by the day and by the week.
void GameManager::DayBegins() {
  const auto& player = *DataModule::DataManager::newUserData;
  player.playerChestData->userGetBoxCount = 0;
  DataModule::PlayerCoreData& core = *player.playerCoreData;
  core.PlayerDailyPlayGameCount = core.PlayerDailyWonGameCount = core.DailyNoBetGoldEarned = 0;
  core.seasonData.PlayerDailyGetSeasonPassCount = core.seasonData.PlayerDailyGetSeasonPassScore = 0;
  CloudSaveManager::Instance().SaveData<DataModule::PlayerChestData>();
  CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

void GameManager::WeekBegins() {
  DataModule::PlayerCoreData& core = *DataModule::DataManager::newUserData->playerCoreData;
  core.PlayerWeeklyPlayGameCount = core.PlayerWeeklyWonGameCount = 0;
  CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

engine::Task<> GameManager::OpenLobby() {
  const bool first = DataModule::DataManager::newUserData->playerGuideData->isFirstThroghGame;
  BoxManager::Instance().Init().Forget();
  TrainingGroundManager::Instance().Init().Forget();
  ArenaManager::Instance().Init().Forget();
  ArenaProgressManager::Instance().Init().Forget();
  TrophyProgressManager::Instance().Init().Forget();
  PlayerLevelManager::Instance().Init().Forget();
  co_await UpgradeMainTowerManager::Instance().Init();
  co_await MetaGameManager::Instance().Init();
  CityEnemies::EnsurePeripheralEnemyTalentProfilesReady();
  co_await CoreGameManager::Instance().Init();
  RoleShadowManager::Instance().Init().Forget();
  GetNewCardPanelManager::Instance().Init().Forget();
  Wayfinch::TutorialEventManager::Instance().Init().Forget();
  SeasonManager::Instance().Init().Forget();
  GiftPackageManager::Instance().Init();
  UpgradeRewardManager::Instance().Init().Forget();
  auto& events = EventModule::EventManager::Instance();
  events.StartListening(StrConstants::UIEvents::OnArenaUIBGItemStartBtnClicked, this, &GameManager::StartCoreGame);
  events.StartListening(StrConstants::Events::OnGameOver, this, &GameManager::EnterMeta);
  // A new player learns the game before he sees anything else of it.
  if (first) {
    events.TriggerEvent(StrConstants::UIEvents::OnArenaUIBGItemStartBtnClicked);
  } else {
    MetaGameManager::Instance().ShowMetaSwitchPanel(kBattleTab);
    events.TriggerEvent(StrConstants::Events::InitGameEndCheckIsHasLegacyBox);
  }
}

engine::Task<> GameManager::StartCoreGame() {
  co_await StartBattle({.rewardConfigCallBack = BattleRewards});
}

engine::Task<> GameManager::StartBattle(BattleContext context) {
  co_await CoreGameManager::Instance().StartGame(std::move(context));
}

void GameManager::EnterMeta() {
  constexpr int kCityTab = 3;
  const bool city = BattleGameManager::Instance().GameType == GameType::PVE;
  MetaGameManager::Instance().ShowMetaSwitchPanel(city ? kCityTab : kBattleTab);
  if (BattleGameManager::Instance().GameType == GameType::PVP) {
    PanelPopHandleManager::Instance().PanelPopPlay().Forget();
  }
}

void GameManager::AskToStartAnew() {
  using ToolModule::StringTool::GetLocalization;
  ShowConfirmPanel(GetLocalization("LoginSuccessful"), GetLocalization("LoginSuccessful_RestartGame"),
                   GetLocalization("Restart"), false, [](bool) { ToolModule::AppRestartTool::RestartApp(); });
}

void GameManager::ShowConfirmPanel(std::string titleStr, std::string contentStr, std::string buttonTextStr,
                                   bool canCancelPanel, std::function<void(bool)> onClick) {
  UIManager::Instance()
      .ShowPanel(PathInArt(PanelPaths::ConfirmPanel, PanelPaths::NewConfirmPanel),
                 {titleStr, contentStr, buttonTextStr, canCancelPanel, onClick})
      .Forget();
}

void GameManager::OnTick() {
  if (InitComplete) updateController.ToUpdate(engine::Clock::DeltaTime());
}

}  // namespace GameModule
