#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "game/data/records/PlayerCardData.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "tests/game/units/UnitKit.h"
#include "tests/kit/Flags.h"

namespace {

using namespace kit;

class Units : public testing::Test {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }
};

TEST_F(Units, WalkToTheirTargetAndStrikeIt) {
  UnitWorld world;
  RoleBehaviour* swordsman = world.Spawn("1005", false, {0, 0, -4});
  RoleBehaviour* archer = world.Spawn("1004", false, {1.73f, 0, -4});
  ASSERT_TRUE(swordsman && archer);
  EXPECT_EQ(swordsman->_instanceID, 1);
  world.Seconds(12);
  EXPECT_GT(world.PostOf(true).hits, 4);
  EXPECT_LE(Distance(swordsman->Place(), world.PostOf(true).Place()), swordsman->PropertyTemp->atkRange + 0.01f);
  EXPECT_GT(Distance(archer->Place(), world.PostOf(true).Place()), 3);
  EXPECT_EQ(world.PostOf(false).hits, 0);
}

TEST_F(Units, FightUntilOneSideIsLeft) {
  UnitWorld world;
  for (int i = 0; i < 6; ++i) {
    world.Spawn("1005", false, {(i - 3) * 0.8f, 0, -2});
    world.Spawn("1005", true, {(i - 3) * 0.8f, 0, 2}, 3);
  }
  auto& registry = BattleRegistry::Instance();
  const int coins = BattleGameManager::Instance().hasCoin;
  world.Seconds(40);
  EXPECT_EQ(registry.Roles(false).Count(), 0);
  const int left = registry.Roles(true).Count();
  EXPECT_GT(left, 0);
  EXPECT_EQ(BattleGameManager::Instance().hasCoin - coins, 6 - left);
}

TEST_F(Units, StayStunnedForAllTheirStuns) {
  for (const char* mover : {"{}", R"({"PerformanceImproveV1": 1})"}) {
    const Flags flags(mover);
    UnitWorld world;
    RoleBehaviour* unit = world.Spawn("1005", false, {});
    unit->Dizzy(1);
    unit->Dizzy(2);
    world.Seconds(2.9);
    EXPECT_TRUE(unit->isDizzy) << mover;
    world.Seconds(0.2);
    EXPECT_FALSE(unit->isDizzy) << mover;
  }
}

TEST_F(Units, ShareABlowWithWhomTheyAreLinkedTo) {
  UnitWorld world;
  RoleBehaviour* units[3];
  for (int i = 0; i < 3; ++i) {
    units[i] = world.Spawn("1002", false, {static_cast<float>(i) * 3, 0, -4});
    units[i]->PropertyTemp->missObb = 0;
    if (i > 0) units[0]->LinkPact(*units[i], 0.5f);
  }
  const auto lost = [&](int i) { return units[i]->MaxHp() - units[i]->Hp(); };
  units[0]->Wound({.damage = 10});
  EXPECT_EQ(lost(0), 3);
  EXPECT_EQ(lost(1), 5);
  EXPECT_EQ(lost(2), 2);
  units[0]->AddShield(10, false);
  units[0]->Wound({.damage = 10, .burnsToSkeleton = true});
  EXPECT_EQ(lost(0), 3);
  EXPECT_EQ(units[0]->ShieldValue, 7);
}

// At full health, and as a newcomer to all lists.
TEST_F(Units, OfManyUndeadOneRises) {
  UnitWorld world;
  DataModule::DataManager::newUserData->playerCardData->GetBattleCardIDList() = {1003, 1016, 1017, 1020};
  EquipCardInfoManager::Instance().Init().Forget();
  auto& registry = BattleRegistry::Instance();
  for (int i = 0; i < 60; ++i) {
    RoleBehaviour* skeleton = world.Spawn("1003", false, {0, 0, -6});
    const int number = skeleton->_instanceID;
    skeleton->Wound({.damage = 100000});
    EXPECT_EQ(registry.Roles(false).Count(), 0);
    EXPECT_FALSE(skeleton->CurrentHex());
    world.Seconds(2);
    if (registry.Roles(false).Count() == 0) continue;
    EXPECT_EQ(registry.Roles(false)[0], skeleton);
    EXPECT_NE(skeleton->_instanceID, number);
    EXPECT_EQ(skeleton->Hp(), skeleton->MaxHp());
    EXPECT_TRUE(skeleton->CurrentHex());
    return;
  }
  FAIL() << "nobody";
}

// Coins, units with their places and health, and what would be rolled next.
std::string Fight() {
  UnitWorld world;
  for (int i = 0; i < 10; ++i) {
    for (const bool isEnemy : {false, true}) {
      const char* cards[] = {"1005", "1004", "1003"};
      world.Spawn(cards[i % 3], isEnemy, {(i - 5) * 0.7f, 0, isEnemy ? 5.f : -5.f});
    }
  }
  world.Seconds(15);
  std::string state = std::to_string(BattleGameManager::Instance().hasCoin);
  for (const bool isEnemy : {false, true}) {
    auto& units = BattleRegistry::Instance().Roles(isEnemy);
    for (int i = 0; i < units.Count(); ++i) {
      const auto place = units[i]->Place();
      state +=
          engine::Format("\n{0} {1} {2} {3} {4}", units[i]->_instanceID, units[i]->Hp(), place.x, place.y, place.z);
    }
  }
  return state + "\n" + std::to_string(engine::Dice::Shared().Range(0, 1000000));
}

TEST_F(Units, TheSameSeedFightsTheSameBattle) {
  const std::string first = Fight();
  // Whatever else the program has made meanwhile.
  for (int i = 0; i < 100; ++i) engine::Destroy(engine::SceneObject::Create("Anything"));
  EXPECT_EQ(Fight(), first);
}

}  // namespace
