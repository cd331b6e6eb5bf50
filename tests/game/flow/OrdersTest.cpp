// Whatever is done to a battle can be done again, with the same outcome.
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/StagePainter.h"
#include "engine/ui/Panels.h"
#include "game/battle/board/MainCamera.h"
#include "game/battle/flow/BattleOrders.h"
#include "game/battle/flow/GamePanelManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"
#include "tests/game/board/BoardKit.h"

namespace {

using namespace kit;

// Fights one battle twice and compares the outcomes. Fight plays thirty one-second rounds from a
// fixed seed and returns a digest with the orders given. The first run takes tiles by itself
// without a screen; the second gets those orders to repeat and has the interface set up, so
// neither drawing nor panels may change the result.
struct Fought {
  std::string digest;
  std::vector<BattleOrder> orders;
};

// The player takes a tile whenever it can, unless there are orders to repeat.
Fought Fight(bool withScreen, const std::vector<BattleOrder>* orders) {
  BoardWorld world;
  std::unique_ptr<engine::Graphics> graphics;
  if (withScreen) {
    engine::Panels::SetScreen(270, 555);
    if (auto made = engine::Graphics::Offscreen(270, 555)) graphics = std::move(*made);
    BuildMainCamera(*engine::SceneObject::Create("CameraRoot"));
    UIFramework::UIManager::Instance().Init().Forget();
    world.Step();
    GamePanelManager::Instance().Init().Forget();
  }
  // Seeded after the screen is set up, so random numbers drawn during that setup cannot shift the
  // battle's own sequence.
  engine::Dice::Shared().Seed(7);
  if (!world.StartBattle()) throw std::runtime_error("The battle does not begin.");
  if (withScreen) {
    // It takes its time; the battle is the same without it.
    auto intro = UIFramework::UIManager::Instance().GetPanel(BattleGameManager::GetFoundEnemyPanelPath());
    engine::Destroy(&intro.Take()->Object());
  }
  CoreGameManager::Instance().EndMatchIntro();
  if (orders) BattleOrders::Repeat(*orders);
  for (int second = 0; second < 30; ++second) {
    BattleGameManager::Instance().ChangeCoin(20);
    AIBehaviourManager::Instance().ChangeCoin(20);
    for (const auto& hex : world.Board().StayHexes(false)) {
      // While orders are being repeated the loop gives none itself, or they would be given twice.
      // Otherwise it takes at most one tile a second.
      if (orders || !hex->canOpen || hex->price > BattleGameManager::Instance().hasCoin) continue;
      BattleOrders::Give({.what = "OpenHex", .place = hex->Center()});
      break;
    }
    world.Seconds(1);
    // Also skipped when a screen was wanted but no offscreen graphics could be made.
    if (!graphics) continue;
    engine::DrawList list;
    engine::StagePainter::PaintAll(list);
    graphics->Begin({});
    graphics->Draw(list);
    graphics->End();
  }
  return {BattleDigest(), BattleOrders::Given()};
}

TEST(Orders, TheSameOrdersFightTheSameBattle) {
  ASSERT_TRUE(BoardWorld::Open());
  const Fought first = Fight(false, nullptr);
  // Without these minimums two nearly idle battles would compare equal and prove little.
  EXPECT_GT(std::ranges::count(first.orders, false, &BattleOrder::isEnemy), 5);
  EXPECT_GE(std::ranges::count(first.orders, true, &BattleOrder::isEnemy), 2);
  const Fought second = Fight(true, &first.orders);
  EXPECT_EQ(second.orders, first.orders);
  EXPECT_EQ(second.digest, first.digest);
}

}  // namespace
