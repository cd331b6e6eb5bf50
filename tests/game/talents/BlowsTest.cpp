// Talents that go with blows.
#include <gtest/gtest.h>

#include "tests/game/talents/TalentKit.h"

namespace {

using namespace kit;

// Follows talents whose effect depends on the target or on the blows before. BlowAt gives the
// damage that a blow comes to, and Hits reports a hit to the talents; some of them count with the
// first call alone, others need the second. The last test uses neither and lets a unit strike by
// itself.
class TalentBlows : public testing::Test {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }
  TalentWorld world;
};

TEST_F(TalentBlows, GrowByWhomTheyMeet) {
  RoleBehaviour* axe = world.With({"10001", "10041"});
  EntityBase& building = world.PostOf(true);
  EntityBase *undead = world.Spawn("1003", true, {1, 0, 5}), *human = world.Spawn("1005", true, {2, 0, 5});
  EXPECT_EQ(world.BlowAt(axe, &building), 115);
  EXPECT_EQ(world.BlowAt(axe, undead), 120);
  EXPECT_EQ(world.BlowAt(axe, human), 100);
}

TEST_F(TalentBlows, GrowWithEachOneOnTheSameTarget) {
  RoleBehaviour* hunter = world.With({"300141"});
  EntityBase *one = world.Spawn("1003", true, {1, 0, 5}), *other = world.Spawn("1005", true, {2, 0, 5});
  // Each blow is a fiftieth stronger than the one before: 1000, 1020, 1040.4, 1061.2, cut to whole
  // numbers. Another target starts at 1000 again.
  for (const int expected : {1000, 1020, 1040, 1061}) EXPECT_EQ(world.BlowAt(hunter, one, 1000), expected);
  EXPECT_EQ(world.BlowAt(hunter, other, 1000), 1000);
}

// A fiftieth of a small attack is less than one: the steps add up all the same.
TEST_F(TalentBlows, MakeTheWeakStrongerToo) {
  RoleBehaviour* skeleton = world.With({"300541"}, "1003");
  EntityBase* enemy = world.Spawn("1005", true, {1, 0, 5});
  const int born = skeleton->PropertyTemp->attack;
  // Below 25 a fiftieth is less than a half, and would be lost if each step were rounded. Twelve
  // steps would add up to 0.24, but the gain expected below is a fifth.
  ASSERT_LT(born, 25);
  for (int blow = 0; blow < 12; ++blow) world.BlowAt(skeleton, enemy);
  EXPECT_NEAR(static_cast<float>(skeleton->PropertyTemp->attack), static_cast<float>(born) * 1.2f, 0.5f);
}

TEST_F(TalentBlows, CountAnewForEachTarget) {
  RoleBehaviour* archer = world.With({"41161"});
  EntityBase *one = world.Spawn("1003", true, {1, 0, 5}), *other = world.Spawn("1005", true, {2, 0, 5});
  const auto blows = [&](EntityBase* target) {
    std::vector<int> damages;
    for (int blow = 0; blow < 3; ++blow) {
      // The damage is taken before its own hit is counted, so the bonus shows in the third blow,
      // after two hits.
      damages.push_back(world.BlowAt(archer, target));
      world.Hits(archer, target);
    }
    return damages;
  };
  for (EntityBase* target : {one, other}) EXPECT_EQ(blows(target), (std::vector{100, 100, 130}));
}

// A knockback with every fourth hit, and two more arrows with every fourth shot.
TEST_F(TalentBlows, ComeAgainAfterAsManyMore) {
  RoleBehaviour *thrower = world.With({"41231"}), *enemy = world.Spawn("1005", true, {0, 0, 2});
  // Never strikes by itself.
  thrower->FrontAtkTime = 1e9;
  std::string shoves;
  for (int hit = 0; hit < 9; ++hit) {
    world.Hits(thrower, enemy);
    shoves += enemy->isShocking ? 'x' : '.';
    // The shove has to be over before the next hit, or it would be seen twice.
    world.Seconds(1);
  }
  EXPECT_EQ(shoves, "...x...x.");

  RoleBehaviour* splitter = world.With({"41041"}, "1002");
  Post& post = world.PostOf(true);
  post.damage = 0;
  for (int hit = 0; hit < 9; ++hit) world.Hits(splitter, &post);
  // The fourth and the eighth hit send two arrows each: four of 100. The nine hits themselves do
  // not count on the post.
  EXPECT_EQ(post.damage, 400);
}

TEST_F(TalentBlows, AnAmbushIsStrongOnce) {
  const Post& post = world.PostOf(true);
  RoleBehaviour* scout = world.With({"41381"}, "1002", post.Place() + engine::Vec3{0, 0, -0.5f});
  // A critical blow would spoil the exact sums.
  scout->PropertyTemp->critObb = 0;
  const int attack = scout->PropertyTemp->attack;
  // The post adds up what it takes: three times the attack from the ambush, then one plain blow
  // more, which makes four.
  for (const int damage : {3 * attack, 4 * attack}) {
    const int before = post.hits;
    while (post.hits == before) world.Step();
    EXPECT_EQ(post.damage, damage);
  }
}

}  // namespace
