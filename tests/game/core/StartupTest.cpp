/*
 * Runs the start scene from loading to the closed loading panel against a game server inside this
 * process. The constructor prepares folder, settings, language, server and log handler; Begin()
 * loads the scene and listens for three loading events; RunUntil() steps frames until a condition
 * holds. The tests judge the course of a start by the events in heard and the log texts in lines.
 * Much of this state is shared by the process, so the destructor has to undo it, and in order.
 */
#include <unistd.h>

#include <ctime>
#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Program.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Button.h"
#include "engine/ui/Image.h"
#include "engine/ui/Label.h"
#include "engine/ui/UiSources.h"
#include "game/backend/services/game/HttpServerManager.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/GZipTool.h"
#include "game/core/tools/StartupLanguageHelper.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/config/GameConfigManager.h"
#include "game/data/records/PlayerCoreData.h"
#include "game/data/time/TimeManager.h"
#include "game/startup/StartScene.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/lobby/LoadingManager.h"
#include "server/GameServer.h"

namespace {

using engine::Scene;
using engine::SceneObject;
using StrConstants::Events;
using Zandor::Nakama::Server::BackendHosts;

// The start scene against a game server in this process.
class Startup : public testing::Test {
 protected:
  Startup() {
    std::filesystem::create_directories(folder);
    EXPECT_TRUE(engine::Files::SetFolder(folder));
    engine::Settings::Shared().Open("settings.json");
    EXPECT_TRUE(engine::UiSources::Open(engine::Program::ShippedFolder()));
    LocalizationModule::StartupLanguageHelper::EnsureStartupLanguage();
    engine::Clock::Reset();
    // The server takes its time from the real clock, which does not advance with the stepped
    // frames.
    server = std::make_unique<server::GameServer>(folder + "/server.db",
                                                  server::Settings{40, [] { return std::time(nullptr); }});
    BackendHosts::Use(server->SocketFile(), server->ServerKey());
    // Copies the text, since the view is valid only during the call, and keeps the handler that
    // was in place before. The new one holds this, so it must be taken out before the vectors are
    // destroyed.
    before = engine::Log::SetHandler([this](engine::LogLevel level, std::string_view text, std::string_view) {
      lines.emplace_back(text);
      if (level >= engine::LogLevel::Error) errors.emplace_back(text);
    });
    Scene::SetBuilder(CoreModule::BuildStartScene);
  }
  ~Startup() override {
    // The connection goes first, while the server still exists: server is a member and is
    // destroyed after this body.
    Zandor::Nakama::Managers::NakamaManager::NakamaServer().Dispose();
    Scene::Clear();
    Scene::SetBuilder({});
    engine::Log::SetHandler(before);
    engine::Files::Finish();
    std::filesystem::remove_all(folder);
  }

  void Begin() {
    Scene::Load();
    // The scene gets a frame before anything listens, so that Instance() gives the EventManager
    // belonging to it.
    Step();
    for (const auto& name : {Events::OnLoadingCompleted, Events::LoadEnd, Events::CloseLoadPanel}) {
      EventModule::EventManager::Instance().StartListening(name, [this, name] { heard.push_back(name); });
    }
  }
  void Step() { engine::MainLoop::SteppedFrame(1.0 / 60); }
  // Steps up to 2000 frames, about 33 seconds of stepped time. The condition is evaluated once
  // more after the loop, so it must bear repeated calls.
  template <class Condition>
  bool RunUntil(Condition condition, int frames = 2000) {
    for (int i = 0; i < frames && !condition(); ++i) Step();
    return condition();
  }
  // Looks at the last event only, so heard must be emptied before a second start in the same test.
  bool Closed() const { return !heard.empty() && heard.back() == Events::CloseLoadPanel; }
  // Gives the position of the first log text that begins with the given one, or -1 when there is
  // none.
  int Place(std::string_view text) const {
    for (std::size_t i = 0; i < lines.size(); ++i) {
      if (lines[i].starts_with(text)) return static_cast<int>(i);
    }
    return -1;
  }

  const std::string folder = testing::TempDir() + "/startup" + std::to_string(getpid());
  std::unique_ptr<server::GameServer> server;
  engine::Log::Handler before;
  std::vector<std::string> lines, errors, heard;
};

TEST_F(Startup, GoesThroughAllStepsInOrder) {
  const std::clock_t began = std::clock();
  Begin();
  float last = 0;
  float stage = 0;
  ASSERT_TRUE(RunUntil([&] {
    // The bar is looked up anew in each frame because the panel does not exist throughout. The
    // fill may not go back, and stage keeps the last value seen before the first event, expected
    // to be 0.7.
    if (SceneObject* bar = Scene::Find("LoadingPanel/ProgressBack/ProgressImg")) {
      const float fill = bar->Get<engine::Image>()->Fill();
      EXPECT_GE(fill, last);
      last = fill;
      if (heard.empty()) stage = fill;
    }
    return Closed();
  })) << testing::PrintToString(lines);
  // std::clock() counts processor time, so time spent asleep is not in this figure.
  RecordProperty("milliseconds", static_cast<int>((std::clock() - began) * 1000 / CLOCKS_PER_SEC));
  EXPECT_FLOAT_EQ(stage, 0.7f);
  EXPECT_THAT(heard, testing::ElementsAre("OnLoadingCompleted", "LoadEnd", "CloseLoadPanel"));
  EXPECT_FALSE(Scene::Find("LoadingPanel"));
  for (const char* first : {"EventManager", "AssetsManager", "LoadingManager"}) {
    EXPECT_TRUE(Scene::Find("GameLauncher/" + std::string(first))) << first;
  }
  EXPECT_THAT(errors, testing::IsEmpty());

  // Beginnings of log texts in the order they must first appear. They are matched character by
  // character, including the space inside one of them.
  const char* order[] = {"服务器管理器初始化完成_",
                         "事件管理器初始化完成_",
                         "资源加载管理器初始化完成_",
                         "游戏配置管理器初始化完成_",
                         "load面板开始_",
                         "保存数据管理器初始化完成_",
                         "云存档管理器初始化完成_",
                         "AB测试初始化完成",
                         "AB管理器初始化完成_",
                         "KMM  InitManager ",
                         "CustomBundlesManager管理器初始化完成_",
                         "SDK管理器初始化完成_",
                         "数据管理器初始化完成_",
                         "全局数据Info初始化完成_",
                         "UI管理器初始化完 成_",
                         "游戏数据初始化完成_",
                         "用户资源管理器初始化完成_",
                         "相机管理器初始化完成_",
                         "时间管理器初始化完成_",
                         "实例化断网面板完成_",
                         "需要等待的必要相关管理器初始化完成",
                         "音效管理器初始化完成_",
                         "AdButtonManager初始化完成_",
                         "引导数据加载完成_",
                         "开始初始化游戏各种功能的管理器_",
                         "游戏各种功能的管理器加载完成_",
                         "最后走一下进度条_"};
  int place = -1;
  for (const char* line : order) {
    EXPECT_GT(Place(line), place) << line;
    // A missing text gives -1. It fails its own check, and the next one is then compared with -1,
    // so one gap does not fail all the rest.
    place = Place(line);
  }
  const auto& core = *DataModule::DataManager::newUserData->playerCoreData;
  EXPECT_FALSE(core.firstEnterGameTime.IsMin());
}

TEST_F(Startup, LeavesAPanelForALostConnection) {
  Begin();
  ASSERT_TRUE(RunUntil([&] { return Closed(); }));
  GameModule::CoreGameManager::Gaming = false;
  auto& panels = UIFramework::UIManager::Instance();
  const auto& path = StrConstants::PanelPaths::NoInternetPanel;
  // The start itself must have made the panel, as nothing in this test does.
  ASSERT_TRUE(panels.IsHavePanel(path));
  panels.ShowPanel(path).Forget();
  const SceneObject* text = panels.FindRectTrans("NoInternetPanel/TxtNoInternet");
  ASSERT_TRUE(text);
  // At 60 frames a second the text is still hidden after 50 frames, about 0.83 seconds, and
  // visible after 70, about 1.17.
  for (int i = 0; i < 50; ++i) Step();
  EXPECT_FALSE(text->ActiveInTree());
  for (int i = 0; i < 20; ++i) Step();
  EXPECT_TRUE(text->ActiveInTree());
}

TEST_F(Startup, ProgressIsThereAtTheNextStart) {
  Begin();
  ASSERT_TRUE(RunUntil([&] { return Closed(); }));
  auto& core = *DataModule::DataManager::newUserData->playerCoreData;
  // That start had a wrong date.
  const auto first = std::exchange(core.firstEnterGameTime, core.firstEnterGameTime.AddDays(400));
  SDKModule::CloudSaveManager::Instance().SaveData<DataModule::PlayerCoreData>();
  TimeModule::TimeManager::Instance().CreateTimer("Chest", engine::TimeSpan::Hours(3), true);
  // Has to come before the connection is disposed of, or pending records might not reach the
  // server.
  SDKModule::CloudSaveManager::Instance().ForceSaveAllPendingData();
  Zandor::Nakama::Managers::NakamaManager::NakamaServer().Dispose();
  // Without this Closed() would be true at once because of the first start.
  heard.clear();
  // Also for a player in no test at all.
  SDKModule::ABTestManager::UseFile(engine::Program::ShippedFolder() + "/flags/first.json");
  Begin();
  ASSERT_TRUE(RunUntil([&] { return Closed(); }));
  // Resets the static choice for later tests. The manager still answers from first.json here, as
  // the shipped flags would turn ArtVisualV1 on.
  SDKModule::ABTestManager::UseFile({});
  EXPECT_FALSE(SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest());
  const auto later = DataModule::DataManager::newUserData->playerCoreData->firstEnterGameTime - first;
  // The second start must have replaced the wrong date: left as it was, the difference would be
  // 576000 minutes.
  EXPECT_LT(std::abs(later.TotalMinutes()), 10);
  EXPECT_TRUE(TimeModule::TimeManager::Instance().GetTimer("Chest"));
}

TEST_F(Startup, ALongWaitSaysSoAndOffersToStartAgain) {
  const std::vector<std::string> hosts = BackendHosts::Shared().timeHosts;
  Begin();
  // Nothing is expected to answer there, so the start stays at the question of the time until the
  // waiting text appears.
  TimeModule::TimeManager::SetTimeHosts({"http://127.0.0.1:1"});
  ASSERT_TRUE(RunUntil([] {
    SceneObject* wait = Scene::Find("LoadingPanel/Wait");
    return wait && wait->ActiveSelf();
  }));
  EXPECT_EQ(Scene::Find("LoadingPanel/Wait/WaitText")->Get<engine::Label>()->GetText(),
            "Still busy: asking what time it is");
  // The scene is built anew, with the right hosts.
  Scene::Find("LoadingPanel/Wait/AgainBtn")->Get<engine::Button>()->OnClick()();
  Step();
  Step();
  // The rebuilt scene has its own EventManager, so listening starts again. One entry is enough for
  // Closed().
  EventModule::EventManager::Instance().StartListening(Events::CloseLoadPanel, [this] { heard = {"CloseLoadPanel"}; });
  EXPECT_TRUE(RunUntil([&] { return Closed(); }));
}

TEST_F(Startup, TestersSendTheirProgressFirst) {
  Begin();
  const auto* config = GameConfigModule::GameConfigManager::GameGlobalConfig();
  ASSERT_TRUE(config);
  // The switch is set in the loaded configuration, after Begin() has made it available and before
  // loading reaches the upload.
  const_cast<GameConfigModule::GameGlobalConfig*>(config)->OpenUploadDataLogic = true;
  const auto box = [](const std::string& path) { return Scene::Find("LoadingPanel/UploadDataBg" + path); };
  // The label is used without a null check from the first evaluation on, so it must exist right
  // after Begin(), shown or not.
  ASSERT_TRUE(RunUntil([&] {
    return box("/TxtUpLoadDataState/TxtUpLoadDataStateDes")->Get<engine::Label>()->GetText() == "Upload completed.";
  }));
  EXPECT_TRUE(box("")->ActiveSelf());
  std::string kept;
  SDKModule::HttpServerManager::Instance().Get("SaveUserCoreAssetDataKey",
                                               [&](const auto& reply) { kept = reply.data.json; });
  // The reply comes while frames are stepped, so this waits until kept is filled.
  ASSERT_TRUE(RunUntil([&] { return !kept.empty(); }));
  const std::string records = ToolModule::GZipTool::DecompressFromBase64(kept);
  std::size_t separators = 0;
  // Counts rows of 21 equals signs, moving past each match so that overlapping ones are not
  // counted.
  for (std::size_t at = 0; (at = records.find(std::string(21, '='), at)) != std::string::npos; at += 21) ++separators;
  EXPECT_EQ(separators, 12u) << records;
  // No loading event has come yet: the start waits for the button clicked next.
  EXPECT_THAT(heard, testing::IsEmpty());
  box("/BtnUploadTestStartGame")->Get<engine::Button>()->OnClick()();
  EXPECT_TRUE(RunUntil([&] { return Closed(); }));
}

TEST_F(Startup, AFailureIsToldOnTheScreen) {
  const std::string shipped = engine::Program::ShippedFolder();
  // The constructor has already opened the UI sources from the right folder, so the loading panel
  // can still show the failure.
  engine::Program::SetShippedFolder("/nowhere");
  Begin();
  Step();
  // Put back before the assertions, because a failed ASSERT_TRUE leaves the test at once and the
  // setting outlives it.
  engine::Program::SetShippedFolder(shipped);
  SceneObject* wait = Scene::Find("LoadingPanel/Wait");
  ASSERT_TRUE(wait && wait->ActiveSelf());
  EXPECT_EQ(wait->Find("WaitText")->Get<engine::Label>()->GetText(), "This went wrong: opening the game's files");
  EXPECT_FALSE(errors.empty());
}

}  // namespace
