// The screens of the weekly clash in the real program, from the first wins to the reward.
#include <gtest/gtest.h>

#include "engine/ui/Toggle.h"
#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/battle/flow/WeeklyClashBattle.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/time/TimeManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/framework/UIManager.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"

namespace {

using GameModule::SeasonManager;
using StrConstants::PanelPaths;

class ClashScreens : public testing::TestWithParam<const char*> {
 protected:
  ClashScreens() : flags(GetParam()) {
    game.Play();
    game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
    GoTo(SeasonManager::Instance().weeklyClashConfigs.back().GetBattleStartTime());
    clash = SeasonManager::Instance().GetCurrentWeeklyClashData();
  }
  // Two minutes later, since the clock moves by whole hours.
  void GoTo(engine::DateTime moment) {
    auto& time = TimeModule::TimeManager::Instance();
    time.AddOffsetHours(static_cast<int>((moment - time.GetNetworkTime()).TotalHours()) + 1);
    SeasonManager::Instance().RefreshCurrentSeason();
    SeasonManager::Instance().RefreshCurrentWeeklyClash();
  }
  void Open() {
    UIFramework::UIManager::Instance().ShowPanel(SeasonManager::GetWeeklyClashPanelPath()).Forget();
    Settle();
  }
  void Settle() {
    game.Seconds(0.5);
    game.Until([] { return !GameModule::MaskManager::Instance().IsHeld(); }, 20, "the board");
    game.Seconds(0.5);
  }
  void Picture(const std::string& name) {
    if (const char* folder = std::getenv("BF_PICTURES")) {
      game.SavePicture(std::string(folder) + "/" + name + ".png");
    }
  }
  static int Owned(const char* id) {
    return DataModule::DataManager::newUserData->playerResourcesData->GetResourceCount(id).ToInt();
  }

  GameRun game;
  kit::Flags flags;
  std::shared_ptr<DataModule::SingleWeeklyClashData> clash;
};

TEST_P(ClashScreens, LeadFromTheFirstWinsToTheReward) {
  const std::string art = std::string(GetParam()) == "{}" ? "old" : "new";
  clash->requirementStatusBattleNumber = SeasonManager::needBattleNumber() - 1;
  Open();
  Picture("clash-1-" + art);
  EXPECT_NE(game.Text("RequirementsText").find("4/5"), std::string::npos);
  EXPECT_FALSE(game.Shows("PVPBtn"));
  GameModule::WeeklyClashBattle::StartWeeklyClashBattle();
  EXPECT_EQ(clash->battlesNumber, 0) << "not qualified";

  clash->requirementStatusBattleNumber = SeasonManager::needBattleNumber();
  Settle();
  Picture("clash-2-" + art);
  EXPECT_EQ(game.Text("RemainingBattleText"), std::to_string(clash->remainingBattleNumber) + "/" +
                                                  std::to_string(SeasonManager::WeeklyClashMaxBattleNumber()));
  EXPECT_TRUE(game.Shows("LeaderboardScrollView"));

  // The battles end while the panel is open.
  GoTo(clash->GetConfig()->GetBattleEndTime());
  Settle();
  EXPECT_FALSE(game.Shows("PVPBtn"));
  EXPECT_TRUE(game.Shows("HadClaimText"));
  GameModule::WeeklyClashBattle::StartWeeklyClashBattle();
  EXPECT_EQ(clash->battlesNumber, 0) << "too late";

  clash->battlesNumber = 1;
  clash->rank = 2;
  clash->rankData = {{"Ann_1002", 30, 1}, {"Bob_1003", 27, 2}, {"Eve_1004", 3, 3}};
  game.Tap("SeasonToggle");
  Settle();
  Picture("clash-3-" + art);
  game.Tap("WeeklyToggle");
  Settle();
  Picture("clash-4-" + art);
  EXPECT_EQ(game.Text("RankingBG/RankingText"), art == "new" ? "2" : "#2");
  const int gems = Owned("20006"), coins = Owned("20005"), epic = Owned("20014"), rare = Owned("20013");
  game.Tap("ClaimBtn");
  game.Seconds(1);
  EXPECT_EQ(Owned("20006") - gems, 160);
  EXPECT_EQ(Owned("20005") - coins, 4000);
  EXPECT_EQ(Owned("20014") - epic, 1);
  EXPECT_EQ(Owned("20013") - rare, 5);
  EXPECT_FALSE(game.Shows("ClaimBtn"));
  game.Restart();
  EXPECT_EQ(Owned("20006") - gems, 160);
  EXPECT_TRUE(SeasonManager::Instance().IsCurrentWeeklyClashRewardClaimed());
}

// The clash's board is still known and answers before the season's, which was asked for first.
TEST_P(ClashScreens, KeepThePlaceInTheClashWhenTheSeasonsBoardComesLate) {
  auto& boards = GameModule::BFLeaderboardManager::Instance();
  int posted = 0;
  const auto post = [&](int score, const std::string& board) {
    boards.SetLeaderboardScore(
        score, board, [&] { ++posted; }, nullptr);
  };
  post(3, SeasonManager::Instance().GetCurrentWeeklyClashLeaderboardId());
  post(38, SeasonManager::Instance().GetSeasonLeaderboardIdByWeeklyClash());
  game.Until([&] { return posted == 2; }, 10, "the scores");
  clash->battlesNumber = 1;
  GoTo(clash->GetConfig()->GetBattleEndTime());
  Open();
  const int place = clash->rank;
  ASSERT_GT(place, 3);

  clash->rank = 0;
  game.Element("SeasonToggle")->Get<engine::Toggle>()->SetOn(true);
  game.Element("WeeklyToggle")->Get<engine::Toggle>()->SetOn(true);
  Settle();
  EXPECT_EQ(clash->rank, place);
  EXPECT_TRUE(game.Text("RankingBG/RankingText").ends_with(std::to_string(place)));
}

INSTANTIATE_TEST_SUITE_P(Arts, ClashScreens, testing::Values(R"({"ArtVisualV1": 1})", "{}"));

}  // namespace
