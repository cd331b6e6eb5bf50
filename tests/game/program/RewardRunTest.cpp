// What was earned outlives the program.
#include <gtest/gtest.h>

#include <filesystem>
#include <map>
#include <thread>

#include "engine/platform/ChildProcess.h"
#include "engine/ui/Label.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/battle/artifacts/PropManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleRewards.h"
#include "game/core/constants/Events.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobaUpgradeReward.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/data/tables/GlobalAssetInfo.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/data/time/TimeManager.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/TrophyProgressManager.h"
#include "game/meta/progression/UpgradeRewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/meta/shop/FundManager.h"
#include "game/meta/shop/MultistageNewcomerPackageManager.h"
#include "game/meta/shop/WeeklyCardActivityManager.h"
#include "game/ui/battle/BattleResultItem.h"
#include "tests/kit/GameRun.h"

namespace {

using DataModule::DataManager;
using GameModule::BattleGameManager;
using GameModule::BoxManager;

// Pays rewards and makes claims, ends the game abruptly and checks what the records hold after the
// next start. The first two tests belong together and use a real kill: the parent starts this test
// program again as a child, which wins without end and reports its counts on standard output, and
// the next start on the same folder must agree with them. The other tests run the game in this
// process, mostly with Crash in place of the kill. In the first pair a win pays this many coins,
// and the counts are divided by it.
constexpr int kCoins = 100;

// Runs as a program of its own until it is killed: wins, one after the other, and says how many are safe.
TEST(RewardRun, DISABLED_WinsUntilKilled) {
  GameRun game([](Options& options) { options.data = std::getenv("BF_WORLD"); });
  game.Play();
  const auto& balances = GameModule::UserResourcesManager::Instance();
  // A reference, so the reports further down read the count as it grows.
  const int& today = DataManager::newUserData->playerCoreData->DailyNoBetGoldEarned;
  // Wins are told in three ways: from the day's earnings, the balance and the experience. After 12
  // wins the first is 1200 / 100 = 12; a reward that was kept only in part makes them disagree.
  std::printf("wins %d %d %d\n", today / kCoins, balances.OutSideCoin().ToInt(),
              balances.Exp().ToInt() / BattleGameManager::GetBattleExpReward(GameModule::GameType::PVP, true));
  for (int wins = 1;; ++wins) {
    BattleGameManager::Instance().BetRewardNum = std::to_string(kCoins);
    GameModule::RewardManager::Instance().RewardUser(*GameModule::BattleRewards(true));
    game.Frames(2);
    if (wins % 10 != 0) continue;
    // The save comes before the message, for the parent holds the child to each count that it
    // calls safe.
    Zandor::Nakama::Managers::NakamaManager::Instance()->SavePendingData();
    std::printf("safe %d\n", today / kCoins);
    // Output into a pipe is held back, and a kill would lose the line. This also sends the first
    // line about wins.
    std::fflush(stdout);
  }
}

TEST(RewardRun, AKillLeavesAllOfARewardOrNothing) {
  const auto world = std::filesystem::temp_directory_path() / ("brackenfall-wins-" + std::to_string(getpid()));
  setenv("BF_WORLD", world.c_str(), 1);
  int safe = 0, firstCoins = 0;
  // The first start gives the balance to count from; each later one reads what the kill before it
  // has left.
  for (int start = 0; start < 3; ++start) {
    // On Linux this path is the running test program itself; the filter picks just the test above,
    // which is otherwise disabled.
    auto game = engine::ChildProcess::Start(
        "/proc/self/exe", {"--gtest_also_run_disabled_tests", "--gtest_filter=RewardRun.DISABLED_WinsUntilKilled"});
    ASSERT_TRUE(game);
    int wins = -1, coins = 0, experience = 0;
    const auto read = [&](double patience) {
      const auto line = (*game)->ReadLine(patience);
      if (line && std::sscanf(line->c_str(), "wins %d %d %d", &wins, &coins, &experience) == 3) {
        if (start == 0) firstCoins = coins;
        // More than was called safe may be there, for wins go on after the message, but not less.
        // With safe at 20 and 23 wins found, the coins must be firstCoins + 2300 and the
        // experience 23.
        EXPECT_GE(wins, safe);
        EXPECT_EQ(coins, firstCoins + wins * kCoins);
        EXPECT_EQ(experience, wins);
      }
      if (line) std::sscanf(line->c_str(), "safe %d", &safe);
      return static_cast<bool>(line);
    };
    // Waits for a count above the last one, so that there is new progress to lose; a silence of 50
    // seconds ends the test.
    for (const int before = safe; safe == before;) ASSERT_TRUE(read(50));
    // 7, 18 and 29 milliseconds, so the kills fall at different points of the wins that follow.
    std::this_thread::sleep_for(std::chrono::milliseconds(7 + 11 * start));
    (*game)->Kill();
    (*game)->Wait();
    // Lines written before the kill may still be in the pipe, and what they call safe counts as
    // well.
    while (read(1)) {
    }
  }
  std::filesystem::remove_all(world);
  unsetenv("BF_WORLD");
}

// Wins and defeats, up to an arena that is full: it takes what it has room for, and the result tells the whole victory.
TEST(RewardRun, TheResultTellsWhatTheRecordsGot) {
  GameRun game;
  game.Play();
  const auto& player = *DataManager::newUserData;
  auto& arenas = player.playerArenaData->userArenaDataList;
  const auto& arena = DataManager::GlobalInfo->arenaInfos[0];
  const struct {
    bool isVictory;
    int trophies, change;
    std::string told;
  } battles[] = {{false, 2, -2, "-2"},
                 {true, arena.completeTrophyRequire - 2, 2, "+" + std::to_string(arena.trophyReward)}};
  for (const auto& each : battles) {
    SCOPED_TRACE(each.isVictory);
    arenas[0]->trophyNum = each.trophies;
    player.playerResourcesData->ChangeResourceCount("20004", each.trophies);
    game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
    game.Seconds(6);
    game.Tap("StartBtn");
    ASSERT_TRUE(game.UntilEvent(StrConstants::Events::CloseMatchPanel, 60));
    game.Seconds(15);
    // Counted just before the end, so that what GameEnd brings shows up as the change.
    std::map<std::string, int> before;
    for (const auto& row : DataManager::GlobalInfo->baseAssetInfos) {
      before[row.id] = player.playerResourcesData->GetResourceCount(row.id).ToInt();
    }
    const auto change = [&](const std::string& id) {
      const int more = player.playerResourcesData->GetResourceCount(id).ToInt() - before[id];
      return (more > 0 ? "+" : "") + std::to_string(more);
    };
    BattleGameManager::Instance().GameEnd(each.isVictory, false);
    game.Until([&] { return game.Shows("TxtSure"); }, 30, "the result");
    std::vector<std::string> told;
    for (const auto* item : game.Element("TrophyExpRoot")->AllBelow<UIModule::BattleResultItem>()) {
      told.push_back(item->LabelTxtAddNum()->GetText());
    }
    // The first label is the experience, the second the trophies.
    EXPECT_EQ(told, (std::vector{change("20007"), each.told}));
    EXPECT_EQ(player.playerResourcesData->GetResourceCount("20004").ToInt(), each.trophies + each.change);
    if (each.isVictory) EXPECT_EQ(game.Text("ImgRewardLayOutRoot/NewRewardItemUI/Count"), change("20005"));
    game.TapAt(540, 130);
  }
  game.Until([&] { return arenas[1]->isUnLock; }, 20, "the next arena");
}

TEST(RewardRun, WhatWasPaidForOutlivesAKill) {
  GameRun game;
  game.Play();
  // Looked up anew each time, since after a crash the records are loaded again and an older
  // pointer would not show them.
  const auto artifact = [] { return DataManager::newUserData->playerArtifactData->userPropDataList.front(); };
  auto& balances = GameModule::UserResourcesManager::Instance();
  artifact()->level = 1;
  const int price = artifact()->GetUpgradeCrystalCost();
  // One crystal too few has to fail, and the exact price has to leave 0.
  balances.SetResourceCount("20009", price - 1);
  EXPECT_FALSE(GameModule::PropManager::Instance().ArtifactUpgrade(*artifact()));
  balances.SetResourceCount("20009", price);
  EXPECT_TRUE(GameModule::PropManager::Instance().ArtifactUpgrade(*artifact()));
  game.Frames(1);
  game.Crash();
  EXPECT_EQ(artifact()->level, 2);
  EXPECT_EQ(GameModule::UserResourcesManager::Instance().Crystal(), 0);
}

static engine::Task<> GiveInTheNextFrame() {
  // Puts the reward off until Hide runs the next frame; given at once, it would come before the
  // window hides.
  co_await engine::NextFrame();
  GameModule::RewardManager::Instance().RewardUser(
      GameModule::RewardConfig("20005:77", GameModule::CurrencyTransactionSceneType::game_finish));
}

TEST(RewardRun, WhatIsGivenWhileTheWindowHidesOutlivesAKill) {
  GameRun game;
  game.Play();
  const auto coins = [] { return GameModule::UserResourcesManager::Instance().OutSideCoin(); };
  const auto before = coins();
  GiveInTheNextFrame().Forget();
  game.Hide(1);
  // Follows at once, without a visible frame in between that could still save.
  game.Crash();
  EXPECT_EQ(coins() - before, 77);
}

// The reward outlives a kill; so must the mark that it was taken.
TEST(RewardRun, NothingIsClaimedAgainAfterAKill) {
  using namespace GameModule;
  GameRun game;
  game.Play();
  const auto player = []() -> const DataModule::NewUserData& { return *DataManager::newUserData; };
  const auto week = [&] { return player().playerCoreData->userWeeklyActivityData; };
  const auto road = [] { return TrophyProgressManager::Instance().GetRewardDataByArenaId("1002"); };
  const auto stage = [&] { return player().playerShopData->multistageNewcomerPackageData[0]; };
  const auto fund = [&] { return player().playerShopData->fundData.Get(DataModule::FundType::CardFund); };
  const auto track = [&] { return fund()->fundItem[0]; };
  const struct {
    const char* what;
    std::function<void()> claim;
    std::function<bool()> isTaken;
  } claims[] = {
      {"a card of the road", [&] { TrophyProgressManager::Instance().ClaimCardReward("1016:10", road()->ConfigId); },
       [&] { return road()->IsCardRewardClaimed(); }},
      {"a stage of the week",
       [&] {
         // High enough for a stage to be reached, as only the claim is tested here.
         week()->weeklyProgress.currentActivityLevel = 1000;
         WeeklyCardActivityManager::Instance().ClaimStageReward();
       },
       [&] { return !week()->weeklyProgress.claimedMilestoneRewards.empty(); }},
      {"a task of the day",
       [&] {
         week()->dailyTasks[0]->isCompleted = true;
         WeeklyCardActivityManager::Instance().ClaimDailyTaskReward(week()->dailyTasks[0]->taskID);
       },
       [&] { return week()->dailyTasks[0]->isClaimed; }},
      {"a level",
       [] {
         const auto& rows = DataManager::GlobalInfo->globaUpgradeRewards;
         UpgradeRewardManager::Instance().RewardsPreviewPanelGetLevelReward(*rows.Find("4"));
       },
       [] { return UpgradeRewardManager::Instance().IsGetLevelReward("4"); }},
      {"a newcomers' award",
       [&] {
         stage()->IsPurchase = true;
         MultistageNewcomerPackageManager::Instance().GetDayAward(0);
       },
       [&] { return stage()->IsGetReward_Level2; }},
      {"a level of a fund",
       [&] {
         fund()->currentActivity = 1000;
         track()->hadBuy = true;
         FundManager::Instance().ClaimFundRewards(DataModule::FundType::CardFund, track()->key, 1);
       },
       [&] { return !track()->hadClaimLevel.empty(); }},
  };
  // The claims share one world, so the later ones also run on records that have come through the
  // kills before.
  for (const auto& each : claims) {
    each.claim();
    game.Frames(1);
    game.Crash();
    EXPECT_TRUE(each.isTaken()) << each.what;
    game.Seconds(1);
  }
}

TEST(RewardRun, AChestGoesOnOpeningWhileTheGameIsClosed) {
  GameRun game;
  game.Play();
  EXPECT_EQ(DataManager::newUserData->playerRankData->rankInfo.size(), 100u);
  const auto& rows = DataManager::GlobalInfo->boxInfos;
  const auto row = std::ranges::max_element(rows, {}, &DataModule::GlobalBoxInfo::unLockTime);
  // Arena 1003 adds 20 minutes to the chest's own time.
  const int minutes = row->unLockTime + 20;
  // The second argument is the place of the box in the table.
  const auto chest = BoxManager::Instance().GetOneBoxDataByArenaId("1003", static_cast<int>(row - rows.begin()));
  BoxManager::Instance().GetOneBox(chest);
  ASSERT_TRUE(BoxManager::Instance().PutIntoSlot(*chest, 0));
  game.Restart();
  const auto now = [] { return DataManager::newUserData->playerChestData->userBoxData[0]; };
  auto& time = TimeModule::TimeManager::Instance();
  const auto timer = time.GetTimer(now()->UnlockKey);
  ASSERT_TRUE(timer);
  EXPECT_NEAR(timer->GetRemainingTime().TotalMinutes(), minutes, 2);
  // Whole hours that reach past the end: for 200 minutes, 200 / 60 + 1 = 4 hours.
  time.AddOffsetHours(minutes / 60 + 1);
  game.Until([&] { return now()->isUnlockEd; }, 10, "the end of its time");
}

}  // namespace
