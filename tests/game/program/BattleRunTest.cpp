// A battle as a player comes through it: from the lobby to the chest that it brings.
#include <gtest/gtest.h>

#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/data/DataManager.h"
#include "game/data/PlayerRecords.h"
#include "game/meta/progression/BoxManager.h"
#include "tests/kit/GameRun.h"

namespace {

using GameModule::BattleGameManager;
using GameModule::CoreGameManager;
using StrConstants::Events;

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
  EXPECT_FALSE(BattleGameManager::Instance().isCountDowning) << "the clock waits for the intro";
  ASSERT_TRUE(game.UntilEvent(Events::CloseMatchPanel, 30));
  game.Seconds(8);
  EXPECT_TRUE(BattleGameManager::Instance().isCountDowning);
  EXPECT_TRUE(game.Shows("TxtCoinNum"));
  game.Tap("BtnSendEmojis");
  game.Seconds(0.5);
  game.Tap("BtnEmojisLaugh");
  game.Seconds(1);

  BattleGameManager::Instance().GameEnd(true, false);
  game.Until([&] { return game.Shows("TxtSure"); }, 30, "the result");
  game.Seconds(1);
  const auto chests = player.playerChestData->userBoxData.size() + player.playerChestData->userHasAllBoxdata.size();
  EXPECT_GT(chests, 0u);
  game.TapAt(540, 130);
  game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
  game.Seconds(4);

  // It goes into a place, and opens after its time, or for gems, whichever kind it is.
  player.playerResourcesData->ChangeResourceCount("20006", 10000);
  game.Tap("ImgBoxBg1");
  game.Seconds(1);
  game.Tap("BtnUnlock");
  game.Seconds(2);
  game.Tap("NewBoxItem");
  game.Seconds(1);
  game.Tap("BtnFeeDiamondToUnLock");
  game.Until([&] { return game.Shows("BtnSkip"); }, 10, "the chest");
  game.Tap("OpenBoxAnimationPanel/BG");
  game.Seconds(3);
  game.Tap("OpenBoxAnimationPanel/BG");
  game.Seconds(1);
  EXPECT_FALSE(player.playerChestData->userBoxData[0]);
}

}  // namespace
