// The viewer's march on boards with holes, where walls stand at the brink too.
#include "game/battle/units/RoleBehaviour.h"
#include "game/devtools/UnitMarch.h"
#include "tests/game/board/BoardKit.h"
#include "tests/game/pathfinding/Crossings.h"

namespace {

using namespace kit;

TEST(RealMarch, NobodyCrossesALivingEnemyWall) {
  ASSERT_TRUE(BoardWorld::Open());
  Wayfinch::TutorialManager::Instance().completeSteps.emplace("1008");
  for (const char* arena : {"1002", "1007", "1015"}) {
    CoreGameManager::NowPlayEdArenaID = arena;
    engine::Clock::Reset();
    // The same seed and a fresh clock for each arena make a march repeatable.
    engine::Dice::Shared().Seed(1);
    const auto march = UnitMarch::Begin(200);
    ASSERT_TRUE(march) << march.Error();
    Crossings crossings;
    // Fetched once, before the first frame: the index is what tells Crossings which unit it
    // follows, so the order must not change.
    const auto units = (*march)->Object().Children();
    for (int frame = 0; frame < 30 * 60; ++frame) {
      BoardWorld::Step();
      for (std::size_t i = 0; i < units.size(); ++i) {
        const bool isEnemy = units[i]->Get<RoleBehaviour>()->isEnemy;
        crossings.Note(i, units[i]->Position(), isEnemy ? HexMoveCamp::Enemy : HexMoveCamp::Player);
      }
    }
    EXPECT_EQ(crossings.count, 0) << arena;
    // Without this, a march in which nobody moves would pass as well.
    EXPECT_GT((*march)->arrivals, 50);
    // The battle is switched off and the scene emptied before the next arena begins. The arena and
    // the tutorial steps are put back after the last one, as other tests share them.
    CoreGameManager::Gaming = false;
    engine::Scene::Clear();
  }
  CoreGameManager::NowPlayEdArenaID = "1001";
  Wayfinch::TutorialManager::Instance().completeSteps.clear();
}

}  // namespace
