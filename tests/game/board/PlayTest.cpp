// The whole program, from its start to the first tile and back to the lobby.
#include "engine/scene/Scene.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "tests/kit/GameRun.h"

namespace {

using namespace GameModule;

void Start(GameRun& run) {
  ASSERT_TRUE(run.Until([&] { return run.Shows("PvP/StartBtn"); }));
  run.Seconds(1);
  run.Tap("PvP/StartBtn");
  ASSERT_TRUE(run.Until([] { return CoreGameManager::Gaming; }));
}

TEST(Play, TheWayLeadsFromTheLoadingScreenThroughABattle) {
  GameRun run;
  run.Play();
  Start(run);
  run.Seconds(1);

  const auto coins = [&] { return std::stoi(run.Text("CoinBG/TxtCoinNum")); };
  HexBehaviour* hex = HexManager::TryGetHexAt({1.73f, 0, -7});
  ASSERT_TRUE(hex && hex->canOpen);
  const int before = coins();
  const engine::Vec3 pixel = CameraManager::Instance().MainCamera()->WorldToScreenPoint(hex->Center());
  run.TapAt(pixel.x, pixel.y);
  run.Seconds(1);
  EXPECT_TRUE(hex->isOpened);
  EXPECT_EQ(coins(), before - hex->price);

  EXPECT_EQ(run.Text("TxtTime"), BattleGameManager::Instance().TimeString());
  BattleGameManager::Instance().GameEnd(true, false);
  ASSERT_TRUE(run.UntilEvent(StrConstants::Events::OnGameOver));
  run.Seconds(1);
  EXPECT_FALSE(run.Shows("TxtTime"));

  // The player starts again out of a battle, as the loading screen offers.
  Start(run);
  engine::Scene::Load();
  run.Frames(2);
  EXPECT_TRUE(run.Shows("LoadingPanel"));
  Start(run);
  hex = HexManager::TryGetHexAt({1.73f, 0, -7});
  ASSERT_TRUE(hex && hex->canOpen);
  const auto& board = BattleGameSceneManager::Instance();
  EXPECT_EQ(board.HexCount(false), board.HexCount(true));
}

}  // namespace
