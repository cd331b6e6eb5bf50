// The backend layer of one device against a real game server, both in this process.
#pragma once

#include <unistd.h>

#include <atomic>
#include <filesystem>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/SignInProvider.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "game/backend/services/data/IDataConfigurator.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/backend/services/time/TrustedTime.h"
#include "game/data/records/BFServerBaseData.h"
#include "server/GameServer.h"

namespace backendtest {

using Zandor::Nakama::Account::AccountMergeOption;
using Zandor::Nakama::Managers::ELoginType;
using Zandor::Nakama::Managers::NakamaManager;
using Zandor::Nakama::Server::BackendHosts;

// A record with two stored fields and their defaults. `inits` is an ordinary member that counts
// the calls of Init, so a test can see how often a record was set up.
struct PlayerCoreData : DataModule::BFServerBaseData {
  RECORD(PlayerCoreData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerCoreData";
  STORED(gold, int) = 100;
  STORED(music, bool) = true;
  int inits = 0;
  void Init() override { ++inits; }
};
struct PlayerRankData : DataModule::BFServerBaseData {
  RECORD(PlayerRankData, BFServerBaseData);
  static constexpr std::string_view kSavedAs = "PlayerRankData";
  STORED(rank, int) = 0;
};

// What the game answers and was told.
struct Configurator : Zandor::Nakama::Data::IDataConfigurator {
  // Registers both record types with the manager; Core() later fetches the first of them by its
  // type.
  void InstallData(NakamaManager& manager) override {
    manager.CreateData<PlayerCoreData>();
    manager.CreateData<PlayerRankData>();
  }
  // Answers at once with `choice`. The number of records is noted first, and `whileChoosing` runs
  // before the answer, so a test can change something while the decision is still open.
  void OpenCloudSaveSelectAccountPopUp(const Records& other,
                                       std::function<void(AccountMergeOption)> callback) override {
    otherRecords = static_cast<int>(other.size());
    if (whileChoosing) whileChoosing();
    callback(choice);
  }
  void ReloadGame() override { ++reloads; }
  void OnDataLoaded(bool isReloading) override { ++loads, reloading = isReloading; }

  AccountMergeOption choice = AccountMergeOption::KeepCurrent;
  std::function<void()> whileChoosing;
  // The -1 tells a question that was never asked from one about an empty set of records.
  int otherRecords = -1, reloads = 0, loads = 0;
  bool reloading = false;
};

// A platform account that never asks.
struct Account : engine::SignInProvider {
  explicit Account(std::string code) : code(std::move(code)) {}
  bool SignedIn() const override { return true; }
  engine::Task<Credential> CredentialState(std::string) override { co_return Credential::Authorised; }
  // Finishes without waiting. Id and name are the same for every account, so only the code tells
  // two accounts apart.
  engine::Task<engine::SignInResult> SignIn(bool) override {
    co_return engine::SignInResult{engine::SignInResult::Outcome::Success, "id", "name", code, ""};
  }
  engine::Task<bool> ReportScore(std::int64_t) override { co_return true; }
  std::string code;
};

// Fixture that runs client and server on a clock moved by hand. The constructor opens a world,
// Start brings up the client, and nothing on the main loop advances until Step, RunUntil, Settle
// or Finish is called.
class Backend : public testing::Test {
 protected:
  // What an earlier run left in the folder is removed and the clock is fixed before anything is
  // opened.
  Backend() : home_(Home()) {
    std::filesystem::remove_all(home_);
    engine::Clock::Reset();
    engine::Clock::FixUnixTime(1'800'000'000);
    OpenWorld(home_);
  }
  // The client goes before its server, and Files::Finish comes before the folder is deleted so
  // that no pending write is left to hit it.
  ~Backend() override {
    Stop();
    server_.reset();
    engine::Files::Finish();
    engine::Clock::ReleaseUnixTime();
    std::filesystem::remove_all(home_);
  }

  // A game server and the devices that know it, all in one folder.
  void OpenWorld(const std::filesystem::path& folder) {
    // Client and server of the previous world are closed before the folder changes.
    Stop();
    server_.reset();
    folder_ = folder;
    std::filesystem::create_directories(folder);
    UseDevice("a");
    // The server asks `now_` for the time, which Step sets, so both sides follow the same clock.
    server_ = std::make_unique<server::GameServer>(folder_ / "server.db",
                                                   server::Settings{40, [this] { return now_.load(); }});
    Connect(server_->SocketFile(), server_->ServerKey());
  }
  // Each device has a folder and settings of its own.
  void UseDevice(const std::string& name) {
    // The running client is stopped first, so that it can't write into the settings and files of
    // the next device.
    Stop();
    engine::Settings::Shared().Open(folder_ / name / "settings.json");
    ASSERT_TRUE(engine::Files::SetFolder(folder_ / name));
    ASSERT_TRUE(engine::Files::Claim());
  }
  void Connect(const std::string& socketFile, const std::string& key) { BackendHosts::Use(socketFile, key); }

  // What the start scene does; returns when the records are in use.
  void Start() {
    // The trusted time gets one frame of its own before the manager is created.
    engine::SceneObject::Create("TrustedTime")->Add<Zandor::Utils::TrustedTime>(BackendHosts::Shared().serverTime);
    Step();
    manager_ = engine::SceneObject::Create("NakamaManager")->Add<NakamaManager>();
    configurator_ = std::make_shared<Configurator>();
    bool done = false;
    manager_->StartServer(configurator_, [&] { done = true; });
    RunUntil([&] { return done; });
  }
  void Stop() {
    // The manager belongs to a scene object that Clear removes, so it is disposed first and the
    // plain pointer reset afterwards. Also called when nothing has been started.
    NakamaManager::NakamaServer().Dispose();
    engine::Scene::Clear();
    manager_ = nullptr;
  }

  void Step(double seconds = 1.0 / 60) {
    // Passes the device's time to the server in whole seconds, before the frame runs.
    now_ = static_cast<std::int64_t>(engine::Clock::UnixTime());
    engine::MainLoop::SteppedFrame(seconds);
  }
  template <class Condition>
  void RunUntil(Condition condition, double step = 1.0 / 60) {
    // Gives up after 5000 steps, about 83 simulated seconds at the default step, so a condition
    // that is never met fails the test and doesn't hang it.
    for (int i = 0; i < 5000 && !condition(); ++i) Step(step);
    ASSERT_TRUE(condition());
  }
  // Long enough for a tick, a batch to the server and its answers.
  void Settle() {
    // 400 steps of 0.1 make 40 simulated seconds; then the file writes are finished.
    for (int i = 0; i < 400; ++i) Step(0.1);
    engine::Files::Finish();
  }
  template <class T>
  T Finish(engine::Task<T> task) {
    for (int i = 0; i < 5000 && !task.Done() && !task.Failed(); ++i) Step();
    return task.Take();
  }
  std::shared_ptr<PlayerCoreData> Core() { return manager_->GetData<PlayerCoreData>(); }
  // As the save queue does it.
  void Save(DataModule::BFServerBaseData& record) {
    // Stamped before saving, so the saved record carries the new date.
    record.lastSaveDataDate = engine::DateTime::UtcNow();
    record.Save();
  }

  // A game that will be killed lives in the folder of its killer, who cleans up.
  static std::filesystem::path Home() {
    const char* world = std::getenv("BF_WORLD");
    if (world) return std::string(world) + "-home";
    // The process id keeps test processes that run side by side out of each other's folders.
    return std::filesystem::temp_directory_path() / ("backend-" + std::to_string(getpid()));
  }

  const std::filesystem::path home_;
  std::filesystem::path folder_;
  // Atomic because the server's callback may read it while Step writes. Declared before `server_`,
  // so it outlives the server that reads it.
  std::atomic<std::int64_t> now_ = 0;
  std::unique_ptr<server::GameServer> server_;
  NakamaManager* manager_ = nullptr;
  std::shared_ptr<Configurator> configurator_;
};

}  // namespace backendtest
