// The whole program, from its start to the first tile.
#include "engine/scene/Scene.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArenaInfo.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "tests/kit/GameRun.h"

namespace {

using namespace GameModule;

TEST(Play, TheWayLeadsFromTheLoadingScreenOntoABoard) {
  GameRun run;
  run.Play();
  // Used for both starts. An ASSERT leaves only this lambda, which must therefore return nothing.
  const auto start = [&] {
    ASSERT_TRUE(run.Until([&] { return run.Shows("NewMainReadyPanel/PvP/StartBtn"); }));
    run.Seconds(1);
    run.Tap("NewMainReadyPanel/PvP/StartBtn");
    ASSERT_TRUE(run.Until([] { return BattleGameManager::Instance().isCountDowning; }));
  };
  start();
  run.Seconds(1);

  // Read from the label on the screen and not from the manager, so the display is tested too.
  const auto coins = [&] { return std::stoi(run.Text("CoinBG/TxtCoinNum")); };
  HexBehaviour* hex = HexManager::TryGetHexAt({1.73f, 0, -7});
  ASSERT_TRUE(hex && hex->canOpen);
  // Pays for the tile whatever the player had. Two frames pass so that the label shows the gift
  // before it is read, and the later difference is the price alone.
  BattleGameManager::Instance().ChangeCoin(hex->price);
  run.Frames(2);
  const int before = coins();
  const engine::Vec3 pixel = CameraManager::Instance().MainCamera()->WorldToScreenPoint(hex->Center());
  run.TapAt(pixel.x, pixel.y);
  // The card must be there 0.8 seconds after the tap and gone one second later, so both waits
  // matter.
  run.Seconds(0.8);
  EXPECT_TRUE(hex->isOpened);
  EXPECT_TRUE(run.Shows("DownCardUI"));
  run.Seconds(1);
  EXPECT_FALSE(run.Shows("DownCardUI"));
  EXPECT_EQ(coins(), before - hex->price);

  // The player starts again out of the battle, as the loading screen offers.
  engine::Scene::Load();
  run.Frames(2);
  EXPECT_TRUE(run.Shows("LoadingPanel"));
  start();
  // Looked up again, because the earlier pointer belongs to the scene that was replaced.
  hex = HexManager::TryGetHexAt({1.73f, 0, -7});
  ASSERT_TRUE(hex && hex->canOpen);
  const auto& board = BattleGameSceneManager::Instance();
  // Both sides hold equally many tiles on a fresh board.
  EXPECT_EQ(board.HexCount(false), board.HexCount(true));
}

TEST(Play, TheLobbyShowsWhatABattleBrought) {
  GameRun run;
  run.Play();
  ASSERT_TRUE(run.Until([&] { return run.Shows("NewMainReadyPanel/PvP/StartBtn"); }));
  run.Seconds(1);
  const auto coins = [] { return UserResourcesManager::Instance().OutSideCoin(); };
  const engine::BigInt before = coins();
  const auto& arena = DataModule::DataManager::GlobalInfo->arenaInfos[0];
  // The expected label after so many wins. With a reward of 30 and a requirement of 100 it would
  // read "0/100", "30/100" and "60/100", so trophies must add up from battle to battle.
  const auto after = [&](int battles) {
    return std::to_string(battles * arena.trophyReward) + "/" + std::to_string(arena.completeTrophyRequire);
  };
  EXPECT_EQ(run.Text("ArenaInfoProgress/TrophyBG/TxtProgress"), after(0));
  for (const std::string& trophies : {after(1), after(2)}) {
    run.Tap("NewMainReadyPanel/PvP/StartBtn");
    ASSERT_TRUE(run.Until([] { return CoreGameManager::Gaming; }));
    EXPECT_FALSE(run.Shows("NewMainReadyPanel/PvP/StartBtn"));
    run.Seconds(1);
    // Ends the battle at once instead of playing it out; the result panel must follow by itself.
    BattleGameManager::Instance().GameEnd(true, false);
    ASSERT_TRUE(run.Until([&] { return run.Shows("NewBattleResultPanel/BtnSure"); }));
    run.Seconds(1);
    run.TapAt(540, 130);
    ASSERT_TRUE(run.Until([&] { return run.Shows("NewMainReadyPanel/PvP/StartBtn"); }));
    // The label is read only after this wait and once the lobby is reached, since something may
    // still cover it.
    run.Seconds(4);
    // The first one brings a level.
    ASSERT_TRUE(run.ReachLobby());
    EXPECT_EQ(run.Text("ArenaInfoProgress/TrophyBG/TxtProgress"), trophies);
  }
  EXPECT_GT(coins(), before);
}

}  // namespace
