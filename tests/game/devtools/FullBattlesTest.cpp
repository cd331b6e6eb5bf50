// Battles full of units, as developers turn them on.
#include <gtest/gtest.h>
#include <unistd.h>

#include <utility>

#include "engine/platform/Program.h"
#include "engine/storage/Files.h"
#include "engine/storage/Settings.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/BattleRecord.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/CheatManager.h"
#include "game/devtools/cheats/DeveloperActions.h"
#include "game/startup/SceneParts.h"
#include "tests/game/board/BoardWorld.h"

namespace GameModule {
namespace {

class FullBattles : public testing::Test {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(kit::BoardWorld::Open()); }
  FullBattles() { engine::Program::SetDevelopment(true); }
  // The cheats, the development switch and the settings outlive the fixture, so each is put back
  // here. Otherwise the next test would start in a crowded battle.
  ~FullBattles() override {
    CheatManager::Instance().SetHighPressureScene(false);
    CheatManager::Instance().SetConfiguredCardsTestScene(false);
    engine::Program::SetDevelopment(false);
    engine::Settings::Shared().DeleteAll();
  }
  static int Units() {
    return BattleRegistry::Instance().Roles(false).Count() + BattleRegistry::Instance().Roles(true).Count();
  }
  static int Barracks() {
    int count = 0;
    for (const bool isEnemy : {false, true}) {
      auto& buildings = BattleRegistry::Instance().Architectures(isEnemy);
      for (int i = 0; i < buildings.Count(); ++i) {
        // An empty roleID or "0" marks a building that sends no units, such as a tower or a mine.
        const std::string& unit = buildings[i]->PropertyTemp->roleID;
        count += !unit.empty() && unit != "0";
      }
    }
    return count;
  }

  kit::BoardWorld world;
};

TEST_F(FullBattles, UnderPressureBarracksSendTenASecondAndNobodyDies) {
  CheatManager::Instance().SetHighPressureScene(true);
  ASSERT_TRUE(world.StartBattle());
  SampleScenes::BuildOnLand(5);
  const int barracks = Barracks();
  // The expected number below is a multiple of this one, so a land without barracks would let the
  // test pass without showing anything.
  ASSERT_GT(barracks, 2);
  const int before = Units();
  constexpr int kSeconds = 10;
  world.Seconds(kSeconds);
  // Each barracks may be off by one second's output. With 3 of them that is 300 units, give or
  // take 30.
  EXPECT_NEAR(Units() - before, barracks * kSeconds * 10, barracks * 10);
  const int all = Units();
  // Even a direct order to die has to leave the number of units unchanged in this mode.
  BattleRegistry::Instance().Roles(true)[0]->ImmediateDead();
  EXPECT_EQ(Units(), all);
}

TEST_F(FullBattles, AHundredUnitsOfTheDeckStandOnThePlayersLand) {
  CheatManager::Instance().SetConfiguredCardsTestScene(true);
  // The parts of the scene have to exist, and have had a step, before the battle starts.
  for (const auto& [name, make] : CoreModule::SceneParts::All()) make();
  world.Step();
  ASSERT_TRUE(world.StartBattle());
  world.Seconds(0.5);
  auto& own = BattleRegistry::Instance().Roles(false);
  EXPECT_EQ(own.Count(), CheatManager::ConfiguredCardsTestSceneSpawnCount);
  // The units stand in the registry but take no places from the spawn limit, so the hundred don't
  // block it.
  EXPECT_EQ(SpawnLimits::Instance().RoleCount(false), 0);
  EXPECT_EQ(BattleRegistry::Instance().Roles(true).Count(), 0);
  // Some have begun to walk.
  int atHome = 0;
  // The result is dereferenced at once, so each unit has to stand on some hex. Those on a hex that
  // isn't the enemy's are counted.
  for (int i = 0; i < own.Count(); ++i) atHome += !HexManager::TryGetOccupancyHexAt(own[i]->Place())->isEnemyHex;
  EXPECT_GT(atHome, 80);
}

// What a developer does to a battle is not in its record; what he does outside of one leaves the last record alone.
TEST_F(FullBattles, ABentBattleLeavesNoRecord) {
  // The path carries the process id, so that two runs in the same temporary folder don't see each
  // other's record.
  BattleRecord::file = testing::TempDir() + "/battle" + std::to_string(getpid()) + ".json";
  const auto isKept = [] {
    // Waits for file work that is still going on; without it Exists could answer before the record
    // is written or deleted.
    engine::Files::Finish();
    return engine::Files::Exists(BattleRecord::file);
  };
  // Four ways to bend a battle: a mode set directly and three developer actions. They capture
  // nothing, so they fit into plain function pointers.
  void (*const bends[])() = {[] { BattleModes::Blessings = true; }, [] { DeveloperActions::Run("GameSpeed+1"); },
                             [] { DeveloperActions::Run("Add Coin +5000"); },
                             [] { DeveloperActions::Run("GoldCardTest"); }};
  for (std::size_t i = 0; i < std::size(bends); ++i) {
    SCOPED_TRACE(i);
    ASSERT_TRUE(world.StartBattle());
    world.Step();
    // The record has to exist before the bend. Otherwise its absence a step later would prove
    // nothing.
    EXPECT_TRUE(isKept());
    bends[i]();
    world.Step();
    EXPECT_FALSE(isKept());
    // The modes and the time scale outlive the battle. Left on, they would bend the next round's
    // battle from its start, and its record would be missing before its own bend is tried.
    BattleModes::Blessings = CoreGameManager::goldCardTest = false;
    engine::Clock::SetTimeScale(1);
    EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::OnGameOver);
  }
  ASSERT_TRUE(world.StartBattle());
  world.Step();
  // The same bends, but after the battle is over: now the finished record has to stay.
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::OnGameOver);
  for (const auto bend : bends) bend();
  EXPECT_TRUE(isKept());
  // The exchange below hands the path to Delete and leaves BattleRecord::file empty, so later
  // battles don't write to this place.
  BattleModes::Blessings = CoreGameManager::goldCardTest = false;
  (void)engine::Files::Delete(std::exchange(BattleRecord::file, {}));
}

}  // namespace
}  // namespace GameModule
