#include <ctime>
#include <filesystem>

#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "engine/platform/Program.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "engine/ui/Layouts.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/startup/StartScene.h"
#include "server/GameServer.h"

BENCH(Start) {
  const std::string folder = std::filesystem::temp_directory_path() / "brackenfall-start-bench";
  std::filesystem::remove_all(folder);
  std::filesystem::create_directories(folder);
  const auto before = engine::Log::SetHandler([](auto...) {});
  double seconds = 0;
  if (engine::Files::SetFolder(folder)) {
    engine::Settings::Shared().Open("settings.json");
    engine::Layouts::SetFolder(engine::Program::ShippedFolder() + "/ui");
    const server::GameServer server(folder + "/server.db", server::Settings{40, [] { return std::time(nullptr); }});
    Zandor::Nakama::Server::BackendHosts::Use(server.SocketFile(), server.ServerKey());
    engine::Scene::SetBuilder(CoreModule::BuildStartScene);

    const std::clock_t began = std::clock();
    engine::Scene::Load();
    engine::MainLoop::SteppedFrame(0.016);
    bool ready = false;
    EventModule::EventManager::Instance().StartListening(StrConstants::Events::CloseLoadPanel, [&] { ready = true; });
    for (int i = 0; i < 10000 && !ready; ++i) engine::MainLoop::SteppedFrame(0.016);
    seconds = static_cast<double>(std::clock() - began) / CLOCKS_PER_SEC;

    Zandor::Nakama::Managers::NakamaManager::NakamaServer().Dispose();
    engine::Scene::Clear();
    engine::Scene::SetBuilder({});
    engine::Files::Finish();
  }
  std::filesystem::remove_all(folder);
  engine::Log::SetHandler(before);
  return {{"processor time from the start to the lobby, headless", seconds, "s", 1}};
}
