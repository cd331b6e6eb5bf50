// From a request to save to the next start, with the real backend layer and a game server in this process.
#include <unistd.h>

#include <ctime>
#include <filesystem>
#include <fstream>

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Packing.h"
#include "engine/platform/Desktop.h"
#include "engine/platform/SignInProvider.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/backend/services/time/TrustedTime.h"
#include "game/core/constants/ConfigIds.h"
#include "game/data/BFDataConfigurator.h"
#include "game/data/CloudSaveManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/SaveManager.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "server/GameServer.h"

namespace {

using DataModule::DataManager;
using DataModule::PlayerCoreData;
using engine::SceneObject;
using SDKModule::CloudSaveManager;
using SDKModule::SaveManager;
using Zandor::Nakama::Managers::NakamaManager;
using Zandor::Nakama::Server::BackendHosts;

// Each test gets a folder of its own that holds both the device's files and the server's database.
// End followed by Start therefore plays a restart of the same device against the same server, and
// whatever a test finds afterwards has come through a file or through that server.
class Saving : public testing::Test {
 protected:
  // The order counts: the folder has to exist before it is handed to Files, and the hosts must
  // name this server before Start, which takes the server's time from them. The log handler that
  // was set before is kept so the destructor can put it back.
  Saving() {
    std::filesystem::create_directories(folder);
    EXPECT_TRUE(engine::Files::SetFolder(folder));
    engine::Settings::Shared().Open("settings.json");
    log = engine::Log::SetHandler([](auto...) {});
    server = std::make_unique<server::GameServer>(folder + "/server.db",
                                                  server::Settings{40, [] { return std::time(nullptr); }});
    BackendHosts::Use(server->SocketFile(), server->ServerKey());
  }
  // End goes first, so that the scene is cleared and the files are written out before the folder
  // disappears. The sign-in provider and the log handler are shared by the whole process, so they
  // are put back for the tests that follow.
  ~Saving() override {
    End();
    engine::SignInProvider::Offer("Google", nullptr);
    engine::Log::SetHandler(log);
    std::filesystem::remove_all(folder);
  }

  // What the start scene does, up to the game's managers.
  void Start() {
    engine::Clock::Reset();
    SceneObject::Create("TrustedTime")->Add<Zandor::Utils::TrustedTime>(BackendHosts::Shared().serverTime);
    SceneObject::Create("NakamaManager")->Add<NakamaManager>();
    SaveManager::Instance().Init().Forget();
    Saves().Init().Forget();
    // Either flag ends the wait. That lets Start go on without a server too, as the tests that
    // reset it beforehand need.
    RunUntil([&] { return Saves().initSuccess || Saves().reInit; });
    DataManager::Instance().LoadConfig().Forget();
    DataManager::Instance().LoadData().Forget();
    // No frame runs between the two loads and this line, so loading has to complete within the
    // calls themselves.
    EXPECT_TRUE(DataManager::LoadDataCompleted);
  }
  // As when the program ends: nothing more is run, and the disk gets what it was given.
  void End() {
    // Files::Finish comes last, so that whatever was handed over for writing up to then is on the
    // disk when End returns.
    NakamaManager::NakamaServer().Dispose();
    engine::Scene::Clear();
    engine::Files::Finish();
  }
  // From here on the game saves what is asked for.
  static void Play() {
    // Tests that look only at what was loaded leave this call out; without it a request to save
    // has no effect yet.
    GameModule::GameManager::Instance().InitComplete = true;
    Saves().GameStarted();
  }

  static CloudSaveManager& Saves() { return CloudSaveManager::Instance(); }
  static PlayerCoreData& Core() { return *DataManager::newUserData->playerCoreData; }
  // Reads the game's own copy in SaveInfo, not the record in memory. -1 stands for no readable
  // record and can't be mistaken for a new player's value, which is 20.
  static int Saved() {
    const auto record = DataManager::GetDataForceLocal<PlayerCoreData>();
    return record ? record->moraleNum : -1;
  }
  static void Step(double seconds = 1.0 / 60) { engine::MainLoop::SteppedFrame(seconds); }
  // Counts by the game's clock in steps of a sixtieth of a second, so it may overshoot by up to
  // one frame. Limits in the tests need that much room.
  static void Pass(double seconds) {
    for (const double end = engine::Clock::GameTime() + seconds; engine::Clock::GameTime() < end;) Step();
  }
  template <class Condition>
  static void RunUntil(Condition condition) {
    // At most 2000 frames, some 33 seconds of game time, so a condition that stays false fails the
    // test instead of hanging it. The ASSERT leaves just this helper; the calling test goes on.
    for (int frame = 0; frame < 2000 && !condition(); ++frame) Step();
    ASSERT_TRUE(condition());
  }

  // The process id keeps test processes that run at the same time out of each other's files.
  const std::string folder = testing::TempDir() + "/saving" + std::to_string(getpid());
  std::unique_ptr<server::GameServer> server;
  engine::Log::Handler log;
};

TEST_F(Saving, WaitsForAQuietSecondButNoLongerThanThree) {
  Start();
  Pass(2);
  EXPECT_EQ(Saved(), -1) << "before the game runs nothing is saved";
  Play();
  Pass(1.1);
  EXPECT_EQ(Saved(), 20) << "the version stamp of the start";

  Core().moraleNum = 1;
  Saves().SaveData<PlayerCoreData>();
  // 0.95 seconds after the request nothing may be written, 1.05 seconds after it the value must be
  // there: the quiet second ends between the two.
  Pass(0.95);
  EXPECT_EQ(Saved(), 20);
  Pass(0.1);
  EXPECT_EQ(Saved(), 1);

  const double began = engine::Clock::GameTime();
  // A new request every 30 frames, or half a second, means the quiet second never comes, so just
  // the limit of three seconds can end the loop. 300 frames are five seconds, enough to show a
  // limit that fails.
  for (int frame = 0; frame < 300 && Saved() == 1; ++frame) {
    if (frame % 30 == 0) {
      ++Core().moraleNum;
      Saves().SaveData<PlayerCoreData>();
    }
    Step();
  }
  // Accepts 3.00 to 3.04 seconds: the limit itself and up to two frames of rounding.
  EXPECT_NEAR(engine::Clock::GameTime() - began, 3.02, 0.02);
}

TEST_F(Saving, WhatWasSpentIsSpentAfterAQuitAtOnce) {
  Start();
  Play();
  Core().moraleNum = 7;
  Saves().SaveData<PlayerCoreData>();
  // No frame runs between the request and End, so the quiet second can't pass. The forced save has
  // to do the writing by itself.
  Saves().ForceSaveAllPendingData();
  End();
  const std::string copies = folder + "/NakamaLocal_" + NakamaManager::NakamaServer().DeviceId();
  // Both folders must hold 13 files, although the test itself asked for one record. A default-made
  // directory iterator marks the end, so the distance is the number of entries.
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(copies), {}), 13);
  EXPECT_EQ(std::distance(std::filesystem::directory_iterator(folder + "/SaveInfo"), {}), 13);
  Start();
  EXPECT_EQ(Core().moraleNum, 7);
}

TEST_F(Saving, WhatWasWonOutlivesAKill) {
  Start();
  Play();
  // Lets the first save go through, so that the copy exists before it is read and dereferenced
  // below.
  Pass(5);
  const std::string copy = "NakamaLocal_" + NakamaManager::NakamaServer().DeviceId() + "/PlayerCoreData.data";
  const auto saved = [&] {
    // The copy is JSON in Base64. The comma in the pattern belongs to the check: without it 770
    // would pass for 77 as well.
    return engine::FromBase64(*engine::Files::Read(copy))->find("\"mn\":77,") != std::string::npos;
  };
  Core().moraleNum = 77;
  Saves().SaveData<PlayerCoreData>();
  Step();
  EXPECT_FALSE(saved());
  // An ordinary request is still waiting after one frame. After SaveAtOnce the next frame has to
  // write it, and End isn't called, since a killed program wouldn't get that far either.
  Saves().SaveAtOnce();
  Step();
  EXPECT_TRUE(saved());
}

// A chest is one thing in four records: itself, its timer, the cards and the coins.
TEST_F(Saving, AKillLeavesAllOfAChestOrNothing) {
  Start();
  Play();
  auto& boxes = GameModule::BoxManager::Instance();
  auto& slots = DataManager::newUserData->playerChestData->userBoxData;
  slots[0] = boxes.GetOneBoxDataByArenaId("1003", 2);
  boxes.StartOpenBox(slots[0]);
  // The chest and its running timer must be on the disk before it is opened, otherwise the early
  // state would have no chest to come back to.
  Saves().ForceSaveAllPendingData();
  Pass(1);
  const auto coins = [] { return GameModule::UserResourcesManager::Instance().OutSideCoin(); };
  const engine::BigInt before = coins();
  // Keeps what a kill at this moment would leave, by copying every regular file in the folder, the
  // server's database included. Finish first writes out what has already been handed over. The
  // copy lies beside the folder, as in saving123early, so the walk through the folder doesn't run
  // into it.
  const auto killed = [&](const std::string& name) {
    engine::Files::Finish();
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
      if (!entry.is_regular_file()) continue;
      const std::string copy = folder + name + entry.path().string().substr(folder.size());
      std::filesystem::create_directories(std::filesystem::path(copy).parent_path());
      std::filesystem::copy_file(entry.path(), copy);
    }
  };
  boxes.OpenBoxComplete(slots[0]);
  // Taken before the frame that follows the opening, while the copy named late is taken after it.
  // Between them lies the one step in which the four records have to reach the disk together.
  killed("early");
  Step();
  killed("late");
  const engine::BigInt after = coins();
  EXPECT_GT(after, before);
  const auto startFrom = [&](const std::string& name) {
    End();
    // The server goes before its database file is removed, and no new one is started, so the state
    // found must come from the files on the device.
    server.reset();
    std::filesystem::remove_all(folder);
    std::filesystem::rename(folder + name, folder);
    Start();
    // Coins and chest are looked at as a pair: the old sum with the chest still there, or the new
    // sum without it. Any other mix would be half a chest.
    return std::pair(coins(), !!DataManager::newUserData->playerChestData->userBoxData[0]);
  };
  EXPECT_EQ(startFrom("early"), std::pair(before, true));
  const auto& chest = *DataManager::newUserData->playerChestData->userBoxData[0];
  const auto timer = DataManager::newUserData->playerTimeData->timeInfoDic.Get(chest.UnlockKey);
  // The timer has to come back with its full span, here 20 minutes more than the unLockTime in the
  // table.
  EXPECT_EQ((timer.TargetEndTime - timer.StartTime).TotalMinutes(), chest.GetInfo()->unLockTime + 20);
  EXPECT_EQ(startFrom("late"), std::pair(after, false));
}

// One record can't be written, all others can: what is bought then, or taken from a chest, is saved as a whole later.
TEST_F(Saving, WhatOneRecordRefusesIsNotSavedInPart) {
  Start();
  Play();
  // The frame after each reward gives the game its chance to save at once, so a save in parts
  // would show up in the files.
  const auto give = [](const char* reward) {
    GameModule::RewardManager::Instance().RewardUser(
        {reward, GameModule::CurrencyTransactionSceneType::daily_offer_shop});
    Step();
  };
  const auto state = [] {
    const auto& records = *DataManager::newUserData;
    return std::tuple(GameModule::UserResourcesManager::Instance().OutSideCoin(),
                      records.playerCardData->userHeroCardDataDic.Find("1004")->get()->Count(),
                      !!records.playerChestData->userBoxData[0]);
  };
  give("20005:1000");
  auto& boxes = GameModule::BoxManager::Instance();
  DataManager::newUserData->playerChestData->userBoxData[0] = boxes.GetOneBoxDataByArenaId("1003", 2);
  boxes.StartOpenBox(DataManager::newUserData->playerChestData->userBoxData[0]);
  Saves().SaveAllData();
  Pass(20);
  const auto before = state();
  const std::string copies = folder + "/NakamaLocal_" + NakamaManager::NakamaServer().DeviceId();
  for (const char* refused : {"PlayerCardData", "PlayerChestData"}) {
    // A directory that bears the name of the record's new file makes writing that file fail, while
    // the other records can still be written.
    const std::string obstacle = copies + "/" + refused + ".data.new";
    std::filesystem::create_directory(obstacle);
    // Compares the text; two plain char pointers would be compared by address.
    if (refused == std::string_view("PlayerCardData")) {
      // One purchase in two records: 300 coins go and seven cards come. With the card record
      // refused, the lower sum of coins mustn't be saved alone.
      GameModule::UserResourcesManager::Instance().Pay(StrConstants::ResourcesId::OutSideCoin, 300,
                                                       GameModule::CurrencyTransactionSceneType::daily_offer_shop);
      give("1004:7");
    } else {
      GameModule::BoxManager::Instance().OpenBoxComplete(DataManager::newUserData->playerChestData->userBoxData[0]);
      Step();
    }
    give("20005:5");
    Pass(20);
    // In memory the change did happen. Without this check, the equality after the restart could
    // hold simply because nothing had changed.
    EXPECT_NE(state(), before);
    // Neither this device has a part of it, nor the server.
    for (const bool serverOnly : {false, true}) {
      End();
      ASSERT_TRUE(engine::Files::SetFolder(folder));
      std::filesystem::remove(obstacle);
      // The second round takes both copies away from the device, so the same state has to come
      // from the server.
      if (serverOnly) std::filesystem::remove_all(copies), std::filesystem::remove_all(folder + "/SaveInfo");
      Start();
      EXPECT_EQ(state(), before) << refused << serverOnly;
    }
    // The last round removed the folder of copies, and the next obstacle can be made only where
    // that folder exists again. So the game runs and saves for a while first.
    Play();
    Pass(5);
  }
}

// The game's own copy holds as much as the one of the backend layer.
TEST_F(Saving, ADamagedOrMissingRecordIsReadFromTheOtherCopy) {
  Start();
  Play();
  Core().moraleNum = 7;
  Saves().SaveAllData();
  Saves().ForceSaveAllPendingData();
  End();
  // With the server gone, the 7 can come from no place but the game's own copy in SaveInfo.
  server.reset();
  const std::string copies = folder + "/NakamaLocal_" + NakamaManager::NakamaServer().DeviceId();
  const std::string copy = copies + "/PlayerCoreData.data";
  // A whole and readable record, but of another type. It must not be taken for PlayerCoreData
  // merely because it can be read.
  const std::string another = *engine::Files::Read(copies + "/PlayerCardData.data");
  for (const std::string_view damaged :
       {std::string_view("half a fi"), std::string_view("e30=") /* {} */,
        std::string_view("eyJtbiI6M30=") /* {"mn":3} */, std::string_view(another), std::string_view()}) {
    // The empty text stands for a missing file. The others are half a file, an empty object, an
    // object with a single field and the other record; a 3 in the check below would mean that the
    // single field had been believed.
    damaged.empty() ? (void)std::filesystem::remove(copy) : void(std::ofstream(copy) << damaged);
    Start();
    EXPECT_EQ(Core().moraleNum, 7) << damaged;
    End();
  }
  // Nobody gets the records of a player who has gone.
  Start();
  NakamaManager::Instance()->LogOut();
  End();
  Start();
  EXPECT_EQ(Core().moraleNum, 20) << "as of a new player";
}

TEST_F(Saving, SurvivesDamagedFilesAndARecordThatCannotBeRepaired) {
  Start();
  Play();
  Core().moraleNum = 7;
  Core().WonGameCount = 9;
  Core().PlayerGameCount = 7;
  DataManager::newUserData->playerArenaData->DanNum = 4;
  Saves().SaveAllData();
  // Gives the records time to reach the server, the last place that has them once both copies on
  // the device are damaged.
  Pass(20);
  End();
  const std::string copies = folder + "/NakamaLocal_" + NakamaManager::NakamaServer().DeviceId();
  std::ofstream(copies + "/PlayerCoreData.data") << "half a fi";
  std::ofstream(folder + "/SaveInfo/DataModule.PlayerCoreData.txt") << "{\"mn\":";
  EXPECT_EQ(Saved(), -1);
  Start();
  EXPECT_EQ(Core().moraleNum, 7) << "from the server";
  // 9 games won were saved with 7 played. Loading must lower the number to 5 and keep the rest of
  // the record.
  EXPECT_EQ(Core().WonGameCount, 5) << "no more than a player can have won";
  EXPECT_EQ(DataManager::newUserData->playerArenaData->DanNum, 4);
}

// A platform account that never asks.
struct Account : engine::SignInProvider {
  bool SignedIn() const override { return true; }
  engine::Task<Credential> CredentialState(std::string) override { co_return Credential::Authorised; }
  engine::Task<engine::SignInResult> SignIn(bool) override {
    // Read when the sign-in is asked for, so a test can change its mind while the game already
    // holds this provider.
    if (refuses) co_return engine::SignInResult{engine::SignInResult::Outcome::Error};
    co_return engine::SignInResult{engine::SignInResult::Outcome::Success, "id", "name", "profile", ""};
  }
  engine::Task<bool> ReportScore(std::int64_t) override { co_return true; }
  bool refuses = false;
};

TEST_F(Saving, APlayerWithAnAccountWaitsForIt) {
  const auto account = std::make_shared<Account>();
  engine::SignInProvider::Offer("Google", account);
  Start();
  Play();
  std::vector<bool> heard;
  Saves().OnLoginStatusChanged.Add([&](bool in) { heard.push_back(in); });
  EXPECT_EQ(Saves().GetUserId(), "");
  Saves().AutoLogIn().Forget();
  RunUntil([&] { return !heard.empty(); });
  EXPECT_TRUE(heard[0]);
  EXPECT_TRUE(Core().LoginSuccessfully);
  EXPECT_NE(Saves().GetUserId(), "");
  // Puts the successful login on the disk, because the starts below depend on the record saying
  // so.
  Saves().ForceSaveAllPendingData();
  End();

  account->refuses = true;
  // These steps stand in for Start, which would fail here: it waits for success or reInit and then
  // loads the records, whereas this start is meant to stay waiting.
  engine::Clock::Reset();
  SceneObject::Create("TrustedTime")->Add<Zandor::Utils::TrustedTime>(BackendHosts::Shared().serverTime);
  SceneObject::Create("NakamaManager")->Add<NakamaManager>();
  Saves().Init().Forget();
  Pass(10);
  EXPECT_FALSE(Saves().initSuccess);
  account->refuses = false;
  // Init isn't called again. The game must ask the account anew by itself and get through within
  // four seconds.
  Pass(4);
  EXPECT_TRUE(Saves().initSuccess);
  End();

  // The record has come to a computer on which nobody can sign in.
  engine::SignInProvider::Offer("Google", nullptr);
  Start();
  EXPECT_TRUE(Core().LoginSuccessfully);
}

TEST_F(Saving, AnAccountWithADamagedRecordStillGoesOn) {
  using Zandor::Nakama::Account::AccountMergeOption;
  Start();
  Core().gameTime = 50;
  const auto core = std::make_shared<PlayerCoreData>();
  const auto time = std::make_shared<DataModule::PlayerTimeData>();
  // The current player has 50. An account with 9000 is preferred, while one with an equal 50
  // loses, so a tie keeps the current player. Just two of the account's records are given, and the
  // choice has to work with these.
  for (const auto& [played, expected] :
       {std::pair(9000, AccountMergeOption::KeepOther), std::pair(50, AccountMergeOption::KeepCurrent)}) {
    time->gameTime = played;
    DataModule::BFDataConfigurator().OpenCloudSaveSelectAccountPopUp(
        {core, time}, [&](AccountMergeOption choice) { EXPECT_EQ(choice, expected); });
  }
}

TEST_F(Saving, FilesGoOnlyWhenTheServerHasDeletedTheAccount) {
  Start();
  Play();
  Saves().SaveAllData();
  Pass(4);
  std::string error;
  bool deleted = false;
  const auto ask = [&] {
    Saves().DeleteAccount([&] { deleted = true; }, [&](const std::string& text) { error = text; });
    RunUntil([&] { return deleted || !error.empty(); });
  };
  // Without a server the deletion must report an error, and the files on the device must stay.
  server.reset();
  ask();
  EXPECT_FALSE(deleted);
  EXPECT_EQ(Saved(), 20) << error;

  // The wait in ask ends on any text in error, so the old one would end the second attempt before
  // it began.
  error.clear();
  // The new server opens the same database and so still knows the account. The hosts have to be
  // told again, since socket and key now come from another object.
  server = std::make_unique<server::GameServer>(folder + "/server.db",
                                                server::Settings{40, [] { return std::time(nullptr); }});
  BackendHosts::Use(server->SocketFile(), server->ServerKey());
  End();
  Start();
  Play();
  ask();
  EXPECT_TRUE(deleted) << error;
  EXPECT_EQ(Saved(), -1);
  // A save asked for after the deletion mustn't bring the file back.
  Core().moraleNum = 99;
  Saves().SaveData<PlayerCoreData>();
  Saves().ForceSaveAllPendingData();
  EXPECT_EQ(Saved(), -1) << "the account is gone, and so is its place to save";
  End();
  Start();
  EXPECT_EQ(Core().moraleNum, 20);
}

TEST_F(Saving, NoRecordReachesTheServerAfterItsAccount) {
  Start();
  Play();
  Saves().SaveAllData();
  static int onTheirWay;
  // The counter is static so that the handler needs no capture, and so it keeps its value when the
  // test is repeated in one process.
  onTheirWay = 0;
  engine::Log::SetHandler([](engine::LogLevel, std::string_view text, std::string_view) {
    // One up for each write that sets out and one down for each that has arrived, so the sum is
    // the number still under way.
    onTheirWay += text.find("Writing to Cloud: ") != text.npos;
    onTheirWay -= text.find("Saved to Cloud: ") != text.npos;
  });
  // Frames that don't wait for the server.
  const auto runUntil = [](const auto& condition) {
    for (int frame = 0; frame < 20000 && !condition(); ++frame) {
      engine::MainLoop::SteppedFrame(1.0 / 60, false);
      usleep(100);
    }
    ASSERT_TRUE(condition());
  };
  // The deletion has to be asked for while a write is under way, otherwise the test would show
  // nothing.
  runUntil([] { return onTheirWay > 0; });
  int late = -1;
  // Takes the count at the moment the deletion is reported. Zero means that the writes which had
  // set out were finished by then; -1 means there was no report yet.
  Saves().DeleteAccount([&] { late = onTheirWay; }, {});
  runUntil([&] { return late >= 0; });
  EXPECT_EQ(late, 0);
}

}  // namespace
