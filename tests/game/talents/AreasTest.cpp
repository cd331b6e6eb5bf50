// What lies or rains on the ground for a while.
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "game/battle/effects/AlchemistPotion.h"
#include "game/battle/effects/BombBehaviour.h"
#include "game/battle/effects/HellfireBehaviour.h"
#include "game/battle/effects/MeteoriteBehaviour.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "tests/game/talents/TalentKit.h"

namespace {

using namespace kit;
using engine::Vec3;

class BattleAreas : public testing::Test {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }
  // Stands where it is, and has so much health.
  RoleBehaviour* Target(bool isEnemy, Vec3 place) {
    RoleBehaviour* unit = world.Spawn("1002", isEnemy, place);
    unit->PropertyTemp->hp = unit->PropertyTemp->maxHp = 10000;
    unit->PropertyTemp->missObb = 0;
    unit->Dizzy(1000);
    return unit;
  }
  static int Lost(const RoleBehaviour* unit) { return unit->MaxHp() - unit->Hp(); }

  TalentWorld world;
};

TEST_F(BattleAreas, ABombWaitsAndHurtsUnitsOnce) {
  const Hit hit{.damage = 70};
  RoleBehaviour *near = Target(true, {1.5f, 0, 0}), *far = Target(true, {2.5f, 0, 0}), *own = Target(false, {0, 0, 1});
  BombBehaviour::Drop(hit, false, {}, 2).Forget();
  world.Seconds(1.8);
  EXPECT_EQ(Lost(near), 0);
  world.Seconds(1);
  EXPECT_EQ(Lost(near), 70);
  EXPECT_EQ(Lost(far) + Lost(own), 0);

  BombBehaviour::Drop(hit, false, {}, 2).Forget();
  world.Seconds(0.5);
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::GameEnd);
  world.Seconds(3);
  EXPECT_EQ(Lost(near), 70) << "the battle is over";
}

TEST_F(BattleAreas, FireAndMetalFallFromAbove) {
  RoleBehaviour *burnt = Target(true, {0, 0, 6}), *aside = Target(true, {6, 0, 6}), *hit = Target(true, {-6, 0, 0});
  HellfireBehaviour::Call(Hit{.damage = 1}, false, {0, 0, 6}, 3).Forget();
  MeteoriteBehaviour::Drop(Hit{.damage = 500}, false, {-6, 0, 0}).Forget();
  world.Seconds(1.2);
  EXPECT_EQ(Lost(hit), 500);
  world.Seconds(4);
  // 310 balls over a radius of 3, each with one of 1.5.
  EXPECT_GT(Lost(burnt), 50);
  EXPECT_EQ(Lost(aside), 0);
}

TEST_F(BattleAreas, PotionsHealSlowAndPoison) {
  RoleBehaviour *brewer = Target(false, {}), *friendly = Target(false, {0, 0, 4}), *enemy = Target(true, {1, 0, 4});
  brewer->PropertyTemp->attack = 13;
  friendly->PropertyTemp->hp = 9000;
  enemy->SetStat(Stat::MoveSpeed, 2);
  using Area = AlchemistPotionAreaBehaviour;
  Area::Spawn(*brewer, {0, 0, 4}, {PotionType::HealAllies, 2.5f, 2.5f, 0.5f});
  Area::Spawn(*brewer, {0, 0, 4}, {PotionType::DamageEnemies, 2.5f, 3.5f, 0, 0, 0.5f});
  Area::Spawn(*brewer, {0, 0, 4}, {PotionType::SlowEnemies, 2.5f, 3, 0, 30});
  world.Seconds(0.1);
  EXPECT_FLOAT_EQ(enemy->PropertyTemp->moveSpeed, 1.4f);
  world.Seconds(5);
  EXPECT_EQ(friendly->Hp(), 9012) << "two ticks of 6.5";
  EXPECT_EQ(Lost(enemy), 24) << "four of them";
  EXPECT_FLOAT_EQ(enemy->PropertyTemp->moveSpeed, 2);

  bool landed = false;
  auto loading = AlchemistPotionProjectileBehaviour::LoadBottle(false);
  for (int frame = 0; frame < 60 && !loading.Done(); ++frame) world.Step();
  auto* flask =
      BulletBehaviour::LaunchAs<AlchemistPotionProjectileBehaviour>(loading.Take(), {}, {.point = Vec3{0, 0, 5}});
  ASSERT_TRUE(flask);
  flask->AddCallBack([&] { landed = true; });
  world.Seconds(0.4);
  EXPECT_FALSE(landed);
  world.Seconds(0.2);
  EXPECT_TRUE(landed);
}

}  // namespace
