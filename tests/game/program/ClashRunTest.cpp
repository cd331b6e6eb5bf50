// A battle of the weekly clash, from the search for a rival to the leaderboard.
#include <gtest/gtest.h>

#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/OldPlayerFeatureGuideManager.h"
#include "game/battle/flow/WeeklyClashBattle.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/WeeklyClashDifficultyConfig.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/loop/MaskManager.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/meta/progression/SeasonManager.h"
#include "game/ui/framework/UIManager.h"
#include "tests/kit/GameRun.h"

namespace {

using GameModule::SeasonManager;
using GameModule::WeeklyClashBattle;
using StrConstants::Events;

// One battle goes through the real managers: the clock is moved into the battles, a rival is
// found, GameEnd declares the win, and the score has to reach the season's board. Two more starts
// follow that must leave the counts alone, one with no battle left and one that breaks off
// halfway.
TEST(ClashRun, AWinMovesThePlayerUpTheLeaderboard) {
  GameRun game;
  game.Play();
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  auto& seasons = SeasonManager::Instance();
  auto& time = TimeModule::TimeManager::Instance();
  const auto battles = seasons.weeklyClashConfigs.back().GetBattleStartTime();
  // The cast drops the fraction of an hour, and two hours are added. With 50.6 hours to go the
  // offset is 52, so the clock ends up 1.4 hours into the battles.
  time.AddOffsetHours(static_cast<int>((battles - time.GetNetworkTime()).TotalHours()) + 2);
  seasons.RefreshCurrentSeason();
  seasons.RefreshCurrentWeeklyClash();
  ASSERT_EQ(seasons.GetWeeklyClashStatus(), DataModule::WeeklyClashStatus::Battle);
  const auto clash = seasons.GetCurrentWeeklyClashData();
  // With a single battle left, the first start brings the count to 0, which is what the refusal
  // further down depends on.
  clash->remainingBattleNumber = 1;
  clash->requirementStatusBattleNumber = SeasonManager::needBattleNumber();
  auto& player = *DataModule::DataManager::newUserData;
  player.playerGuideData->UserUnlockFeatureList
      .Set("Feature_Season", std::make_shared<DataModule::UserFeatureUnlockData>())
      ->isUnlock = true;

  // A lesson that waits for a battle in the arena leaves this one alone.
  auto& lesson = GameModule::OldPlayerFeatureGuideManager::Instance();
  ASSERT_TRUE(lesson.PrepareEntranceGuideRuntime(true));
  lesson.CommitPreparedEntranceGuide();
  UIFramework::UIManager::Instance().ShowPanel(SeasonManager::GetWeeklyClashPanelPath()).Forget();
  game.Until([&] { return game.Shows("PVPBtn") && !GameModule::MaskManager::Instance().IsHeld(); }, 20, "START");
  game.Tap("PVPBtn");
  // This is a second request on top of the tap. Together they may use up one battle only, hence
  // the pair of 0 left and 1 fought below.
  WeeklyClashBattle::StartWeeklyClashBattle();
  ASSERT_TRUE(game.Until([&] { return clash->battlesNumber > 0; }, 30, "a rival"));
  EXPECT_EQ(std::pair(clash->remainingBattleNumber, clash->battlesNumber), std::pair(0, 1));
  std::vector<std::string> rivals;
  GameModule::BFLeaderboardManager::Instance().GetLeaderboardAroundUser(
      seasons.GetCurrentWeeklyClashLeaderboardId(), 10,
      [&](const auto& list) {
        for (const auto& rival : list.Records) rivals.push_back(rival.PlayerData->DisplayName);
      },
      nullptr);
  game.Until([&] { return !rivals.empty(); }, 10, "the leaderboard");
  const auto& enemy = *GameModule::AIBehaviourManager::Instance().enemy.info;
  // The board holds name and icon in one string, joined by an underscore. Finding the enemy's
  // there shows that the rival was taken from the places around the player.
  EXPECT_NE(std::ranges::find(rivals, enemy.name + "_" + enemy.iconPath), rivals.end()) << enemy.name;

  ASSERT_TRUE(game.UntilEvent(Events::CloseMatchPanel, 30));
  game.Seconds(1);
  GameModule::BattleGameManager::Instance().GameEnd(true, false);
  game.Until([&] { return game.Shows("TxtSure"); }, 30, "the result");
  // The expected score is read from the first difficulty row, so a change to that table doesn't
  // break the test.
  const GameModule::RewardConfig won(
      DataModule::DataManager::GlobalInfo->weeklyClashDifficultyConfigs[0].battleWinReward, {});
  EXPECT_EQ(clash->scores, won.GetRewardAssetNum("20016"));
  EXPECT_EQ(clash->winBattlesNumber, 1);
  // The lesson committed before the battle must still be pending after it.
  EXPECT_TRUE(lesson.HasCurrentGuideConfig());
  const int passPoints = player.playerCoreData->seasonData.PlayerDailyGetSeasonPassScore;
  EXPECT_GT(passPoints, 0);
  EXPECT_EQ(player.playerShopData->fundData.Get(DataModule::FundType::SeasonPass)->currentActivity, passPoints);
  // Declared outside the condition because an answer may arrive after the call that asked for it
  // has returned. The condition asks again on each try, since an early answer can still carry the
  // old points.
  int points = 0;
  game.Until(
      [&] {
        GameModule::BFLeaderboardManager::Instance().GetPlayerRank(
            seasons.GetSeasonLeaderboardIdByWeeklyClash(), 100,
            [&](const auto& own) { points = own.PlayerData->Points; }, nullptr);
        return points == clash->scores;
      },
      20, "the season's leaderboard");
  game.TapAt(540, 130);
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  WeeklyClashBattle::StartWeeklyClashBattle();
  // Gives a battle that wrongly began the time to show up in the count.
  game.Seconds(1);
  EXPECT_EQ(clash->battlesNumber, 1) << "there was one battle left";

  clash->remainingBattleNumber = 1;
  bool began = false;
  // The flag is set before the throw, so the wait below ends although the start fails. The counts
  // checked afterwards must be those from before the attempt: 1 fought, 1 left.
  EventModule::EventManager::Instance().StartListening(Events::MatchSuccess, [&began] {
    began = true;
    throw std::runtime_error("no board");
  });
  WeeklyClashBattle::StartWeeklyClashBattle();
  game.Until([&] { return began; }, 20, "the next battle");
  game.Seconds(1);
  EXPECT_EQ(clash->battlesNumber, 1);
  EXPECT_EQ(clash->remainingBattleNumber, 1) << "what can't begin doesn't count";
}

}  // namespace
