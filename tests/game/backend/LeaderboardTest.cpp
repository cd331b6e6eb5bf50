// Rankings as the game shows them, against a real server with its rivals.
#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/backend/services/game/PlayerCustomizationManager.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/records/PlayerCustomizationData.h"
#include "game/data/records/PlayerRankData.h"
#include "game/data/tables/GameSettingConfig.h"
#include "game/data/tables/WeeklyClashDifficultyConfig.h"
#include "game/meta/progression/WeeklyClashScoreValidator.h"
#include "tests/game/backend/Backend.h"

namespace backendtest {
namespace {

using DataModule::DataManager;
using GameModule::BFLeaderboardManager;
using GameModule::WeeklyClashScoreValidator;

// Checks rankings against a started game server. The fixture fills two configuration tables,
// starts the game and then sets up the player's data, so a test body finds all of it in place.
// Score, Top and Rank turn the manager's callbacks into plain calls: each sends one request and
// runs the main loop until its answer has come. Answers are kept for a while, so a test calls
// Forget before it expects a changed ranking.
class Leaderboards : public Backend {
 protected:
  Leaderboards() {
    DataManager::GlobalInfo = std::make_unique<DataModule::GlobalInfo>();
    DataModule::WeeklyClashDifficultyConfig row;
    row.battleWinReward = "20016:4";
    DataManager::GlobalInfo->weeklyClashDifficultyConfigs.Fill("difficulty", {row});
    DataModule::GameSettingConfig battles;
    battles.id = StrConstants::GameSettingConfigId::SeasonDefaultBattleCount;
    battles.value = "10";
    DataManager::GlobalInfo->gameSettingConfigs.Fill("settings", {battles});
    Start();
    DataManager::newUserData = std::make_unique<DataModule::NewUserData>();
    DataManager::newUserData->playerCustomizationData->playerName = "Ann";
  }
  // Both objects hang on static members and would outlive the fixture, so they are released here
  // and no test finds another's tables or player.
  ~Leaderboards() override {
    DataManager::newUserData = nullptr;
    DataManager::GlobalInfo = nullptr;
  }
  BFLeaderboardManager& Boards() { return BFLeaderboardManager::Instance(); }
  // No failure callback is passed, so done turns true only on success and a refused score leaves
  // the wait unfulfilled.
  void Score(int score) {
    bool done = false;
    Boards().SetLeaderboardScore(
        score, kBoard, [&] { done = true; }, nullptr);
    RunUntil([&] { return done; });
  }
  BFLeaderboardManager::RecordList Top(int count) {
    std::optional<BFLeaderboardManager::RecordList> list;
    Boards().GetLeaderboardTop(
        kBoard, count, [&](const auto& answer) { list = answer; }, nullptr);
    RunUntil([&] { return list.has_value(); });
    return *list;
  }
  // The optional tells "no answer yet" from -1, which is a real answer for a player without a row.
  int Rank() {
    std::optional<int> rank;
    Boards().GetPlayerRank(
        kBoard, 100, [&](const auto& record) { rank = record.PlayerData->PositionInRanking; }, nullptr);
    RunUntil([&] { return rank.has_value(); });
    return *rank;
  }
  // Answers are kept for five seconds.
  void Forget() {
    // 30 steps of 0.2 make 6 seconds, one more than answers are kept.
    for (int i = 0; i < 30; ++i) Step(0.2);
  }

  static constexpr const char* kBoard = "Season1_WeeklyClash1B";
};

TEST_F(Leaderboards, ThePlayerClimbsPastRivalsButNoImpossibleScoreShows) {
  const int highest = WeeklyClashScoreValidator::CalculateMaxPossibleScore(false);
  // Fatal on purpose: the first place expected further down only follows if no rival can have more
  // than highest.
  ASSERT_GE(highest, 40) << "the rivals of the game server stay at or below this";
  EXPECT_EQ(Rank(), -1) << "somebody else's row is not the player's";
  Forget();

  GameModule::PlayerCustomizationManager::Instance().ChangeName("Eve");
  Score(highest);
  EXPECT_EQ(Rank(), 1);
  const auto top = Top(3);
  ASSERT_EQ(top.Records.size(), 3u);
  EXPECT_EQ(top.Records[0].PlayerData->DisplayName, "Eve_1003");
  EXPECT_EQ(top.Records[2].PlayerData->PositionInRanking, 3);

  // Good for five seconds, then asked again.
  Score(highest + 1);
  // The list fetched above is still kept, so the score of highest + 1 changes nothing yet. Once
  // forgotten, a row with that score would have to lead the list if it were shown at all.
  EXPECT_EQ(Top(3).Records[0].PlayerData->DisplayName, "Eve_1003");
  Forget();
  EXPECT_NE(Top(3).Records[0].PlayerData->DisplayName, "Eve_1003");

  int failures = 0;
  const auto fail = [&] { ++failures; };
  Boards().SetLeaderboardScore(1, " ", nullptr, fail);
  Boards().GetLeaderboardTop("", 1, nullptr, fail);
  // No step runs between the calls and this check, so a blank or empty board name has to fail at
  // once, within the call.
  EXPECT_EQ(failures, 2);
}

TEST_F(Leaderboards, NamesOfOthersAreTakenApart) {
  const auto shown = [](const char* name) {
    const auto data = BFLeaderboardManager::GetLeaderboardDisplayData(name);
    return data.name + "|" + data.headShotId;
  };
  EXPECT_EQ(shown("Aria_1005"), "Aria|1005");
  // The split is at the last underscore, which leaves "a_b" as the name. The rest, "c", is no
  // number, and 1003 takes its place.
  EXPECT_EQ(shown("a_b_c"), "a_b|1003");
  EXPECT_EQ(shown("plain"), "|");
  EXPECT_TRUE(BFLeaderboardManager::IsSeasonLeaderboard("Season3B"));
  // kBoard begins with "Season1" as well, so the beginning of a name must not decide alone.
  EXPECT_FALSE(BFLeaderboardManager::IsSeasonLeaderboard(kBoard));
}

}  // namespace
}  // namespace backendtest
