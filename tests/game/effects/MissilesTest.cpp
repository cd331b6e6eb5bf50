// What flies, where it lands, and whom it hits there.
#include <gtest/gtest.h>

#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/effects/CatapultsBulletBehaviour.h"
#include "game/battle/effects/DragonKnightBulletBahaviour.h"
#include "game/battle/effects/HelicopterBulletBehaviour.h"
#include "game/battle/effects/IceDragonBulletBehaviour.h"
#include "game/battle/effects/RangerBulletBehaviour.h"
#include "tests/game/units/UnitKit.h"

namespace {

using namespace kit;
using engine::Vec3;

// Launches missiles at dazed units, lets time pass and reads the damage as health lost. The
// constructor steps the world until one missile template is loaded, and the tests hand that
// template to BulletBehaviour::Launch or LaunchAs together with a Shot made by At. Nothing is
// healed between shots, so the losses of a unit add up through a test, and later expectations
// include earlier hits.
class Missiles : public testing::Test {
 protected:
  Missiles() {
    auto loading = UnitSpawner::LoadMissile("1003", false);
    while (!loading.Done()) world.Step();
    arrow = loading.Take();
  }
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }

  // Health and its maximum are set alike, so Lost begins at 0, and 100000 is far more than the
  // shots here take.
  RoleBehaviour& Target(Vec3 place, std::string_view card = "1002", bool isEnemy = true) {
    RoleBehaviour* unit = world.Spawn(card, isEnemy, place);
    unit->PropertyTemp->hp = unit->PropertyTemp->maxHp = 100000;
    unit->PropertyTemp->missObb = 0;
    unit->Dizzy(1000);
    return *unit;
  }
  static int Lost(const EntityBase& entity) { return entity.MaxHp() - entity.Hp(); }
  static Shot At(EntityBase& target, int attack) { return {.target = &target, .attack = attack}; }

  // Declared before arrow, so it is ready when the constructor steps it and is destroyed after the
  // template.
  UnitWorld world;
  AssetsModule::Template arrow;
};

TEST_F(Missiles, FollowTheirTargetAtTheirSpeed) {
  RoleBehaviour& unit = Target({0, 0, 5});
  int landed = 0;
  BulletBehaviour* plain = BulletBehaviour::Launch(arrow, {}, At(unit, 10));
  plain->AddCallBack([&] { ++landed; });
  Shot magic = At(unit, 100);
  magic.isEffBullet = true;
  BulletBehaviour::Launch(arrow, {}, magic);
  BattleGameManager::Instance().SetGamePaused(true);
  world.Seconds(1);
  EXPECT_EQ(Lost(unit), 0);
  BattleGameManager::Instance().SetGamePaused(false);
  // Both fly from the origin to z = 5: the plain one has landed after 0.25 s, the magic one lands
  // between 0.25 and 0.55 s and brings the loss to 10 + 100.
  world.Seconds(0.25);
  EXPECT_EQ(Lost(unit), 10);
  world.Seconds(0.3);
  EXPECT_EQ(Lost(unit), 110);
  EXPECT_EQ(landed, 1);
  // This flight is over, and its object may serve the next launch; a callback left over from here
  // would raise landed to 2.
  plain->AddCallBack([&] { ++landed; });
  BulletBehaviour::Launch(arrow, {}, At(unit, 1));
  world.Seconds(1);
  EXPECT_EQ(landed, 1) << "nothing of an earlier flight is left";

  // Its target's life ends, and the object lives again as somebody else.
  BulletBehaviour::Launch(arrow, {}, At(unit, 10));
  UnitSpawner::Recycle(unit);
  const RoleBehaviour& next = Target({0, 0, 5});
  world.Seconds(0.5);
  EXPECT_EQ(Lost(next), 0);
}

TEST_F(Missiles, WallsStopWhatIsShotAtBuildings) {
  HexBehaviour& hex = *HexManager::TryGetHexAt({0, 0, 4});
  auto* wall = engine::SceneObject::Create("Wall")->Add<StoneWallBehaviour>();
  wall->Object().SetPosition({0, 0, 4});
  wall->InitInfo(100, WallType::Down, true, hex);
  Post& post = world.PostOf(true);
  const auto shoot = [&](EntityBase& target, bool excludeWall) {
    Shot shot = At(target, 10);
    shot.excludeWall = excludeWall;
    BulletBehaviour::Launch(arrow, {}, shot);
    world.Seconds(1);
    // The wall's loss since it was set up, not that of this shot: 10 after the first and still 10
    // after the others means that those passed it.
    return 100 - wall->hp;
  };
  EXPECT_EQ(shoot(post, false), 10);
  EXPECT_EQ(post.hits, 0);
  EXPECT_EQ(shoot(post, true), 10) << "a tower shoots over walls";
  EXPECT_EQ(post.hits, 1);
  RoleBehaviour& behind = Target({0, 0, 6});
  EXPECT_EQ(shoot(behind, false), 10) << "so does whoever aims at a unit";
  EXPECT_EQ(Lost(behind), 10);
}

TEST_F(Missiles, ASwordsmanTurnsThemBack) {
  RoleBehaviour &archer = Target({}, "1003", false), &swordsman = Target({0, 0, 4}, "1005");
  ASSERT_EQ(swordsman.UnitId(), "1004");
  swordsman.SkillNumber = 1;
  int landed = 0;
  Shot shot = At(swordsman, 10);
  shot.fireObj = &archer;
  BulletBehaviour::Launch(arrow, {}, shot)->AddCallBack([&] { ++landed; });
  world.Seconds(1);
  EXPECT_EQ(Lost(swordsman), 0);
  EXPECT_EQ(Lost(archer), 10);
  EXPECT_EQ(landed, 0);

  // It is the other side's now: what was shot by a tower meets the wall before it.
  Post& tower = world.PostOf(false);
  auto* wall = engine::SceneObject::Create("Wall")->Add<StoneWallBehaviour>();
  wall->Object().SetPosition({0, 0, -4});
  wall->InitInfo(100, WallType::Up, false, *HexManager::TryGetHexAt({0, 0, -4}));
  swordsman.SkillNumber = 1;
  shot.fireObj = &tower;
  // Lets the shot pass walls on its way out; once turned back it must meet the wall at z = -4,
  // which goes from 100 to 90, and not the tower.
  shot.excludeWall = true;
  BulletBehaviour::Launch(arrow, {}, shot);
  world.Seconds(2);
  EXPECT_EQ(wall->hp, 90);
  EXPECT_EQ(tower.hits, 0);
}

TEST_F(Missiles, StonesHitHarderFromNearBy) {
  struct Throw {
    float distance, seconds;
    int damage;
  };
  RoleBehaviour &unit = Target({0, 0, 7}), &beside = Target({0.6f, 0, 7}), &apart = Target({1, 0, 7});
  for (const auto& [distance, seconds, damage] : {Throw{1.5f, 0.4f, 28}, {3, 0.6f, 24}, {5, 0.8f, 19}, {7, 1, 15}}) {
    const int before = Lost(unit);
    // For distance 3 the stone starts at z = 4: nothing is lost after 0.55 s, and 24 instead of
    // the plain 15 by 0.65 s.
    BulletBehaviour::LaunchAs<CatapultsBulletBehaviour>(arrow, {0, 0, 7 - distance}, At(unit, 15));
    world.Seconds(seconds - 0.05);
    EXPECT_EQ(Lost(unit), before) << distance;
    world.Seconds(0.1);
    EXPECT_EQ(Lost(unit) - before, damage) << distance;
  }
  // The unit 0.6 aside shares the four throws, 28 + 24 + 19 + 15 = 86, and the one 1 aside gets
  // none of them.
  EXPECT_EQ(Lost(beside), Lost(unit));
  EXPECT_EQ(Lost(apart), 0);
}

TEST_F(Missiles, EachKindHasItsWay) {
  RoleBehaviour &first = Target({0, 0, 3}), &second = Target({0, 0, 4}), &third = Target({0, 0, 5});
  auto* piercing = BulletBehaviour::LaunchAs<RangerBulletBehaviour>(arrow, {}, At(third, 10));
  // Both hits are used up at z = 3 and z = 4, so the unit aimed at gets nothing.
  piercing->maxHitCount = 2;
  world.Seconds(1);
  EXPECT_EQ(Lost(first), 10);
  EXPECT_EQ(Lost(second), 10);
  EXPECT_EQ(Lost(third), 0);

  BulletBehaviour::LaunchAs<HelicopterBulletBehaviour>(arrow, {}, At(third, 25));
  world.Seconds(0.4);
  EXPECT_EQ(Lost(third), 0);
  world.Seconds(0.2);
  EXPECT_EQ(Lost(third), 12);

  auto* ball = BulletBehaviour::LaunchAs<DragonKnightBulletBahaviour>(arrow, {}, At(first, 100));
  // The first unit had lost 10 to the piercing shot; a sure critical hit doubles 100, which makes
  // 210. With a range of 0.05 the unit one step behind keeps its 10.
  ball->critObb = 1;
  ball->explosionRange = 0.05f;
  world.Seconds(0.5);
  EXPECT_EQ(Lost(first), 210);
  EXPECT_EQ(Lost(second), 10);

  BulletBehaviour::LaunchAs<IceDragonBulletBehaviour>(arrow, {}, At(second, 100))->IsFreezeIceBall(2);
  world.Seconds(0.5);
  EXPECT_TRUE(second.isFreeze);
  EXPECT_EQ(Lost(second), 10);
}

}  // namespace
