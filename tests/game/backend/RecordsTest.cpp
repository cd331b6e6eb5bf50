// Records between memory, this device and the game server.
#include <fstream>

#include "tests/game/backend/Backend.h"

namespace backendtest {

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
  manager_->SavePendingData();

  // Killed before anything could reach the server.
  UseDevice("a");
  Start();
  EXPECT_EQ(Core()->gold, 250);
  Settle();

  // Nothing of this device is left but the account's identity.
  manager_->LogOut();
  EXPECT_EQ(NakamaManager::Instance(), nullptr);
  EXPECT_EQ(configurator_->reloads, 1);
}

TEST_F(Backend, ARestartNeedsNoNewSignIn) {
  Start();
  const std::string user = manager_->UserId();
  Stop();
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
  std::ofstream(copy) << "garbled";

  // First without the server: defaults, which must not win later although they are younger.
  const auto log = engine::Log::SetHandler([](auto...) {});
  engine::Desktop::Shared().reachability = [] { return engine::Reachability::None; };
  Start();
  const auto held = Core();
  EXPECT_EQ(held->gold, 100);
  held->gameTime = 60;
  Save(*held);
  Settle();
  EXPECT_EQ(held->gold, 100);
  const int inits = held->inits;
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
  EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Google)));
  EXPECT_TRUE(manager_->IsLoggedIn());

  // The second device takes the account over and plays on.
  UseDevice("b");
  Start();
  configurator_->choice = AccountMergeOption::KeepOther;
  EXPECT_TRUE(Finish(manager_->LogIn(ELoginType::Google)));
  EXPECT_EQ(configurator_->otherRecords, 2);
  EXPECT_EQ(configurator_->reloads, 1);
  Stop();
  Start();
  EXPECT_TRUE(configurator_->reloading);
  EXPECT_EQ(Core()->gameTime, 5000);
  Core()->gold = 900;
  Save(*Core());
  Settle();

  // The first device still knows an older version.
  UseDevice("a");
  Start();
  EXPECT_EQ(Core()->gold, 900);
  engine::SignInProvider::Offer("Google", nullptr);
}

TEST_F(Backend, ASaveDuringItsOwnWriteReachesTheServerToo) {
  Start();
  Settle();
  const auto core = Core();
  core->gameTime = 5000;
  core->gold = 1;
  Save(*core);
  // Up to the frame in which the write begins; its answer is held back by not waiting for calls.
  while (engine::Clock::Frame() % 120 != 119) Step();
  engine::MainLoop::SteppedFrame(0.01, false);
  core->gold = 2;
  Save(*core);
  manager_->SavePendingData();
  Settle();
  const std::string device = NakamaManager::NakamaServer().DeviceId();
  Stop();
  std::filesystem::remove_all(folder_ / "a" / ("NakamaLocal_" + device));
  Start();
  EXPECT_EQ(Core()->gold, 2);
}

}  // namespace
}  // namespace backendtest
