/*
 * Runs the loading screen until its panel is destroyed, and tells the player what holds up the
 * start. StartLoading finds the panel and sets Load going without waiting for it. Load lets the
 * bar grow as far as AddCurrentMaxProgress allows, waits in turn for data, tutorials and managers,
 * and then fills the bar. Waiting objects enter their waits in waits_, from which OnTick picks a
 * message. Without a panel, loading goes on unseen.
 */
#include "game/ui/lobby/LoadingManager.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/scene/Scene.h"
#include "engine/task/Waits.h"
#include "game/backend/services/game/HttpServerManager.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/core/tools/StringTool.h"
#include "game/core/tools/TimeLine.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/SaveManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/presentation/AssetsManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/lobby/LoadingPanel.h"

namespace LoadingModule {

using engine::Clock;
using engine::Until;
using EventModule::EventManager;
using StrConstants::Events;

namespace {

// The bar's two stops and its step per frame: the way to 0.7 takes about 70 frames at least.
constexpr float kStage1 = 0.7f, kStage2 = 0.9f, kStep = 0.01f;
// Seconds before the screen tells what it waits for.
constexpr double kPatience = 8;
// Numbers the waits, so that each Waiting finds its own entry after others were erased.
int lastWait = 0;

}  // namespace

engine::Task<> LoadingManager::StartLoading() {
  if (engine::SceneObject* panel = engine::Scene::Find("LoadingPanel")) {
    loadingPanel_ = panel->Get<UIModule::LoadingPanel>();
  }
  if (loadingPanel_) {
    loadingPanel_->SetProgressBarActive(true);
    loadingPanel_->Show({}).Forget();
  }
  Load().Forget();
  co_return;
}

engine::Task<> LoadingManager::Init() {
  const auto* config = GameConfigModule::GameConfigManager::GameGlobalConfig();
  // Holds up the caller only if the config asks for it and there is a panel.
  if (!config || !config->OpenUploadDataLogic || !loadingPanel_) co_return;
  EventManager::Instance().StartListening(StrConstants::UIEvents::OnLoadingPanelBtnUploadTestStartGameClicked, this,
                                          &LoadingManager::StartGame);
  loadingPanel_->ShowTesterBox();
  SDKModule::HttpServerManager::Instance().Login({});
  co_await Until([this] { return BeginStartGame; });
}

std::string LoadingManager::GetFilePath(std::string_view key) const {
  return SDKModule::SaveManager::GetFilePath(key);
}
std::string LoadingManager::GetData(std::string_view key) const {
  return SDKModule::SaveManager::Instance().GetData(key);
}

void LoadingManager::AddCurrentMaxProgress(float progress) {
  // The cap keeps the sum within the first stage: 0.65 + 0.1 gives 0.7.
  currentMaxProgress_ = std::min(currentMaxProgress_ + progress, kStage1);
  if (ToolModule::DebugExtend::IsEnableDebugOnOther) {
    ToolModule::DebugExtend::Log(
        engine::Format("增加一次进度进度：{0}  游戏运行时长：{1}", currentMaxProgress_, Clock::RealTime()));
  }
}

void LoadingManager::Show(float progress) {
  if (loadingPanel_) loadingPanel_->UpdateInfo({progress});
}

bool LoadingManager::IsScreenShown() const {
  return loadingPanel_.Get() != nullptr;
}

void LoadingManager::Log(std::string_view text) const {
  ToolModule::TimeLine(text);
}

engine::Task<> LoadingManager::Load() {
  Log("load面板开始_");
  float shown = 0;
  Show(shown);
  // Ends only when the shares from AddCurrentMaxProgress add up to 0.7; with less, the start goes
  // no further.
  while (shown < kStage1) {
    const float next = std::min(shown + kStep, currentMaxProgress_);
    // While it stands still, it may show something else.
    if (next != shown) Show(shown = next);
    co_await engine::NextFrame();
  }
  Log("加载进度条第一阶段完成_");

  constexpr double kLongestForAssets = 0.1;
  // Gives the bundles 0.1 seconds at most, then goes on whether they are loaded or not.
  co_await Until([until = Clock::RealTime() + kLongestForAssets] {
    return AssetsModule::AssetsManager::Instance().BundleLoadingProgress >= 1 || Clock::RealTime() >= until;
  });
  Log("加载远程配置完成_");
  {
    // The braces end this wait as soon as its condition holds, so its message can't outlast it.
    const Waiting waiting("Loading_Progress");
    co_await Until([] { return DataModule::DataManager::Instance().LoadDataCompleted; });
  }
  Log("数据加载完成_");
  {
    const Waiting waiting("Loading_Tutorials");
    co_await Until([] { return Wayfinch::TutorialManager::Instance().InitSteerInfoEnd; });
  }
  Log("引导数据加载完成_");
  Log("开始初始化游戏各种功能的管理器_");
  EventManager::Instance().TriggerEvent(Events::OnLoadingCompleted);
  {
    const Waiting waiting("Loading_Game");
    co_await Until([] { return GameModule::GameManager::Instance().InitComplete; });
  }
  // Set before LoadEnd goes out, so that its listeners already read true.
  IsLoadingCompleted = true;
  Log("游戏各种功能的管理器加载完成_");
  Log("最后走一下进度条_");
  EventManager::Instance().TriggerEvent(Events::LoadEnd);

  while (shown < kStage2) {
    shown = std::min(shown + kStep, kStage2);
    Show(shown);
    co_await engine::NextFrame();
  }
  Show(1);
  co_await engine::Frames(20);
  if (loadingPanel_) engine::Destroy(&loadingPanel_->Object());
  EventManager::Instance().TriggerEvent(Events::CloseLoadPanel);
}

// --- What the start waits for

LoadingManager::Waiting::Waiting(std::string_view key) : id_(++lastWait), exceptions_(std::uncaught_exceptions()) {
  Instance().waits_.push_back({id_, std::string(key), Clock::RealTime()});
}

void LoadingManager::Waiting::Now(std::string_view key) {
  for (Wait& wait : Instance().waits_) {
    // The entry keeps its place and id, but its time starts anew, and with it the patience.
    if (wait.id == id_) wait = {id_, std::string(key), Clock::RealTime()};
  }
}

LoadingManager::Waiting::~Waiting() {
  // The scene may have been loaded anew in the meantime.
  LoadingManager* manager = Existing();
  if (!manager) return;
  // More exceptions in flight than at construction mean that one is ending this scope. The entry
  // then stays, marked as failed, for OnTick to show; otherwise it is removed.
  if (std::uncaught_exceptions() > exceptions_) {
    for (Wait& wait : manager->waits_) wait.failed = wait.failed || wait.id == id_;
  } else {
    std::erase_if(manager->waits_, [this](const Wait& wait) { return wait.id == id_; });
  }
}

void LoadingManager::OnTick() {
  if (!loadingPanel_) return;
  using ToolModule::StringTool::GetLocalization;
  constexpr double kAccountPatience = 3;
  const auto* account = SDKModule::CloudSaveManager::Existing();
  // Any of these states sets the clock back to 0, so a refused login must last over 3 seconds
  // without a break before it is shown.
  if (!account || account->initSuccess || !account->TriedToLogged() || account->IsLoggedIn()) {
    refusedSince_ = 0;
  } else if (refusedSince_ == 0) {
    refusedSince_ = Clock::RealTime();
  } else if (Clock::RealTime() - refusedSince_ > kAccountPatience) {
    return loadingPanel_->ShowWait(GetLocalization("LoginFailed_RestartGame"), "Restart");
  }
  // What has failed holds up everything else.
  auto shown = std::find_if(waits_.begin(), waits_.end(), [](const Wait& wait) { return wait.failed; });
  // Without a failure only the front wait is timed; a later one gets its turn when those before it
  // are gone.
  if (shown == waits_.end() && !waits_.empty() && Clock::RealTime() - waits_.front().since > kPatience) {
    shown = waits_.begin();
  }
  if (shown == waits_.end()) {
    loadingPanel_->HideWait();
  } else {
    loadingPanel_->ShowWait(
        GetLocalization(shown->failed ? "Loading_Failed" : "Loading_StillWaiting", GetLocalization(shown->key)));
  }
}

}  // namespace LoadingModule
