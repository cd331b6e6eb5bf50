// What lies or rains on the ground for a while.
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "game/battle/effects/AlchemistPotion.h"
#include "game/battle/effects/BombBehaviour.h"
#include "game/battle/effects/HellfireBehaviour.h"
#include "game/battle/effects/MeteoriteBehaviour.h"
#include "game/battle/units/PandaFireDragonSplitHelper.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "tests/game/talents/TalentKit.h"

namespace {

using namespace kit;
using engine::Vec3;

// Puts units at chosen places, lets something fall, burn or fly there, and reads the result as
// lost health. Whoever stands inside the area on the other side must lose an exact sum, and
// whoever stands outside it or on the own side nothing. Effects start at once but work over time,
// so each check follows a stretch of world.Seconds, often one before the moment and one after it.
class BattleAreas : public testing::Test {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }
  // Stands where it is, and has so much health.
  RoleBehaviour* Target(bool isEnemy, Vec3 place) {
    RoleBehaviour* unit = world.Spawn("1002", isEnemy, place);
    // Both figures get the same number, so that Lost starts from 0.
    unit->PropertyTemp->hp = unit->PropertyTemp->maxHp = 10000;
    unit->PropertyTemp->missObb = 0;
    // Longer than a test lasts, so the unit does not walk out of the area it was put in.
    unit->Dizzy(1000);
    return unit;
  }
  static int Lost(const RoleBehaviour* unit) { return unit->MaxHp() - unit->Hp(); }

  TalentWorld world;
};

TEST_F(BattleAreas, ABombWaitsAndHurtsUnitsOnce) {
  const Hit hit{.damage = 70};
  // From the middle they stand 1.5, 2.5 and 1 away. The own unit is the nearest, so only its side
  // can spare it.
  RoleBehaviour *near = Target(true, {1.5f, 0, 0}), *far = Target(true, {2.5f, 0, 0}), *own = Target(false, {0, 0, 1});
  BombBehaviour::Drop(hit, false, {}, 2).Forget();
  world.Seconds(1.8);
  EXPECT_EQ(Lost(near), 0);
  world.Seconds(1);
  EXPECT_EQ(Lost(near), 70);
  EXPECT_EQ(Lost(far) + Lost(own), 0);

  BombBehaviour::Drop(hit, false, {}, 2).Forget();
  world.Seconds(0.5);
  // The second bomb is still waiting. Had it gone off, the near one would have lost 140.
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
  // It stands 6 from the middle of the fire, and the balls reach no further than 3 + 1.5 = 4.5.
  EXPECT_EQ(Lost(aside), 0);
}

TEST_F(BattleAreas, PotionsHealSlowAndPoison) {
  RoleBehaviour *brewer = Target(false, {}), *friendly = Target(false, {0, 0, 4}), *enemy = Target(true, {1, 0, 4});
  // The brewer leaves the board before the first area is there, so the areas must live on the kept
  // blow alone.
  const KeptHit blow(brewer->BlowOf(13));
  UnitSpawner::Recycle(*brewer);
  // A thousand short of full, so that the healing has room.
  friendly->PropertyTemp->hp = 9000;
  enemy->SetStat(Stat::MoveSpeed, 2);
  using Area = AlchemistPotionAreaBehaviour;
  Area::Spawn(blow, false, {0, 0, 4}, {PotionType::HealAllies, 2.5f, 2.5f, 0.5f});
  Area::Spawn(blow, false, {0, 0, 4}, {PotionType::DamageEnemies, 2.5f, 3.5f, 0, 0, 0.5f});
  Area::Spawn(blow, false, {0, 0, 4}, {PotionType::SlowEnemies, 2.5f, 3, 0, 30});
  world.Seconds(0.1);
  EXPECT_FLOAT_EQ(enemy->PropertyTemp->moveSpeed, 1.4f);
  world.Seconds(5);
  // Each tick becomes a whole number by itself: 6.5 counts as 6, so two give 12 and not 13, and
  // the four on the enemy 24 and not 26.
  EXPECT_EQ(friendly->Hp(), 9012) << "two ticks of 6.5";
  EXPECT_EQ(Lost(enemy), 24) << "four of them";
  EXPECT_FLOAT_EQ(enemy->PropertyTemp->moveSpeed, 2);

  bool landed = false;
  auto loading = AlchemistPotionProjectileBehaviour::LoadBottle(false);
  // The bottle loads while frames pass, so the world steps until it is there, at most 60 times.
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

TEST_F(BattleAreas, DragonsFlyToTheStrongestThatStandApart) {
  RoleBehaviour* panda = Target(false, {0, 0, -6});
  std::vector<RoleBehaviour*> enemies;
  for (const float z : {-5.f, -4.5f, -2.f, 2.f, 3.f}) enemies.push_back(Target(true, {0, 0, z}));
  const PandaFireDragonSplitHelper split{.ExplosionDamage = 100, .ExplosionRadius = 0.3f, .ReappearScatterRadius = 0};
  ASSERT_TRUE(split.Execute(*panda));
  world.Seconds(0.2);
  // While the dragons fly the panda is far below the board, and the wound of the next line must
  // cost it nothing.
  EXPECT_LT(panda->Place().y, -100);
  panda->Wound({.damage = 50});
  world.Seconds(0.8);
  // The second stands 0.5 from the first and the fifth 1 from the fourth, so both are passed over,
  // and a radius of 0.3 does not reach them either.
  const std::vector<int> lost{100, 0, 100, 100, 0};
  for (std::size_t i = 0; i < lost.size(); ++i) EXPECT_EQ(Lost(enemies[i]), lost[i]) << i;
  EXPECT_EQ(Lost(panda), 0);
  EXPECT_FALSE(panda->Skilling || panda->StealthIng || panda->isInvincible);
  EXPECT_GT(panda->Place().z, -5.5f);
}

}  // namespace
