/*
 * Measures the processor time from loading the start scene until the lobby is reported open, and
 * then the share of a core that an idle lobby and an idle city take. The game runs headless in
 * stepped frames against a server made here, with its files in a temporary folder. The steps build
 * on each other: the city is entered from the running lobby, and the connection, scene and files
 * are closed before the folder goes.
 */
#include <cstdio>
#include <ctime>
#include <filesystem>

#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "engine/platform/Program.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/StagePainter.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiSources.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerGuideData.h"
#include "game/data/tables/GlobalTutorialInfo.h"
#include "game/meta/shop/PacksTipManager.h"
#include "game/startup/StartScene.h"
#include "server/GameServer.h"

constexpr double kFrame = 1.0 / 60;

// A new player is led into a battle instead of the lobby.
static void KnowTheGame() {
  DataModule::PlayerGuideData& guide = *DataModule::DataManager::newUserData->playerGuideData;
  // The exchange clears the flag and hands back its old value, so only the first call goes on. The
  // start loop calls this on every step once the data is there, and the tutorial list must not be
  // filled again each time.
  if (!std::exchange(guide.isFirstThroghGame, false)) return;
  guide.isTrainingComplete = true;
  for (const auto& step : DataModule::DataManager::GlobalInfo->globalTutorialInfos) {
    guide.UserTutorialDataList.emplace_back(step.id, true);
  }
}

static double Since(std::clock_t began) {
  return static_cast<double>(std::clock() - began) / CLOCKS_PER_SEC;
}

// Of one core, in percent: a minute in which nobody touches anything, without the time in which the driver draws.
static double IdleShare(const char* place) {
  constexpr int kSeconds = 60;
  const auto graphics = engine::Graphics::Offscreen(1080, 2220);
  // Without graphics the share counts as a whole core, far above the 1.5 that stands with the
  // figure.
  if (!graphics) return 100;
  engine::DrawList list, shown;
  int drawn = 0;
  std::clock_t began = std::clock();
  // 3600 steps of a sixtieth of a second make a minute of game time, however quickly they run.
  for (int frame = 0; frame < kSeconds * 60; ++frame) {
    engine::MainLoop::SteppedFrame(kFrame);
    engine::Panels::Layout();
    if (!engine::Panels::NeedsDrawing() && !engine::StagePainter::AnyHasChanged()) continue;
    list.Clear();
    list.SetTransform({});
    engine::StagePainter::PaintAll(list);
    engine::Panels::Draw(list);
    // Telling the picture has been paid for by now and stays in the share; only the drawing is
    // saved.
    if (list.ShowsTheSameAs(shown)) continue;
    const std::clock_t told = std::clock();
    (*graphics)->Begin({});
    (*graphics)->Draw(list);
    (*graphics)->End();
    // Moving the start forward takes the drawing out of the sum: a start at 2.0 s and 0.3 s of
    // drawing make it 2.3 s.
    began += std::clock() - told;
    // What was drawn last is kept in shown for the next comparison; the older list is cleared and
    // used again.
    std::swap(list, shown);
    ++drawn;
  }
  // Processor time of 0.6 s over the 60 s gives 1 percent.
  const double share = Since(began) / kSeconds * 100;
  if (bench::Asked()) std::printf("the idle %s is drawn %.1f times a second\n", place, drawn / double{kSeconds});
  return share;
}

// Open, with a few tiles and an enemy's camp in sight.
static void GoToTheCity() {
  using StrConstants::FeatureId;
  auto& feature = DataModule::DataManager::newUserData->playerGuideData->UserUnlockFeatureList[FeatureId::Fief];
  // The entry may still be null, and the flag below needs an object.
  if (!feature) feature = std::make_shared<DataModule::UserFeatureUnlockData>();
  feature->isUnlock = true;
  auto& events = EventModule::EventManager::Instance();
  events.TriggerEvent(FeatureId::Fief);
  events.TriggerEvent(StrConstants::Events::OnMetaSwitchBtnClick, std::string("10004"));
}

BENCH(Start) {
  const std::string folder = std::filesystem::temp_directory_path() / "brackenfall-start-bench";
  // A run that was broken off may have left its folder, and an old database would change the
  // start.
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  const auto before = engine::Log::SetHandler([](auto...) {});
  double seconds = 0, idle = 0, idleCity = 0;
  if (engine::Files::SetFolder(folder)) {
    engine::Settings::Shared().Open("settings.json");
    if (!engine::UiSources::Open(engine::Program::ShippedFolder())) return {};
    engine::Panels::SetScreen(1080, 2220);
    // Lives to the end of this block, so it is gone before the folder with its database is
    // removed.
    const server::GameServer server(folder + "/server.db", server::Settings{40, [] { return std::time(nullptr); }});
    Zandor::Nakama::Server::BackendHosts::Use(server.SocketFile(), server.ServerKey());
    engine::Scene::SetBuilder(CoreModule::BuildStartScene);

    // Their rays turn.
    GameModule::PacksTipManager::opensPacks = false;
    // Read after the server has been made, so that its making is not counted.
    const std::clock_t began = std::clock();
    engine::Scene::Load();
    engine::MainLoop::SteppedFrame(0.016);
    bool ready = false;
    EventModule::EventManager::Instance().StartListening(StrConstants::Events::CloseLoadPanel, [&] { ready = true; });
    // Gives up after 10000 steps, 160 s of game time, if the lobby never reports.
    for (int i = 0; i < 10000 && !ready; ++i) {
      engine::MainLoop::SteppedFrame(0.016);
      if (DataModule::DataManager::LoadDataCompleted) KnowTheGame();
    }
    seconds = Since(began);
    // Five seconds of game time for the lobby to come to rest before it counts as idle.
    for (int i = 0; i < 300; ++i) engine::MainLoop::SteppedFrame(kFrame);
    idle = IdleShare("lobby");
    GoToTheCity();
    for (int i = 0; i < 1000; ++i) engine::MainLoop::SteppedFrame(kFrame);
    idleCity = IdleShare("city");

    // Disposed of while the server still stands, as that goes only at the end of the block.
    Zandor::Nakama::Managers::NakamaManager::NakamaServer().Dispose();
    engine::Scene::Clear();
    engine::Scene::SetBuilder({});
    engine::Files::Finish();
  }
  std::filesystem::remove_all(folder);
  engine::Log::SetHandler(before);
  return {{"processor time from the start to the lobby, headless", seconds, "s", 1},
          {"an idle lobby, without drawing, of one core", idle, "%", 1.5},
          {"an idle city, without drawing, of one core", idleCity, "%", 1.5}};
}
