// Two accounts of one player that become one while the game runs.
#include "engine/json/Json.h"
#include "game/backend/api/AccountMessages.h"
#include "game/backend/api/StorageMessages.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "tests/kit/GameRun.h"

using DataModule::DataManager;
using Zandor::Nakama::Managers::NakamaManager;

TEST(AccountRun, TheLobbyTellsWhyItsBalancesChange) {
  GameRun run;
  run.Play();
  run.Seconds(20);
  auto& time = TimeModule::TimeManager::Instance();
  // Three hours are far more than this test lasts, so if the timer is missing at the end it did
  // not run out: the other account's records replaced it.
  time.CreateTimer("Own", engine::TimeSpan::Hours(3), true);

  // The other device has played longer, and has taken this account over.
  const auto other = NakamaManager::NakamaServer().NewClient();
  // Runs the game until the task ends either way. The result is false both for a task that failed
  // and for one that did not finish in time.
  const auto done = [&run](auto task) {
    return run.Until([&] { return task.Done() || task.Failed(); }) && !task.Failed();
  };
  ASSERT_TRUE(done(other->AuthenticateGoogleWithCodeAsync({"profile", true})));
  NakamaHttp::WriteStorageObjectsRequest records;
  for (const auto& part : DataManager::newUserData->allServerData) {
    // Writing a record and reading it into a new object gives a real copy. Changing the original
    // would alter the running game's own data, and the checks at the end would prove nothing.
    const std::shared_ptr<Zandor::Nakama::Data::ServerBaseData> copy = part.type->make();
    ASSERT_TRUE(part.type->read(part.type->write(*part.record), *copy));
    auto& record = static_cast<DataModule::BFServerBaseData&>(*copy);
    record.gameTime = 50'000;
    if (auto* times = dynamic_cast<DataModule::PlayerTimeData*>(&record)) times->timeInfoDic.Remove("Own");
    if (auto* resources = dynamic_cast<DataModule::PlayerResourceData*>(&record)) {
      for (const auto& resource : resources->userResourcesDataList) resource->count = "4321";
    }
    records.Objects.push_back({"PlayerData", part.type->name, part.type->write(record), ""});
  }
  ASSERT_TRUE(done(other->WriteStorageObjectsAsync(records)));
  // The other client asks for the merge and hands over the token of the running game's session.
  // The records must be stored before this, since they are what the game is to take over.
  ASSERT_TRUE(done(other->MergeAccountAsync({NakamaManager::NakamaServer().Client()->Session()->AuthToken})));

  // Nothing here tells the running game about the merge; it has to find out and show the notice by
  // itself.
  EXPECT_TRUE(run.Until([&] { return run.Shows("NoticePanel/Card"); }));
  EXPECT_NE(run.Text("NoticePanel/Card/Text").find("progress"), std::string::npos);
  EXPECT_EQ(GameModule::UserResourcesManager::Instance().OutSideCoin(), 4321);
  EXPECT_FALSE(time.GetTimer("Own"));
}
