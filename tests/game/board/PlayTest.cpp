// The whole program, from its start to the first tile.
#include <ctime>

#include "engine/scene/Scene.h"
#include "game/backend/services/session/BackendHosts.h"
#include "game/backend/services/session/NakamaManager.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/StartScene.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "server/GameServer.h"
#include "tests/kit/GameRun.h"

namespace {

using namespace GameModule;

TEST(Play, TheWayLeadsFromTheLoadingScreenOntoABoard) {
  GameRun run;
  const server::GameServer server(run.Folder() + "/server.db",
                                  server::Settings{40, [] { return std::time(nullptr); }});
  Zandor::Nakama::Server::BackendHosts::Use(server.Port(), server.ServerKey());
  engine::Scene::SetBuilder(CoreModule::BuildStartScene);
  engine::Scene::Load();
  run.Frames(2);
  ASSERT_TRUE(run.Until([] { return CoreGameManager::Gaming; }));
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

  CoreGameManager::Gaming = false;
  Zandor::Nakama::Managers::NakamaManager::NakamaServer().Dispose();
  engine::Scene::SetBuilder({});
}

}  // namespace
