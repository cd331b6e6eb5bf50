// Talents that work on friends, on their owner, and on what is left behind.
#include <gtest/gtest.h>

#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3LinkRedirectService.h"
#include "tests/game/talents/TalentKit.h"

namespace {

using namespace kit;

class TalentCompany : public testing::Test {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }
  static void Tick(EntityBase* owner, float seconds = 0.5f) {
    for (float passed = 0; passed < seconds; passed += 0.5f) {
      BoardWorld::Step();
      TalentWorld::Publish(owner, {.type = CombatEventType::OnTick, .deltaTime = 0.5f});
    }
  }
  TalentWorld world;
};

TEST_F(TalentCompany, AurasGiveBackWhatTheyRaised) {
  RoleBehaviour* friendly = world.Spawn("1003", false, {0.5f, 0, 0});
  const float speed = friendly->bornSpeed;
  RoleBehaviour* drummer = world.With({"300321"});
  Tick(drummer);
  EXPECT_FLOAT_EQ(friendly->bornSpeed, speed * 1.08f);
  Tick(drummer);
  EXPECT_FLOAT_EQ(friendly->bornSpeed, speed * 1.08f) << "once";
  friendly->Object().SetPosition({4, 0, 0});
  Tick(drummer);
  EXPECT_FLOAT_EQ(friendly->bornSpeed, speed) << "out of reach";
  friendly->Object().SetPosition({0.5f, 0, 0});
  Tick(drummer);
  friendly->isDead = true;
  Tick(drummer);
  EXPECT_FLOAT_EQ(friendly->bornSpeed, speed) << "an undead that fell, and will rise";
  friendly->isDead = false;
  Tick(drummer);
  UnitSpawner::Recycle(*drummer);
  EXPECT_FLOAT_EQ(friendly->bornSpeed, speed) << "the drummer is gone";
}

TEST_F(TalentCompany, GuardiansTakeTheirShareOnce) {
  RoleBehaviour *one = world.With({}), *other = world.With({}, "1002", {1, 0, 0});
  TalentV3LinkRedirectService::Link(*one, 2, 0.3f, 0);
  TalentV3LinkRedirectService::Link(*other, 2, 0.25f, 0);
  one->PropertyTemp->hp = other->PropertyTemp->hp = 100;
  other->Wound({.damage = 10});
  EXPECT_EQ(other->Hp(), 93);
  EXPECT_EQ(one->Hp(), 97) << "what comes from the other does not go back";
  one->Wound({.damage = 10});
  EXPECT_EQ(one->Hp(), 89) << "halves go to the even number";
  TalentV3LinkRedirectService::Unlink(*one);
  other->Wound({.damage = 10});
  EXPECT_EQ(other->Hp(), 81);
}

TEST_F(TalentCompany, EffectsAreFoundByNameHoweverItIsWritten) {
  EXPECT_TRUE(TalentV3EffectRegistry::Find(" chanceapplystun "));
  EXPECT_EQ(TargetFilterOf("Ally_Race-Undead "), TargetFilter::AllyRaceUndead);
  EXPECT_EQ(TargetFilterOf("Elves"), TargetFilter::Nobody);
}

}  // namespace
