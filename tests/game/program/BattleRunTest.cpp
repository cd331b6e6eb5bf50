// A battle as a player comes through it: from the lobby to the chest that it brings.
#include <gtest/gtest.h>

#include <algorithm>

#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/meta/loop/GameManager.h"
#include "game/meta/progression/BoxManager.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"

namespace {

using GameModule::BattleGameManager;
using GameModule::CoreGameManager;
using StrConstants::Events;

// Goes the whole way by taps, except that the battle is ended by a direct call. The balances are
// read just before that call, so what they gain afterwards is the reward alone.
TEST(BattleRun, LeadsFromTheLobbyToAChestAndBack) {
  GameRun game;
  game.Play();
  const auto& player = *DataModule::DataManager::newUserData;
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  game.Seconds(2);
  game.Tap("StartBtn");
  game.Seconds(1.2);
  ASSERT_TRUE(game.UntilEvent(Events::MatchSuccess, 30));
  game.Seconds(1.4);
  // Checked after the match is found but before its panel has closed. A clock that ran here would
  // cost the player battle time during the intro.
  EXPECT_FALSE(BattleGameManager::Instance().isCountDowning) << "the clock waits for the intro";
  ASSERT_TRUE(game.UntilEvent(Events::CloseMatchPanel, 30));
  game.Seconds(8);
  EXPECT_TRUE(BattleGameManager::Instance().isCountDowning);
  EXPECT_TRUE(game.Shows("TxtCoinNum"));
  game.Tap("BtnSendEmojis");
  game.Seconds(0.5);
  game.Tap("BtnEmojisLaugh");
  game.Seconds(1);

  const auto balance = [&](const char* id) { return player.playerResourcesData->GetResourceCount(id).ToInt(); };
  const int coins = balance("20005");
  BattleGameManager::Instance().GameEnd(true, false);
  game.Until([&] { return game.Shows("TxtSure"); }, 30, "the result");
  const auto& arena = DataModule::DataManager::GlobalInfo->arenaInfos[0];
  EXPECT_EQ(balance("20005"), coins + arena.victoryGoldNoBet);
  // A new player has no trophies, so the balance equals the reward itself. The same number must
  // also stand in the arena's own record, which is kept separately.
  EXPECT_EQ(balance("20004"), arena.trophyReward);
  EXPECT_EQ(player.playerArenaData->userArenaDataList[0]->trophyNum, arena.trophyReward);
  EXPECT_GT(balance("20007"), 0);
  game.Seconds(1);
  const auto chests = player.playerChestData->userBoxData.size() + player.playerChestData->userHasAllBoxdata.size();
  EXPECT_GT(chests, 0u);
  game.TapAt(540, 130);
  game.ReachLobby();

  // It goes into a place, and opens after its time, or for gems, whichever kind it is.
  player.playerResourcesData->ChangeResourceCount("20006", 10000);
  // Opens the panel for the chest, closes it and opens it again, to see that it still works the
  // second time.
  for (int opened = 0; opened < 2; ++opened) {
    if (opened > 0) game.Tap("ChooseBoxToUnlockPanel/ImgBg/BtnClose");
    game.Seconds(1);
    game.Tap("ImgBoxBg1");
    game.Seconds(1);
  }
  game.Tap("BtnUnlock");
  game.Seconds(2);
  game.Tap("NewBoxItem");
  game.Seconds(1);
  // Paying with gems opens the chest now instead of after its time. The two taps on the background
  // then lead through the opening until the panel has gone.
  game.Tap("BtnFeeDiamondToUnLock");
  game.Until([&] { return game.Shows("BtnSkip"); }, 10, "the chest");
  game.Tap("OpenBoxAnimationPanel/BG");
  game.Seconds(3);
  game.Tap("OpenBoxAnimationPanel/BG");
  game.Seconds(1);
  // The place must be empty again, or the same chest could be opened twice.
  EXPECT_FALSE(player.playerChestData->userBoxData[0]);
}

// Whoever opens barracks gets an army, and meets another one, until a side has won.
TEST(BattleRun, IsFoughtOut) {
  GameRun game;
  game.Play();
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  game.Seconds(2);
  game.Tap("StartBtn");
  ASSERT_TRUE(game.UntilEvent(Events::CloseMatchPanel, 60));
  auto& battle = BattleGameManager::Instance();
  // The index is the side: most[0] is the player's largest army and most[1] the opponent's, both
  // sampled once a second.
  int opened = 0, most[2]{};
  // Longer than the clock and its overtime.
  for (int second = 0; second < 400 && !game.Shows("TxtSure"); ++second) {
    game.Seconds(1);
    for (const bool isEnemy : {false, true}) {
      most[isEnemy] = std::max(most[isEnemy], GameModule::BattleRegistry::Instance().Roles(isEnemy).Count());
    }
    const GameModule::HexBehaviour* barracks = nullptr;
    for (const auto& hex : GameModule::BattleGameSceneManager::Instance().allHexObjBehaviour) {
      // No coins are given here: a tile must be affordable from what the battle itself has paid.
      // The loop does not stop at the first match, so the last suitable barracks in the list is
      // taken.
      const bool payable = !hex->isEnemyHex && hex->canOpen && !hex->isOpened && hex->price <= battle.hasCoin;
      if (payable && hex->_info && hex->_info->type == "barracks") barracks = hex.Get();
    }
    if (!barracks) continue;
    GameModule::BattleOrders::Give({.what = "OpenHex", .place = barracks->Center()});
    // Counts the orders given, at most one a second.
    ++opened;
  }
  EXPECT_TRUE(game.Shows("TxtSure"));
  EXPECT_GT(opened, 2);
  EXPECT_GT(most[false], 0);
  EXPECT_GT(most[true], 0);
}

TEST(BattleRun, MayEndBeforeTheIntroHasGone) {
  GameRun game;
  game.Play();
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  game.Seconds(2);
  game.Tap("StartBtn");
  // The battle counts as running while the intro is still on the screen, and that is the moment at
  // which it is ended.
  game.Until([] { return CoreGameManager::Gaming; }, 60, "the battle");
  BattleGameManager::Instance().GameEnd(false, false);
  game.Until([&] { return game.Shows("TxtSure"); }, 30, "the result");
  game.Seconds(1);
  game.TapAt(540, 130);
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  game.Seconds(2);
  game.Tap("StartBtn");
  // The first battle was cut off within its intro. If something of that stayed behind, the clock
  // of this second one could start too early.
  ASSERT_TRUE(game.UntilEvent(Events::MatchSuccess, 60));
  game.Seconds(2);
  EXPECT_FALSE(BattleGameManager::Instance().isCountDowning) << "the next one has an intro of its own";
}

// The lobby takes no taps before the rewards have flown to their counters: here none ever will.
TEST(BattleRun, OneWhoseRewardsFailLeavesALobbyThatWorks) {
  GameRun game;
  game.Play();
  // Started by a direct call and not from the lobby, because this is how the battle can be given
  // rewards of its own.
  GameModule::GameManager::Instance()
      .StartBattle({.rewardConfigCallBack = [](bool) -> std::optional<GameModule::RewardConfig> {
        // Thrown when the rewards are asked for. The battle must still come to its result, and the
        // player back to the lobby.
        throw std::out_of_range("no such row");
      }})
      .Forget();
  game.Until([] { return CoreGameManager::Gaming; }, 60, "the battle");
  BattleGameManager::Instance().GameEnd(true, false);
  game.Until([&] { return game.Shows("TxtSure"); }, 30, "the result");
  game.Seconds(1);
  game.TapAt(540, 130);
  game.ReachLobby();
  // A visible lobby is not enough: only a new match shows that its buttons take taps again.
  game.Tap("StartBtn");
  EXPECT_TRUE(game.UntilEvent(Events::MatchSuccess, 60));
}

// Between a battle's last moment and its result the game is closed, or killed. BF_ROUNDS asks for more of it.
TEST(BattleRun, WhatABattleBroughtIsThereOnceHoweverThePlayerLeaves) {
  GameRun game;
  game.Play();
  using DataModule::DataManager;
  // A snapshot of all that a battle may change, in a fixed order that the checks below rely on:
  // wins, streak, chests, trophies in the arena, then the balances of 20004, 20005, 20007 and
  // 20008. The records are fetched anew on each call, so none from before a restart are read.
  const auto owned = [] {
    const auto& player = *DataManager::newUserData;
    const auto count = [&](const char* id) { return player.playerResourcesData->GetResourceCount(id).ToInt(); };
    const auto& chests = player.playerChestData->userHasAllBoxdata;
    const auto& slots = player.playerChestData->userBoxData;
    // Chests lie in the store or in a slot, and empty slots are null. With one in the store and
    // four slots of which three are null, this gives 1 + 4 - 3 = 2.
    return std::vector<int>{player.playerCoreData->WonGameCount,
                            player.playerCoreData->userWinStreak,
                            static_cast<int>(chests.size() + slots.size() - std::ranges::count(slots, nullptr)),
                            player.playerArenaData->userArenaDataList[0]->trophyNum,
                            count("20004"),
                            count("20005"),
                            count("20007"),
                            count("20008")};
  };
  const char* wanted = std::getenv("BF_ROUNDS");
  // Without the variable there are four rounds. A value that is not a number is read as 0, and
  // then no round is played.
  const int rounds = wanted ? std::atoi(wanted) : 4;
  for (int round = 0; round < rounds; ++round) {
    SCOPED_TRACE(round);
    game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
    game.Seconds(2);
    auto& player = *DataManager::newUserData;
    // Trophies are kept in two places. Both start at 10, so that they can be compared afterwards
    // and a loss would show.
    player.playerArenaData->userArenaDataList[0]->trophyNum = 10;
    player.playerResourcesData->ChangeResourceCount("20004", 10);
    // A day brings so many coins and chests only.
    player.playerCoreData->DailyNoBetGoldEarned = player.playerChestData->userGetBoxCount = 0;
    player.playerChestData->userHasAllBoxdata.clear();
    // With store and slots empty, the one chest of this battle can be counted exactly.
    for (auto& slot : player.playerChestData->userBoxData) slot = nullptr;
    game.Tap("StartBtn");
    ASSERT_TRUE(game.UntilEvent(Events::CloseMatchPanel, 60));
    // Every third round is lost: of the default four, rounds 0, 1 and 3 are won and round 2 is
    // not.
    const bool wins = round % 3 != 2;
    const std::vector<int> before = owned();
    // The second argument is true in rounds 4, 9 and so on, which only a longer run reaches.
    BattleGameManager::Instance().GameEnd(wins, round % 5 == 4);
    // Taken before another frame has run, so everything the battle brings must already be booked
    // when GameEnd returns, not when the result is shown.
    const std::vector<int> after = owned();
    EXPECT_EQ(after[0], before[0] + wins);
    EXPECT_EQ(after[2], 1) << "the chest";
    EXPECT_EQ(after[3] > before[3], wins);
    EXPECT_GE(after[3], before[3]) << "a defeat within ten seconds costs no trophies";
    EXPECT_EQ(after[3], after[4]);
    EXPECT_EQ(after[5] > before[5], wins);
    EXPECT_GT(after[6], before[6]);
    // Leaves at a different moment in each round: after 0, 37, 74 and 111 frames, then 3, as 148
    // wraps at 145. In round 0 the game is killed straight after the battle's end, so by then the
    // records must already be safely stored.
    game.Frames(round * 37 % 145);
    round % 2 ? game.Restart() : game.Crash();
    // Equal in all eight values: nothing lost by leaving early and nothing given again at the next
    // start. The streak and the balance of 20008 are checked only here.
    EXPECT_EQ(owned(), after) << (round % 2 ? "closed" : "killed");
  }
}

// Under either talent system, and either way of walking, the opponent knows how to win.
TEST(BattleRun, WhoeverOnlyLooksOnLoses) {
  for (const char* rules : {R"("PerformanceImproveV1": 1, "BattleOverhaulV1": 1)", R"("PerformanceImproveV1": 1)",
                            R"("BattleOverhaulV1": 1)", R"("UnitsCountLimit": 1)"}) {
    SCOPED_TRACE(rules);
    GameRun game;
    // Each set of rules is completed to one JSON object with the new art switched on. The game is
    // new for each set, so no battle carries over into the next.
    const kit::Flags flags(std::string(R"({"ArtVisualV1": 1, )") + rules + "}");
    game.Play();
    game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
    game.Seconds(2);
    game.Tap("StartBtn");
    // The player gives no orders at all. The battle has to end within 400 seconds, by the
    // opponent's attack or by the clock.
    ASSERT_TRUE(game.UntilEvent(Events::GameEnd, 400));
    EXPECT_FALSE(BattleGameManager::Instance().isVictory);
    // A defeat alone could have other reasons; more than two opened tiles show that the opponent
    // was really playing.
    EXPECT_GT(GameModule::AIBehaviourManager::Instance().openHexCount, 2);
    game.Until([&] { return game.Shows("TxtSure"); }, 30, "the result");
  }
}

}  // namespace
