/*
 * Brings the managers up one after another in coroutines that nobody awaits, and joins them by
 * flags and an event. Creation starts the base chain; the start of the scene runs the loading
 * screen, then saves, publisher and test flags, then the remaining managers. The base chain
 * reports through baseManagersReady_, which InitManager polls before its first Init. If the cloud
 * save does not come up, the scene is loaded again and the chain ends there. The last stretch
 * hangs on OnLoadingCompleted, after which GameManager is initialised.
 */
#include "game/startup/GameLauncher.h"

#include "engine/base/Log.h"
#include "engine/scene/Scene.h"
#include "engine/task/Waits.h"
#include "engine/ui/Layouts.h"
#include "game/backend/services/game/HttpServerManager.h"
#include "game/battle/board/MaterialsManager.h"
#include "game/battle/flow/PanelPopHandleManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CustomBundlesManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/LocalizationFontTermHelper.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/SaveManager.h"
#include "game/data/config/DevicePerformanceSettingsApplier.h"
#include "game/data/config/DeviceProfileService.h"
#include "game/data/config/GameConfigManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/ManagerStart.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/loop/SteerManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/meta/progression/CheckStayGetRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/reports/ReportEventsManager.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/EffectManager.h"
#include "game/publisher/AdButtonManager.h"
#include "game/publisher/BFCustomZandorTuneParameters.h"
#include "game/publisher/BFSDKManager.h"
#include "game/ui/battle/UIHUDManager.h"
#include "game/ui/battle/UITextEffectManager.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/OpenScreen.h"
#include "game/ui/framework/PropDetailsManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/lobby/LoadingManager.h"

namespace CoreModule {

using DataModule::DataManager;
using engine::Until;
using EventModule::EventManager;
using GameModule::Begin;
using LoadingModule::LoadingManager;
using SDKModule::ABTestManager;
using SDKModule::CloudSaveManager;
using StrConstants::Events;
using TimeModule::TimeManager;
using ToolModule::DebugExtend;
using ToolModule::TimeLine;

namespace {

// How far one finished step lets the loading bar go.
void Advance() {
  // A full run from GameLogic to the end of InitManager makes eleven of these calls, so together
  // they raise the limit by 11 x 0.05 = 0.55. Adding or dropping a call shifts that sum.
  constexpr float kStep = 0.05f;
  LoadingManager::Instance().AddCurrentMaxProgress(kStep);
}

}  // namespace

void GameLauncher::OnCreated() {
  // They outlive the scene, and those of this run are still to be read.
  Wayfinch::TutorialManager::Instance().InitSteerInfoEnd = false;
  InitBaseManager().Forget();
}

void GameLauncher::OnStarted() {
  StartScene().Forget();
}

engine::Task<> GameLauncher::InitBaseManager() {
  // A local of the coroutine, so it lives across the waits below and goes when the last step is
  // done.
  const LoadingManager::Waiting waiting("Loading_Files");
  co_await SDKModule::HttpServerManager::Instance().Init();
  TimeLine("服务器管理器初始化完成_");
  co_await EventManager::Instance().Init();
  TimeLine("事件管理器初始化完成_");
  co_await AssetsModule::AssetsManager::Instance().Init();
  TimeLine("资源加载管理器初始化完成_");
  co_await GameConfigModule::GameConfigManager::Instance().Init();
  TimeLine("游戏配置管理器初始化完成_");
  GameConfigModule::DevicePerformanceSettingsApplier(JQDeviceProfiles::IDeviceProfileService::Shared())
      .ApplyOptimalPerformanceSettings();
  // Set after the last step, since InitManager takes it as the sign that the base managers are up.
  // While one of the Inits above is still running, InitManager goes no further.
  baseManagersReady_ = true;
}

engine::Task<> GameLauncher::StartScene() {
  co_await LoadingManager::Instance().StartLoading();
  GameLogic().Forget();
}

engine::Task<> GameLauncher::GameLogic() {
  const LoadingManager::Waiting waiting("Loading_Server");
  co_await SDKModule::SaveManager::Instance().Init();
  TimeLine("保存数据管理器初始化完成_");
  Advance();
  SDKModule::BFSDKManager& publisher = SDKModule::BFSDKManager::Instance();
  publisher.showLegalPanel = [] { UIModule::OpenScreen(StrConstants::PanelPaths::LegalPanel); };
  // OnInitFinished sets the flag that the wait below polls. If InitSuccess already holds, there is
  // no wait at all.
  publisher.SubscribeOnInitFinishedEvent(this, &GameLauncher::OnInitFinished);
  if (!publisher.InitSuccess) {
    engine::Log::Info("开始等待SDK");
    co_await Until([] { return SDKModule::BFSDKManager::Instance().InitSuccess; });
  }
  co_await CloudSaveManager::Instance().Init();
  TimeLine("云存档管理器初始化完成_");
  if (!CloudSaveManager::Instance().initSuccess) {
    TimeLine("重启场景");
    // The load builds a new launcher, which starts from the beginning. The co_return keeps this
    // one from going on to the tests and managers.
    engine::Scene::Load();
    co_return;
  }
  TimeLine("AB测试初始化完成");
  Advance();
  for (const auto& [name, value] : SDKModule::BFCustomZandorTuneParameters::GetParameters()) {
    engine::Log::Info("Test flags for " + name + " = " + value);
  }
  co_await ABTestManager::Instance().Init();
  // Read only after the Init above, and applied before InitManager starts, so that UIManager and
  // the panel made there come after the variant is set.
  const bool newArt = ABTestManager::Instance().ArtVisualV1IsBTest();
  engine::Layouts::SetVariant(newArt ? "new" : "old");
  LocalizationModule::LocalizationFontTermHelper::ApplyArtVisualV1FontTerm(newArt);
  TimeLine("AB管理器初始化完成_");
  Advance();
  InitManager().Forget();
}

void GameLauncher::OnInitFinished(const std::string& result) {
  SDKModule::BFSDKManager::Instance().InitSuccess = true;
  engine::Log::Info("ZandorSDK Init Result = " + result);
}

engine::Task<> GameLauncher::InitManager() {
  TimeLine("KMM  InitManager ");
  // Here the chains meet. This one comes from GameLogic; the managers below may count on events,
  // assets and config being up.
  co_await Until([this] { return baseManagersReady_; });
  co_await LoadingManager::Instance().Init();
  // Not const like the others, because Now renames it as the chain moves on.
  LoadingManager::Waiting waiting("Loading_Files");
  co_await LocalizationModule::CustomBundlesManager::Instance().Init();
  Advance();
  TimeLine("CustomBundlesManager管理器初始化完成_");
  co_await SDKModule::BFSDKManager::Instance().Init();
  Advance();
  TimeLine("SDK管理器初始化完成_");

  waiting.Now("Loading_Tables");
  DataManager& data = DataManager::Instance();
  co_await data.Init();
  TimeLine("数据管理器初始化完成_");
  co_await data.LoadConfig();
  TimeLine("全局数据Info初始化完成_");

  waiting.Now("Loading_Panels");
  co_await UIFramework::UIManager::Instance().Init();
  TimeLine("UI管理器初始化完 成_");

  waiting.Now("Loading_Progress");
  co_await data.LoadData();
  TimeLine("游戏数据初始化完成_");
  Advance();
  // The end of LoadData alone is not enough: the user's resources and all that follows wait for
  // the flag too.
  co_await Until([&data] { return data.LoadDataCompleted; });
  co_await GameModule::UserResourcesManager::Instance().Init();
  Advance();
  TimeLine("用户资源管理器初始化完成_");
  co_await GameModule::CameraManager::Instance().Init();
  Advance();
  TimeLine("相机管理器初始化完成_");

  waiting.Now("Loading_Time");
  co_await TimeManager::Instance().Init();
  Advance();
  TimeLine("时间管理器初始化完成_");
  Advance();

  waiting.Now("Loading_Panels");
  // It must not have to be loaded when the connection is gone.
  co_await UIFramework::UIManager::Instance().GetPanel(StrConstants::PanelPaths::NoInternetPanel);
  TimeLine("实例化断网面板完成_");
  engine::Log::Info("需要等待的必要相关管理器初始化完成");
  Advance();

  waiting.Now("Loading_Game");
  // Begin is not awaited, and no co_await stands between here and Loading(). Keep it so: a wait in
  // between could let OnLoadingCompleted fire before anyone listens, and InitGame would not run.
  Begin<GameModule::FeatureUnlockManager>();
  Begin<GameModule::AudioManager>("音效管理器初始化完成_");
  Begin<UIModule::UIHUDManager>("血条管理器初始化完成_");
  Begin<AssetsModule::EffectManager>("特效管理器初始化完成_");
  Begin<UIModule::UITextEffectManager>("文字特效管理器初始化完成_");
  Begin<AssetsModule::MaterialsManager>("材质管理器初始化完成_");
  Begin<GameModule::SteerManager>("SteerManager初始化完成_");
  Begin<GameModule::CheckStayGetRewardManager>("CheckStayGetRewardManager初始化完成_");
  Begin<SDKModule::ReportEventsManager>("打点管理器初始化完成_");
  Begin<GameModule::PanelPopHandleManager>("PanelPopHandleManager初始化完成_");
  Begin<GameModule::PacksTipManager>("PacksTipManager初始化完成_");
  Begin<UIModule::PropDetailsManager>("PropDetailsManager管理器初始化完成_");
  Begin<SDKModule::AdButtonManager>("AdButtonManager初始化完成_");
  constexpr std::string_view kVideoCoupons = "10002";
  GameModule::UserResourcesManager::Instance().RegisterResourceChangeAction(
      kVideoCoupons, &SDKModule::AdButtonManager::Instance(), &SDKModule::AdButtonManager::OnVideoCouponsNumberChanged);
  // Needs the loaded player data and the network time, both brought by steps above. It runs once
  // here and again at either of the two events below.
  SetFirstEnterGameTime();
  TimeManager::Instance().RegisterOnClockSetBack(this, &GameLauncher::SetFirstEnterGameTime);
  // Before whoever opens something by days: the right date may come while the game runs.
  TimeManager::Instance().RegisterOnTimeToZero(this, &GameLauncher::SetFirstEnterGameTime);
  // In the same turn as the start of FeatureUnlockManager, from which the event follows.
  Loading();
}

// Fills in or corrects the date of the player's first entry. A repeated call changes nothing while
// time runs forward: a date just set is no longer the minimum and not later than the network time.
void GameLauncher::SetFirstEnterGameTime() {
  const auto& records = DataManager::newUserData;
  // A reference into the record, so the assignment below changes the player's data itself, which
  // SaveData then stores.
  engine::DateTime& first = records->playerCoreData->firstEnterGameTime;
  const TimeManager& time = TimeManager::Instance();
  const bool isNew = first.IsMin();
  // Some players were here before the first season, though not by decades.
  constexpr int kFirstYear = 2020;
  // With the network time at 10 January 2024, a date of 1 May 2023 is early and stays. One in 2031
  // or in 1999 is not, and is replaced only if WasWrong says so.
  const bool isEarly = first.Year() >= kFirstYear && first <= time.GetNetworkTime();
  if (!isNew && (isEarly || !time.WasWrong(first))) return;
  // Whoever began with a wrong date begins now.
  constexpr int kDaysBefore = 4;
  const bool wasHere = isNew && !GameModule::PlayerProgress::IsInFirstBattle();
  // Without a date but past the first battle, the player is set back four days: on 10 January the
  // date becomes 6 January. In the first battle, or when a wrong date is replaced, it becomes the
  // present time.
  first = time.GetNetworkTime().AddDays(wasHere ? -kDaysBefore : 0);
  CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
}

void GameLauncher::Loading() {
  DebugExtend::Log(" Loading");
  EventManager::Instance().StartListening(Events::OnLoadingCompleted, this, &GameLauncher::LoadingCompleted);
}

void GameLauncher::LoadingCompleted() {
  DebugExtend::Log("LoadingCompleted");
  // Taken off first, so that a second event cannot start InitGame again.
  EventManager::Instance().StopListening(Events::OnLoadingCompleted, this, &GameLauncher::LoadingCompleted);
  InitGame().Forget();
}

engine::Task<> GameLauncher::InitGame() {
  DebugExtend::Log("InitGame");
  const LoadingManager::Waiting waiting("Loading_Game");
  co_await GameModule::GameManager::Instance().Init();
}

}  // namespace CoreModule
