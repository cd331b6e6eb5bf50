// The developer's own services.
#include "engine/net/Http.h"
#include "game/backend/services/game/HttpServerManager.h"
#include "game/backend/services/game/PlayerFeedbackHelper.h"
#include "game/core/tools/GZipTool.h"
#include "game/data/SaveManager.h"
#include "tests/game/backend/Backend.h"

namespace backendtest {
namespace {

using SDKModule::HttpServerManager;

// Talks to the developer's own services: texts kept under a key for a logged-in user, and the
// feedback of players. Answers come through callbacks, so the tests collect them as texts in told
// and run the main loop until enough have arrived. In the first test each call waits for the one
// before it, which makes the order of told fixed and lets a single comparison at the end cover
// everything. Resetting server_ takes the service away, so that failed calls are seen as well.
TEST_F(Backend, TextsAreKeptForWhoeverIsLoggedIn) {
  HttpServerManager& studio = HttpServerManager::Instance();
  studio.Init("device", "game");
  std::vector<std::string> told;
  const auto wait = [&](std::size_t count) { RunUntil([&] { return told.size() >= count; }); };

  // Without a token the service refuses, and that must not pass for a success.
  studio.Save("k", "secret", [&](const engine::HttpReply& reply) { told.push_back(std::to_string(reply.status)); });
  wait(1);
  studio.Login(
      [&](const SDKModule::HttpLoginResponse& reply) { told.push_back("login " + std::to_string(reply.code)); });
  wait(2);
  studio.Save("k", "value", [&](const engine::HttpReply& reply) { told.push_back(std::to_string(reply.status)); });
  wait(3);
  studio.Get("k", [&](const SDKModule::HttpGetDataResponse& reply) { told.push_back(reply.data.json); });
  wait(4);
  studio.Get("other", [&](const SDKModule::HttpGetDataResponse& reply) { told.push_back(std::to_string(reply.code)); });
  wait(5);
  const auto say = [&](const std::string& text) { told.push_back(text); };
  studio.UploadPlayerFeedback(R"({"feedbackContent":"good"})", say, nullptr);
  wait(6);
  studio.UploadPlayerFeedback("{}", nullptr, say);
  wait(7);
  server_.reset();
  studio.Login(
      [&](const SDKModule::HttpLoginResponse& reply) { told.push_back("login " + std::to_string(reply.code)); });
  wait(8);
  EXPECT_THAT(told, testing::ElementsAre("403", "login 0", "200", "value", "5", "ok", "feedbackContent", "login 4"));
}

TEST_F(Backend, APlayersReportCarriesTheRecordsAndAlwaysEndsInOneAnswer) {
  using FeedbackModule::PlayerFeedbackHelper;
  SDKModule::SaveManager::Instance().SaveData("DataModule.PlayerCoreData", R"({"gold":5})");
  // Not valid JSON, so this record has to be left out of the report, while the good one still goes
  // in.
  SDKModule::SaveManager::Instance().SaveData("DataModule.PlayerRankData", "cut of");
  // The prefix "DataModule." is gone from the key, and the record is a string within the JSON,
  // hence its escaped quotes.
  EXPECT_EQ(ToolModule::GZipTool::DecompressFromBase64(PlayerFeedbackHelper::GetCompressedSaveData()),
            R"({"objects":[{"collection":"PlayerData","key":"PlayerCoreData","value":"{\"gold\":5}"}]})");

  std::vector<std::string> told;
  const auto send = [&](const std::string& text) {
    PlayerFeedbackHelper::SendFeedback(
        FeedbackModule::FeedbackReportType::Bug, text, "", [&](const std::string&) { told.push_back("sent"); },
        [&](const std::string& why) { told.push_back(why); })
        .Forget();
    const std::size_t before = told.size();
    RunUntil([&] { return told.size() > before; }, 0.1);
  };
  send("It works");
  send("");
  // The third report finds no server, and its failure still has to arrive through the callback.
  server_.reset();
  send("Nobody listens");
  // Three reports and exactly three answers: none stayed silent and none called both callbacks.
  ASSERT_EQ(told.size(), 3u);
  EXPECT_EQ(told[0] + " " + told[1], "sent feedbackContent");
  EXPECT_THAT(told[2], testing::StartsWith("网络请求失败: "));
}

}  // namespace
}  // namespace backendtest
