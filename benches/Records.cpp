// What the player's records cost a frame, and a start.
#include <BuildPaths.h>

#include <chrono>
#include <filesystem>
#include <thread>

#include "benches/Bench.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "game/backend/services/data/IDataConfigurator.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/backend/services/time/TrustedTime.h"
#include "game/data/records/BFServerBaseData.h"

namespace recordsbench {

using Zandor::Nakama::Managers::NakamaManager;

struct Card {
  RECORD(Card);
  STORED(id, std::string) = "1003";
  STORED(level, int) = 12;
  STORED(pieces, int) = 340;
  STORED(talents, std::vector<std::string>) = {"10031", "10032", "10035"};
  STORED(gained, engine::DateTime) = engine::DateTime(2026, 5, 6, 7, 8, 9, engine::DateTime::Kind::Utc);
};
// As large as the largest of a player who has everything.
struct Collection : DataModule::BFServerBaseData {
  RECORD(Collection, BFServerBaseData);
  STORED(cards, std::vector<Card>) = std::vector<Card>(100);
};
#define EACH_RECORD(DO) DO(1) DO(2) DO(3) DO(4) DO(5) DO(6) DO(7) DO(8) DO(9) DO(10) DO(11) DO(12) DO(13)
#define DECLARE(n)                 \
  struct Record##n : Collection {  \
    RECORD(Record##n, Collection); \
  };
EACH_RECORD(DECLARE)
#define TABLE(n) RECORD_TABLES(Record##n);
RECORD_TABLES(Card, Collection);
EACH_RECORD(TABLE)

struct Configurator : Zandor::Nakama::Data::IDataConfigurator {
  void InstallData(NakamaManager& manager) override {
#define INSTALL(n) manager.CreateData<Record##n>();
    EACH_RECORD(INSTALL)
  }
  void OpenCloudSaveSelectAccountPopUp(const Records&,
                                       std::function<void(Zandor::Nakama::Account::AccountMergeOption)>) override {}
  void ReloadGame() override {}
  void OnDataLoaded(bool) override {}
};

using Now = std::chrono::steady_clock;

double Seconds(Now::time_point since) {
  return std::chrono::duration<double>(Now::now() - since).count();
}

// From nothing to records in use, with frames as they come.
double Start() {
  const auto begin = Now::now();
  engine::SceneObject::Create("TrustedTime")
      ->Add<Zandor::Utils::TrustedTime>(Zandor::Nakama::Server::BackendHosts::Shared().serverTime);
  auto* manager = engine::SceneObject::Create("NakamaManager")->Add<NakamaManager>();
  bool done = false;
  manager->StartServer(std::make_shared<Configurator>(), [&] { done = true; });
  while (!done && Seconds(begin) < 10) {
    engine::MainLoop::Frame(0.001);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return Seconds(begin);
}

void Stop() {
  NakamaManager::NakamaServer().Dispose();
  engine::Scene::Clear();
  engine::Files::Finish();
}

BENCH(Records) {
  const std::filesystem::path folder = std::filesystem::path(BF_BUILD_DIR) / "bench-records";
  std::filesystem::remove_all(folder);
  const auto log = engine::Log::SetHandler([](auto...) {});
  engine::Settings::Shared().Open(folder / "settings.json");
  (void)engine::Files::SetFolder(folder);
  (void)Zandor::Nakama::Server::BackendHosts::Start(BF_BUILD_DIR "/brackenfall-server");
  Start();
  for (int i = 0; i < 200; ++i) engine::MainLoop::Frame(0.1);
  Stop();
  const double start = Start();

  NakamaManager* manager = NakamaManager::Instance();
  const auto record = manager->GetData<Record7>();
  const double plain = bench::MedianMicros([&] { bench::Keep(engine::WriteJson(*record).size()); });
  const double save = bench::MedianMicros([&] {
    record->cards[0].level++;
    record->Save();
    // Saves are taken in every 120th frame.
    do {
      engine::Clock::Advance(0);
    } while (engine::Clock::Frame() % 120 != 0);
    manager->OnTick();
  });
  Stop();
  engine::Log::SetHandler(log);
  std::filesystem::remove_all(folder);
  return {{"Start with thirteen records", start * 1000, "ms", 200},
          {"Save of a large record", save / 1000, "ms", 0.3, plain / 1000}};
}

}  // namespace recordsbench
