// Records between memory, this device and the game server.
#include <sys/resource.h>

#include <csignal>
#include <cstdlib>
#include <fstream>
#include <random>
#include <thread>

#include "engine/base/Packing.h"
#include "engine/platform/ChildProcess.h"
#include "game/backend/api/AccountMessages.h"
#include "game/backend/api/StorageMessages.h"
#include "tests/game/backend/Backend.h"

namespace backendtest {

// Follows the player's records through the three places that hold them: the object in use, a copy
// in the device's folder and a copy on the game server. A typical test changes a record, calls
// Save and then chooses how far the change gets before the game ends, by SavePendingData or by
// Settle. After that it removes, garbles or outdates one copy, starts again and looks at which
// values the game comes up with. Other tests join two accounts, or kill a second process in the
// middle of its saving.
RECORD_TABLES(PlayerCoreData, PlayerRankData);

namespace {

TEST_F(Backend, WhatWasSavedIsThereAfterARestartAndOnAnotherDevice) {
  Start();
  EXPECT_EQ(Core()->gold, 100);
  EXPECT_EQ(configurator_->loads, 1);
  Core()->gold = 250;
  Core()->music = false;
  Core()->gameTime = 5000;
  Save(*Core());
  // There is no Settle between this and the next start, so the 250 expected there has to come from
  // the copy on this device.
  manager_->SavePendingData();

  // Killed before anything could reach the server.
  UseDevice("a");
  Start();
  EXPECT_EQ(Core()->gold, 250);
  Settle();

  // Nothing of this device is left but the account's identity.
  manager_->LogOut();
  // LogOut takes the manager itself away, which is why the reload is counted at the configurator
  // and manager_ is not used again.
  EXPECT_EQ(NakamaManager::Instance(), nullptr);
  EXPECT_EQ(configurator_->reloads, 1);
}

TEST_F(Backend, ARestartNeedsNoNewSignIn) {
  Start();
  const std::string user = manager_->UserId();
  Stop();
  // The objects are put together by hand because the check must come straight after StartServer.
  // No step runs in between, so the session can only be one that was kept on the device.
  engine::SceneObject::Create("TrustedTime")->Add<Zandor::Utils::TrustedTime>(BackendHosts::Shared().serverTime);
  manager_ = engine::SceneObject::Create("NakamaManager")->Add<NakamaManager>();
  manager_->StartServer(std::make_shared<Configurator>(), [] {});
  EXPECT_TRUE(NakamaManager::NakamaServer().IsInitFinished());
  EXPECT_EQ(manager_->UserId(), user);
}

TEST_F(Backend, TheServersCopyReplacesADamagedOneInTheSameObject) {
  Start();
  Core()->gold = 700;
  Core()->music = false;
  Core()->gameTime = 5000;
  Save(*Core());
  Settle();
  const std::filesystem::path copy =
      folder_ / "a" / ("NakamaLocal_" + NakamaManager::NakamaServer().DeviceId()) / "PlayerCoreData.data";
  Stop();
  // Written after Stop, so that the running game cannot replace the damage with a good copy.
  std::ofstream(copy) << "garbled";

  // First without the server: defaults, which must not win later although they are younger.
  const auto log = engine::Log::SetHandler([](auto...) {});
  engine::Desktop::Shared().reachability = [] { return engine::Reachability::None; };
  Start();
  // This pointer is held through everything that follows. The server's values have to appear in
  // this very object, because other code may hold it too.
  const auto held = Core();
  EXPECT_EQ(held->gold, 100);
  // This save is the later one, yet 700 has to win below. The server's copy has 5000 of game time,
  // this one 60.
  held->gameTime = 60;
  Save(*held);
  Settle();
  EXPECT_EQ(held->gold, 100);
  const int inits = held->inits;
  // Nothing is saved or asked for here. Being reachable again has to be enough to fetch the
  // server's copy.
  engine::Desktop::Shared().reachability = [] { return engine::Reachability::Local; };
  Settle();
  engine::Log::SetHandler(log);
  EXPECT_EQ(held->gold, 700);
  EXPECT_FALSE(held->music);
  EXPECT_EQ(held->inits, inits + 1) << "what is derived is built anew";
  EXPECT_TRUE(std::filesystem::exists(copy.string() + ".damaged"));
  held->gold = 701;
  Save(*held);
  Settle();
  Stop();
  Start();
  EXPECT_EQ(Core()->gold, 701) << "the object in use is still the one that is saved";
}

TEST_F(Backend, OfTwoDevicesTheLaterSaveWinsAndNothingStopsTheQueue) {
  engine::SignInProvider::Offer("Google", std::make_shared<Account>("profile"));
  Start();
  Core()->gameTime = 5000;
  Save(*Core());
  Settle();
  // This ties the identity "profile" to the account of device a, which the second device then runs
  // into.
  EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Google)));
  EXPECT_TRUE(manager_->IsLoggedIn());

  // The second device takes the account over and plays on.
  UseDevice("b");
  Start();
  // The choice has to be set before LogIn, because the configurator is asked while that call runs.
  configurator_->choice = AccountMergeOption::KeepOther;
  EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Google)));
  EXPECT_EQ(configurator_->otherRecords, 2);
  EXPECT_EQ(configurator_->reloads, 1);
  Stop();
  Start();
  EXPECT_TRUE(configurator_->reloading);
  // Only device a ever saved 5000, so the restart has loaded the other account's record.
  EXPECT_EQ(Core()->gameTime, 5000);
  Core()->gold = 900;
  Save(*Core());
  Settle();

  // The first device still knows an older version.
  UseDevice("a");
  Start();
  // The copy on device a still has the gold of its first save, so 900 can only have come from the
  // server.
  EXPECT_EQ(Core()->gold, 900);
  // Providers are offered to the whole process, not to one fixture, so the offer is taken back for
  // the tests that follow.
  engine::SignInProvider::Offer("Google", nullptr);
}

TEST_F(Backend, LostSettingsLoseNoProgress) {
  Start();
  Settle();
  // The server's clock does not decide when a copy may go there.
  Zandor::Utils::TrustedTime::DEBUG_addHours(-10);
  Core()->gold = 700;
  Save(*Core());
  Settle();
  const std::string device = NakamaManager::NakamaServer().DeviceId();
  // The first pass loses only the settings and may use the copies on the device. The second loses
  // those too, so gold has to come from the server. In both the device id must be found again, or
  // the player would begin as somebody new.
  for (const bool copiesToo : {false, true}) {
    Stop();
    // Has to come before the removal, since a write still under way could bring the file back.
    engine::Files::Finish();
    std::filesystem::remove(folder_ / "a" / "settings.json");
    if (copiesToo) ASSERT_TRUE(engine::Files::DeleteTree("NakamaLocal_" + device));
    UseDevice("a");
    Start();
    EXPECT_EQ(Core()->gold, 700);
    EXPECT_EQ(NakamaManager::NakamaServer().DeviceId(), device);
  }

  // No file is removed by hand this time. Clearing the tokens is enough for the next start to take
  // another device id.
  NakamaManager::NakamaServer().DEBUG_ClearUserTokens();
  Stop();
  Start();
  EXPECT_NE(NakamaManager::NakamaServer().DeviceId(), device) << "forgotten on purpose";
}

TEST_F(Backend, WhatAFullDiskRefusedIsWrittenOnceThereIsRoom) {
  Start();
  Settle();
  const auto log = engine::Log::SetHandler([](auto...) {});
  // Files that may not grow stand for a full disk, here and at the server.
  std::signal(SIGXFSZ, SIG_IGN);
  rlimit before{};
  getrlimit(RLIMIT_FSIZE, &before);
  // Only the soft limit goes down, to 20 bytes. The hard limit stays, because a process without
  // privileges could not raise it again afterwards. With the signal ignored, a write beyond the
  // limit fails with an error instead of ending the process.
  const rlimit small{20, before.rlim_max};
  setrlimit(RLIMIT_FSIZE, &small);
  Core()->gold = 6;
  Core()->gameTime = 5000;
  Save(*Core());
  Settle();
  setrlimit(RLIMIT_FSIZE, &before);
  // There is no new Save here: the refused writes have to be tried again by themselves.
  Settle();
  engine::Log::SetHandler(log);
  const std::string copies = "NakamaLocal_" + NakamaManager::NakamaServer().DeviceId();
  // Read while the game still runs, so that a write made by Stop cannot hide a missing retry. The
  // copy is JSON in Base64, so it is decoded before it is searched.
  EXPECT_THAT(*engine::FromBase64(*engine::Files::Read(copies + "/PlayerCoreData.data")),
              testing::HasSubstr("\"gold\":6"));
  Stop();
  // With the copies gone, 6 has to come from the server, which shows that its refused write was
  // made good as well.
  ASSERT_TRUE(engine::Files::DeleteTree(copies));
  Start();
  EXPECT_EQ(Core()->gold, 6);
}

TEST_F(Backend, ARefusedMergeLeavesBothAccountsAsTheyWere) {
  engine::SignInProvider::Offer("Google", std::make_shared<Account>("profile"));
  Start();
  Core()->gameTime = 50'000;
  Core()->gold = 900;
  Save(*Core());
  Settle();
  EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Google)));

  UseDevice("b");
  Start();
  Core()->gameTime = 5'000;
  Core()->gold = 10;
  Save(*Core());
  Settle();
  const std::string user = manager_->UserId();
  configurator_->choice = AccountMergeOption::KeepOther;
  // Runs after the records of both accounts have been compared and before the merge is sent. The
  // changed token makes the server refuse exactly that step. The session is shared and const, so a
  // changed copy takes its place.
  configurator_->whileChoosing = [] {
    const auto client = NakamaManager::NakamaServer().Client();
    auto broken = *client->Session();
    broken.AuthToken += "x";
    client->AssignSession(std::make_shared<const NakamaHttp::NakamaSession>(broken));
  };
  const auto log = engine::Log::SetHandler([](auto...) {});
  EXPECT_FALSE(Finish(manager_->LogIn(ELoginType::Google)));
  EXPECT_EQ(configurator_->reloads, 0);
  EXPECT_FALSE(manager_->IsLoggedIn());
  // The account of device b has to go on working after the refusal. This save must reach the
  // server, because the copies on the device are deleted below.
  Save(*Core());
  Settle();
  engine::Log::SetHandler(log);
  // The copies of each device are deleted before its start, so both values come from the server:
  // 10 for b and 900 for a.
  for (const auto& [device, gold] : {std::pair("b", 10), std::pair("a", 900)}) {
    UseDevice(device);
    ASSERT_TRUE(engine::Files::DeleteTree("NakamaLocal_" + Zandor::Nakama::Storage::NakamaStorage::FindDevice()));
    Start();
    EXPECT_EQ(Core()->gold, gold);
    // The id noted above belongs to b. For b both sides are true, for a both are false, so the
    // accounts are still two.
    EXPECT_EQ(manager_->UserId() == user, gold == 10);
  }
  engine::SignInProvider::Offer("Google", nullptr);
}

// The server joins two accounts, but this device never hears of it.
TEST_F(Backend, AMergeWhoseAnswerWasLostLeavesOneAccountWhole) {
  engine::SignInProvider::Offer("Google", std::make_shared<Account>("profile"));
  for (const bool restarts : {false, true}) {
    for (const bool otherWins : {false, true}) {
      // Each of the four cases gets a world of its own, named by two digits: "01" has no restart
      // and lets the other account win.
      OpenWorld(home_ / (std::to_string(restarts) + std::to_string(otherWins)));
      Start();
      Core()->gameTime = 50'000;
      Core()->gold = 900;
      Save(*Core());
      Save(*manager_->GetData<PlayerRankData>());
      Settle();
      EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Google)));

      UseDevice("b");
      Start();
      // The longer game time wins. The first device has 50'000, so 5'000 here leaves its gold of
      // 900, while 90'000 makes the 10 of this device stay.
      Core()->gameTime = otherWins ? 5'000 : 90'000;
      Core()->gold = 10;
      manager_->GetData<PlayerRankData>()->rank = 3;
      Save(*Core());
      Save(*manager_->GetData<PlayerRankData>());
      Settle();
      const auto& session = NakamaManager::NakamaServer().Client()->Session();
      // The merge goes through a second client, so the server joins the accounts while the game's
      // own client is told nothing.
      const auto other = NakamaManager::NakamaServer().NewClient();
      Finish(other->AuthenticateGoogleWithCodeAsync({"profile", false}));
      Finish(other->MergeAccountAsync({session->AuthToken}));
      if (restarts) {
        Stop();
        // A day later.
        engine::Settings::Shared().Delete("nakama.token");
        // Without the kept token this start has to sign in again, instead of going on with the old
        // session.
        Start();
      }
      // The others follow by themselves.
      Save(*Core());
      const auto log = engine::Log::SetHandler([](auto...) {});
      Settle();
      engine::Log::SetHandler(log);
      EXPECT_EQ(Core()->gold, otherWins ? 900 : 10);
      // Both records must come from the same side. Rank 3 was set on device b only, so it goes
      // with gold 10, and 0 goes with 900.
      EXPECT_EQ(manager_->GetData<PlayerRankData>()->rank, otherWins ? 0 : 3);
      // The account that received the merge remains, whichever side's records won.
      EXPECT_EQ(manager_->UserId(), other->Session()->UserId);

      // The server has the same.
      const std::string copies = "NakamaLocal_" + NakamaManager::NakamaServer().DeviceId();
      Stop();
      ASSERT_TRUE(engine::Files::DeleteTree(copies));
      Start();
      EXPECT_EQ(Core()->gold, otherWins ? 900 : 10);
      EXPECT_EQ(manager_->GetData<PlayerRankData>()->rank, otherWins ? 0 : 3);
    }
  }
  engine::SignInProvider::Offer("Google", nullptr);
}

TEST_F(Backend, ASaveDuringItsOwnWriteReachesTheServerToo) {
  Start();
  Settle();
  const auto core = Core();
  core->gameTime = 5000;
  core->gold = 1;
  Save(*core);
  manager_->SavePendingData();
  // Up to the frame in which the write begins; its answer is held back by not waiting for calls.
  while (engine::Clock::Frame() % 120 != 119) Step();
  // The loop stops at a frame such as 119, so this step enters frame 120, in which the write
  // begins. The false keeps it from waiting for the answer, so the write of gold 1 is still open
  // when 2 is saved.
  engine::MainLoop::SteppedFrame(0.01, false);
  core->gold = 2;
  Save(*core);
  manager_->SavePendingData();
  Settle();
  // Asked for before Stop, while the server object still knows it, since the folder to remove is
  // named after it.
  const std::string device = NakamaManager::NakamaServer().DeviceId();
  Stop();
  std::filesystem::remove_all(folder_ / "a" / ("NakamaLocal_" + device));
  Start();
  EXPECT_EQ(Core()->gold, 2);
}

// Runs as a program of its own until it is killed, and says what is safe.
TEST_F(Backend, DISABLED_PlaysUntilKilled) {
  OpenWorld(std::getenv("BF_WORLD"));
  Start();
  const auto rank = manager_->GetData<PlayerRankData>();
  for (;;) {
    // What is taken from one record is added to another.
    rank->rank = -++Core()->gold;
    // After each pass gold and rank add up to zero. Both are saved without a step in between, so a
    // kill must never leave one of them without the other.
    Save(*Core());
    Save(*rank);
    // Only every seventh value is called safe, and only after SavePendingData has returned. The
    // values between may or may not survive, which lets the kill fall into writes of either kind.
    if (Core()->gold % 7 == 0) {
      manager_->SavePendingData();
      std::printf("safe %d\n", Core()->gold);
      // Output to a pipe is buffered, and a killed process would take the line with it.
      std::fflush(stdout);
    }
    Step(0.2);
  }
}

// BF_KILLS sets how often it is tried.
TEST_F(Backend, KillsLoseNothingThatWasSaved) {
  const std::string world = home_ / "world";
  setenv("BF_WORLD", world.c_str(), 1);
  const char* asked = std::getenv("BF_KILLS");
  for (int kills = asked ? std::atoi(asked) : 20; kills > 0; --kills) {
    // The child is this same test program, told to run the one test above. The extra flag is
    // needed because its name begins with DISABLED_.
    auto game = engine::ChildProcess::Start(
        "/proc/self/exe", {"--gtest_also_run_disabled_tests", "--gtest_filter=Backend.DISABLED_PlaysUntilKilled"});
    ASSERT_TRUE(game);
    int safe = 0;
    const auto read = [&](double patience) {
      const auto line = (*game)->ReadLine(patience);
      // Lines of the test framework do not match the pattern and leave safe as it was.
      if (line) std::sscanf(line->c_str(), "safe %d", &safe);
      return static_cast<bool>(line);
    };
    while (safe == 0) ASSERT_TRUE(read(20));
    // Moves the kill to another moment each time: 20 kills left give 140 % 30 = 20 ms, 19 give 133
    // % 30 = 13 ms.
    std::this_thread::sleep_for(std::chrono::milliseconds(kills * 7 % 30));
    (*game)->Kill();
    (*game)->Wait();
    // The child may have printed more before it died. Reading to the end makes safe the last value
    // it promised.
    while (read(1)) {
    }
    OpenWorld(world);
    Start();
    // More than promised is fine, less is not: after "safe 105" a gold of 108 passes and 104
    // fails.
    EXPECT_GE(Core()->gold, safe);
    EXPECT_EQ(manager_->GetData<PlayerRankData>()->rank, -Core()->gold);
    // A copy that cannot be read is set aside under a name with "damaged", so such a file would
    // show that a kill had left half a record. The world is kept from one kill to the next, so
    // each child starts from what the last one left.
    for (const auto& entry : std::filesystem::recursive_directory_iterator(world)) {
      EXPECT_EQ(entry.path().string().find("damaged"), std::string::npos) << entry.path();
    }
    OpenWorld(home_);
  }
  unsetenv("BF_WORLD");
}

// Copies that were cut or garbled anywhere, on this device and on the server, are read or replaced.
TEST_F(Backend, GarbledCopiesAreSurvived) {
  const auto log = engine::Log::SetHandler([](auto...) {});
  // The fixed seed gives the same random numbers in each run, so a failure can be repeated.
  std::minstd_rand random(3);
  Start();
  for (int i = 0; i < 60; ++i) {
    std::string json = engine::WriteJson(*Core());
    // One to four changes are made, each either overwriting one byte or cutting out one to nine.
    for (unsigned n = 1 + random() % 4; n-- > 0;) {
      const std::size_t at = random() % json.size();
      if (random() % 2) {
        json[at] = static_cast<char>(random());
      } else {
        json.erase(at, 1 + random() % 9);
      }
      // The text must not become empty, as the next change takes random() % json.size(), a
      // division by zero.
      if (json.empty()) json = "{";
    }
    NakamaHttp::WriteStorageObject object{"PlayerData", "PlayerCoreData", json, std::nullopt};
    Finish(NakamaManager::NakamaServer().Client()->WriteStorageObjectsAsync({{object}}));
    const std::string copy = "NakamaLocal_" + NakamaManager::NakamaServer().DeviceId() + "/PlayerCoreData.data";
    Stop();
    // In Base64 the damage lies within the JSON and shows only after decoding. Without it the copy
    // already fails to be what the reader expects.
    if (random() % 2) json = engine::Base64(json);
    ASSERT_TRUE(engine::Files::Write(copy, json));
    Start();
    // Which values win is left open here. There only has to be a record after each start.
    EXPECT_TRUE(Core());
  }
  engine::Log::SetHandler(log);
}

}  // namespace
}  // namespace backendtest
