/*
 * Measures what saving and loading a player's records costs the game, with the game server running
 * inside this process. Start brings up the session and the saves by stepping the main loop, and
 * End takes them down again; every Start is paired with an End. Records first times frames after
 * saves of an enlarged city, then five fresh starts against the same server database. Files and
 * settings live in a temporary folder that bears the process id.
 */
#include <unistd.h>

#include <chrono>
#include <ctime>
#include <filesystem>

#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/backend/services/time/TrustedTime.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/meta/loop/GameManager.h"
#include "server/GameServer.h"

namespace {

using DataModule::DataManager;
using Zandor::Nakama::Managers::NakamaManager;
using Zandor::Nakama::Server::BackendHosts;

// Processor time of the calling thread alone. The server shares this process, so a clock for the
// whole process would count work on its threads as well.
double ThreadMicros() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) * 1e6 + static_cast<double>(time.tv_nsec) / 1e3;
}

// What the start scene does, tables apart. Returns the seconds from the first request until the records are in use.
double Start() {
  engine::SceneObject::Create("TrustedTime")->Add<Zandor::Utils::TrustedTime>(BackendHosts::Shared().serverTime);
  engine::SceneObject::Create("NakamaManager")->Add<NakamaManager>();
  DataManager::Instance().LoadConfig().Forget();
  // The clock starts after the table loading has been set off. It stops once LoadData has
  // returned, whose task is not awaited.
  const auto began = std::chrono::steady_clock::now();
  auto& saves = SDKModule::CloudSaveManager::Instance();
  saves.Init().Forget();
  while (!saves.initSuccess) engine::MainLoop::SteppedFrame(1.0 / 60);
  DataManager::Instance().LoadData().Forget();
  return std::chrono::duration<double>(std::chrono::steady_clock::now() - began).count();
}

// Must run before the next Start, which creates the same scene objects again.
void End() {
  NakamaManager::NakamaServer().Dispose();
  engine::Scene::Clear();
  engine::Files::Finish();
}

// A city as large as it gets: 300 tiles, a third of them with an opponent.
void FillCity() {
  // Writes into the loaded user data, so it can run only after Start.
  auto& city = *DataManager::newUserData->playerMainCityData;
  for (int i = 0; i < 300; ++i) {
    const auto tile = std::make_shared<DataModule::UserTileData>();
    // Tile 5 gets the key "5_0_10".
    tile->tileKey = std::to_string(i) + "_0_" + std::to_string(i * 2);
    tile->tileTypeID = "20001";
    tile->enemyType = "Undead";
    tile->enemyNumber = "12";
    tile->buildModelId = "1021";
    city.tileDatas.push_back(tile);
    // Tiles 0, 3, 6 and so on get an opponent: 100 of the 300, with eight cards each, 1001 to
    // 1008. The tile is already in the list, but the list shares it, so what is added here still
    // counts.
    if (i % 3 != 0) continue;
    tile->enemyConfig = std::make_shared<DataModule::EnemyBattleDataCofig>();
    for (int card = 1001; card < 1009; ++card) {
      const std::string id = std::to_string(card);
      tile->enemyConfig->battleCardIDList.push_back(id);
      tile->enemyConfig->cardLevelDic[id] = 7;
      tile->enemyConfig->cardTalentProfileV3[id] = {id, {"V3_1001_1", "V3_1001_2"}, {"10011", "10012"}, 3};
    }
  }
}

}  // namespace

BENCH(Records) {
  // Drops log messages, so that writing them is not part of the times.
  engine::Log::SetHandler([](engine::LogLevel, std::string_view, std::string_view) {});
  const std::filesystem::path folder =
      std::filesystem::temp_directory_path() / ("records-bench-" + std::to_string(getpid()));
  std::filesystem::create_directories(folder);
  if (!engine::Files::SetFolder(folder)) return {};
  engine::Settings::Shared().Open("settings.json");
  // Both are lowered by std::min, so they begin far above what a run can take.
  double longest = 1e9, start = 1e9;
  {
    // The block ends the server's life before the folder with its database is removed.
    server::GameServer server(folder / "server.db", server::Settings{40, [] { return std::time(nullptr); }});
    BackendHosts::Use(server.SocketFile(), server.ServerKey());
    Start();
    auto& saves = SDKModule::CloudSaveManager::Instance();
    GameModule::GameManager::Instance().Init().Forget();
    saves.GameStarted();
    FillCity();

    // Twenty seconds hold the flush, the copy on this device and the batch to the server.
    const auto longestFrame = [] {
      double micros = 0;
      for (int frame = 0; frame < 20 * 60; ++frame) {
        const double start = ThreadMicros();
        engine::MainLoop::SteppedFrame(1.0 / 60, false);
        // Keeps the worst of 1200 frames, because a player notices the one long frame and not the
        // mean.
        micros = std::max(micros, ThreadMicros() - start);
      }
      return micros;
    };
    // The quietest round counts: other programs run on this machine too.
    longestFrame();
    // The call before this loop throws its result away, so that work left over from starting and
    // filling the city is done outside the counted rounds. If three rounds had worst frames of
    // 280, 250 and 400, the result would be 250.
    for (int round = 0; round < 15; ++round) {
      saves.SaveData<DataModule::PlayerMainCityData>();
      longest = std::min(longest, longestFrame());
    }
    End();
    for (int round = 0; round < 5; ++round) {
      start = std::min(start, Start());
      End();
    }
  }
  std::filesystem::remove_all(folder);
  engine::Log::SetHandler({});
  return {{"longest frame of a save of the largest record", longest, "µs", 300},
          {"start of a player with thirteen records", start * 1e3, "ms", 200}};
}
