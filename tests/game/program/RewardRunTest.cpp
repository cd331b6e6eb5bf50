// What was earned outlives the program.
#include <gtest/gtest.h>

#include <filesystem>
#include <thread>

#include "engine/platform/ChildProcess.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleRewards.h"
#include "game/core/time/TimeManager.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalBoxInfo.h"
#include "game/meta/progression/BoxManager.h"
#include "game/meta/progression/RewardManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "tests/kit/GameRun.h"

namespace {

using DataModule::DataManager;
using GameModule::BattleGameManager;
using GameModule::BoxManager;

constexpr int kCoins = 100;

// Runs as a program of its own until it is killed: wins, one after the other.
TEST(RewardRun, DISABLED_WinsUntilKilled) {
  GameRun game([](Options& options) { options.data = std::getenv("BF_WORLD"); });
  game.Play();
  const auto& balances = GameModule::UserResourcesManager::Instance();
  const int today = DataManager::newUserData->playerCoreData->DailyNoBetGoldEarned;
  std::printf("wins %d %d %d\n", today / kCoins, balances.OutSideCoin().ToInt(),
              balances.Exp().ToInt() / BattleGameManager::GetBattleExpReward(GameModule::GameType::PVP, true));
  std::fflush(stdout);
  for (;;) {
    BattleGameManager::Instance().BetRewardNum = std::to_string(kCoins);
    GameModule::RewardManager::Instance().RewardUser(*GameModule::BattleRewards(true));
    game.Frames(2);
  }
}

TEST(RewardRun, AKillLeavesAllOfARewardOrNothing) {
  const auto world = std::filesystem::temp_directory_path() / ("brackenfall-wins-" + std::to_string(getpid()));
  setenv("BF_WORLD", world.c_str(), 1);
  int before = 0, coins = 0;
  for (int start = 0; start < 3; ++start) {
    auto game = engine::ChildProcess::Start(
        "/proc/self/exe", {"--gtest_also_run_disabled_tests", "--gtest_filter=RewardRun.DISABLED_WinsUntilKilled"});
    ASSERT_TRUE(game);
    int wins = -1, coinsNow = 0, experience = 0;
    while (const auto line = (*game)->ReadLine(50)) {
      if (std::sscanf(line->c_str(), "wins %d %d %d", &wins, &coinsNow, &experience) == 3) break;
    }
    ASSERT_GE(wins, 0);
    if (start == 0) coins = coinsNow;
    EXPECT_EQ(coinsNow, coins + wins * kCoins);
    EXPECT_EQ(experience, wins);
    if (start > 0) EXPECT_GT(wins, before);
    before = wins;
    std::this_thread::sleep_for(std::chrono::milliseconds(300 + 37 * start));
    (*game)->Kill();
    (*game)->Wait();
  }
  std::filesystem::remove_all(world);
  unsetenv("BF_WORLD");
}

TEST(RewardRun, AChestGoesOnOpeningWhileTheGameIsClosed) {
  GameRun game;
  game.Play();
  EXPECT_EQ(DataManager::newUserData->playerRankData->rankInfo.size(), 100u);
  const auto& rows = DataManager::GlobalInfo->boxInfos;
  const auto row = std::ranges::find(rows, 180, &DataModule::GlobalBoxInfo::unLockTime);
  const auto chest = BoxManager::Instance().GetOneBoxDataByArenaId("1003", static_cast<int>(row - rows.begin()));
  BoxManager::Instance().GetOneBox(chest);
  ASSERT_TRUE(BoxManager::Instance().PutIntoSlot(*chest, 0));
  game.Restart();
  const auto now = [] { return DataManager::newUserData->playerChestData->userBoxData[0]; };
  auto& time = TimeModule::TimeManager::Instance();
  const auto timer = time.GetTimer(now()->UnlockKey);
  ASSERT_TRUE(timer);
  EXPECT_NEAR(timer->GetRemainingTime().TotalMinutes(), 200, 2);
  time.AddOffsetHours(4);
  game.Until([&] { return now()->isUnlockEd; }, 10, "the end of its time");
}

}  // namespace
