// What was played can be fought again: from the file that the game keeps of each battle, without screen and server.
#include <filesystem>

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/storage/Files.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/BattleRecord.h"
#include "tests/game/board/BoardKit.h"
#include "tests/kit/Flags.h"
#include "tests/kit/GameRun.h"

namespace {

using namespace kit;

constexpr std::string_view kFile = "battle.json";

// The player takes a tile whenever he can.
void OpenSomething() {
  for (const auto& hex : BattleGameSceneManager::Instance().StayHexes(false)) {
    if (!hex->canOpen || hex->price > BattleGameManager::Instance().hasCoin) continue;
    return BattleOrders::Give({.what = "OpenHex", .place = hex->Center()});
  }
}

TEST(Replay, ABattleOfTheGameIsFoughtAgainToTheLastDigit) {
  // Some are over before.
  int frames = 60 * 70;
  std::string played, kept;
  {
    GameRun game;
    game.Play();
    game.Until([&] { return game.Shows("StartBtn"); }, 20, "the lobby");
    game.Seconds(2);
    game.Tap("StartBtn");
    ASSERT_TRUE(game.UntilEvent(Events::CloseMatchPanel, 60));
    while (BattleOrders::Frame() < frames && CoreGameManager::Gaming) {
      if (BattleOrders::Frame() % 100 == 0) OpenSomething();
      game.Frames(1);
    }
    ASSERT_GT(std::ranges::count(BattleOrders::Given(), false, &BattleOrder::isEnemy), 2);
    frames = BattleOrders::Frame();
    played = BattleDigest();
    engine::Files::Finish();
    kept = engine::Files::Read(kFile).ValueOr("");
  }
  BattleRecord record;
  ASSERT_TRUE(engine::ReadJson(kept, record));
  ASSERT_TRUE(BoardWorld::Open());
  BoardWorld world;
  ASSERT_TRUE(record.Fight(1 / 60.));
  while (BattleOrders::Frame() < frames) world.Step();
  EXPECT_EQ(BattleDigest(), played);
}

// To keep a battle that showed a fault, copy its battle.json into the folder "battles" here.
TEST(Replay, BattlesThatShowedAFaultNowEndWell) {
  ASSERT_TRUE(BoardWorld::Open());
  for (const auto& entry : std::filesystem::directory_iterator(BF_SOURCE_DIR "/tests/game/program/battles")) {
    SCOPED_TRACE(entry.path().filename().string());
    BattleRecord record;
    ASSERT_TRUE(engine::ReadJson(engine::Files::Read(entry.path().string()).ValueOr(""), record));
    BoardWorld world;
    int errors = 0;
    const auto log =
        engine::Log::SetHandler([&](engine::LogLevel level, auto...) { errors += level == engine::LogLevel::Error; });
    EXPECT_TRUE(record.Fight(1 / 60.));
    // Longer than the clock and its overtime.
    for (int second = 0; second < 400 && CoreGameManager::Gaming; ++second) world.Seconds(1);
    engine::Log::SetHandler(log);
    EXPECT_FALSE(CoreGameManager::Gaming);
    EXPECT_EQ(errors, 0);
  }
}

}  // namespace
