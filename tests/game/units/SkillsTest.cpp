// The units' own skills, which the older talents bring, with both ways to walk.
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "game/battle/artifacts/UnitSpell.h"
#include "game/battle/flow/SpawnLimits.h"
#include "game/battle/units/DeadPool.h"
#include "game/battle/units/Skills.h"
#include "game/battle/units/Summons.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/devtools/SkillScene.h"
#include "tests/game/units/UnitKit.h"
#include "tests/kit/Flags.h"

namespace {

using namespace kit;
using DataModule::DataManager;

// Lets units use their skills on a running board and checks damage, summons, shields, speeds and
// heights, once for each set of flags. Skilled teaches a card its skill and spawns it, Foe gives
// it a harmless and hardy opponent, and EmitSkill starts the skill, which then needs time on the
// world's clock. Skills go on over many frames, so the length of each wait decides which stage is
// checked. Units stay registered between rounds of a loop, so such tests recycle them before the
// next round.
class UnitSkills : public testing::TestWithParam<const char*> {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }

  // The player's unit that knows its skill; it does not come by itself, since the tutorial has not taught it.
  RoleBehaviour* Skilled(const char* unitId, engine::Vec3 place = {}) {
    const std::string card = SkillScene::CardOf(unitId);
    SkillScene::LearnSkill(card);
    // Callers must be ready for null: several tests below end early when their unit does not come.
    return world.Spawn(card, false, place);
  }
  // Holds out against everybody.
  RoleBehaviour* Foe(engine::Vec3 place) {
    RoleBehaviour* foe = world.Spawn("1005", true, place);
    // Both figures are set together, so that Lost starts at 0; raising the maximum alone would
    // already look like a wound.
    foe->PropertyTemp->hp = foe->PropertyTemp->maxHp = 100000;
    foe->PropertyTemp->attack = 0;
    return foe;
  }
  static int Lost(const RoleBehaviour* unit) { return unit->MaxHp() - unit->Hp(); }

  // Declared before the world, so the flags stand before it is built and are still there while it
  // is torn down.
  Flags flags{GetParam()};
  UnitWorld world;
};

INSTANTIATE_TEST_SUITE_P(BothMovers, UnitSkills,
                         testing::Values(R"({"NewCardsV2": 1})", R"({"NewCardsV2": 1, "PerformanceImproveV1": 1})"));

// Whatever a skill does: it ends, the unit goes on, and a new life knows nothing of it.
TEST_P(UnitSkills, EndAndLetTheirUnitsGo) {
  std::vector<std::string> lines;
  // Collects whatever is logged above a warning. The handler refers to the local list, so the
  // former one is put back once the rounds are over.
  const auto before = engine::Log::SetHandler([&](engine::LogLevel level, std::string_view text, std::string_view of) {
    if (level > engine::LogLevel::Warning) lines.push_back(std::string(text) + " " + std::string(of));
  });
  for (const auto& row : DataManager::GlobalInfo->roleInfos) {
    if (row.id == "1020" || !RoleTypes::Find(row.id)) continue;
    // The two short times break the skill off at different stages; only after 12 seconds must it
    // have ended by itself, and only then is that checked.
    for (const double seconds : {0.15, 0.5, 12.}) {
      RoleBehaviour* unit = Skilled(row.id.c_str(), {0, 0, -1});
      ASSERT_TRUE(unit) << row.id;
      unit->PropertyTemp->hp = unit->PropertyTemp->maxHp = 100000;
      const std::vector<RoleBehaviour*> others{Foe({0, 0, 0.2f}), Foe({1, 0, 1}),
                                               world.Spawn("1005", false, {-1, 0, -2})};
      world.Seconds(0.3);
      unit->EmitSkill();
      // Leaves 40000 of 100000: a heavy wound, which may set off a skill that waits for one, but
      // not a deadly one.
      unit->Wound({.damage = 60000});
      world.Seconds(seconds);
      if (seconds > 5) {
        EXPECT_FALSE(unit->Skilling || unit->isInvincible || unit->StealthIng) << row.id;
        EXPECT_FALSE(unit->isDead) << row.id;
        EXPECT_NEAR(unit->Place().y, 0, 0.01f) << row.id;
      }
      auto& registry = BattleRegistry::Instance();
      // Recycling shortens the list, so the first entry is taken until none is left; counting
      // upwards would skip units.
      for (const bool isEnemy : {false, true}) {
        while (registry.Roles(isEnemy).Count() > 0) UnitSpawner::Recycle(*registry.Roles(isEnemy)[0]);
      }
      // The recycled object is kept for a later unit, so a skill broken off while it had tilted
      // the body must still leave it upright.
      EXPECT_NEAR(unit->Object().Up().y, 1, 0.01f) << row.id << " would come back on its side";
      // Time for anything still running from the broken-off skill. Units of the player that arrive
      // this late are cleared away by the next loop.
      world.Seconds(1);
      while (registry.Roles(false).Count() > 0) UnitSpawner::Recycle(*registry.Roles(false)[0]);
      // Spawns the same card again and looks for leftovers: flags or holds of the former life
      // would keep the new unit from acting normally.
      RoleBehaviour* next = world.Spawn(SkillScene::CardOf(row.id), false, {0, 0, -1});
      EXPECT_FALSE(next->Skilling || next->isInvincible) << row.id;
      EXPECT_EQ(next->skillHolds, 0) << row.id;
      UnitSpawner::Recycle(*next);
    }
  }
  engine::Log::SetHandler(before);
  // The message is put together only when the check fails, so front is not called on an empty
  // list.
  EXPECT_TRUE(lines.empty()) << lines.front() << ", and " << lines.size() - 1 << " more";
}

TEST_P(UnitSkills, StrikeWhoeverIsMeant) {
  struct Case {
    const char* unit;
    // How often each of two enemies loses what the skill takes: one beside it, one five units away.
    float near, far;
    double seconds;
  };
  // No other blow falls: the foes are no building.
  for (const Case& strike : {Case{"1033", 1, 0, 0.8}, {"1038", 1, 1, 1.2}, {"1035", 1, 0, 0.6}}) {
    RoleBehaviour* unit = Skilled(strike.unit, {0, 0, 0});
    RoleBehaviour *near = Foe({0, 0, 1}), *far = Foe({0, 0, 5});
    // The target is set by hand, both the unit and its type, so the skill does not depend on whom
    // the unit would have found by itself.
    unit->TargetBehaviour = near;
    unit->TargetType = GameModule::TargetType::Role;
    const float blow = unit->SkillNumber * static_cast<float>(unit->PropertyTemp->attack);
    unit->EmitSkill();
    world.Seconds(strike.seconds);
    // The share is multiplied first and cut to a whole number last: with a blow of 37.5 the foe
    // loses 37.
    EXPECT_EQ(Lost(near), static_cast<int>(strike.near * blow)) << strike.unit;
    EXPECT_EQ(Lost(far), static_cast<int>(strike.far * blow)) << strike.unit;
    for (RoleBehaviour* gone : {unit, near, far}) UnitSpawner::Recycle(*gone);
  }
}

TEST_P(UnitSkills, BringUnitsToFreeTiles) {
  auto& registry = BattleRegistry::Instance();
  RoleBehaviour* druid = Skilled("1018", {0, 0, -2});
  druid->SkillNumber = 2.7f;
  druid->EmitSkill();
  // They come, though he falls.
  world.Seconds(0.3);
  druid->ImmediateDead();
  world.Seconds(1);
  // The druid himself is no longer listed, so these two are the summoned units.
  ASSERT_EQ(registry.Roles(false).Count(), 2);
  const RoleBehaviour& bear = *registry.Roles(false)[0];
  const DataModule::RolePropertyTemp plain(*bear.RoleInfo, 1, DataModule::RareLevel::SSR);
  // Compared with the plain figures of the same unit at level 1: the druid's number multiplies its
  // health, and the fraction is cut off.
  EXPECT_EQ(bear.MaxHp(), static_cast<int>(static_cast<float>(plain.maxHp) * 2.7f));
  // What the bear does is credited to the druid who called it.
  EXPECT_EQ(bear.DamageOwnerId(), "1018");
  // Summoned units take no room in the spawn limit, though two of them stand on the board.
  EXPECT_EQ(SpawnLimits::Instance().RoleCount(false), 0);

  RoleBehaviour* necromancer = Skilled("1015", {0, 0, -2});
  necromancer->SkillNumber = 2;
  // The fallen druid is the only one to raise; the check makes sure of it before the skill runs.
  ASSERT_EQ(DeadPool::Of(false).Count(), 1);
  necromancer->EmitSkill();
  world.Seconds(1);
  ASSERT_EQ(registry.Roles(false).Count(), 4);
  // Listed in the order they came: two bears, the necromancer, and the risen druid at index 3.
  RoleBehaviour& risen = *registry.Roles(false)[3];
  EXPECT_EQ(risen.UnitId(), "1018");
  risen.ImmediateDead();
  world.Seconds(2);
  EXPECT_EQ(DeadPool::Of(false).Count(), 0) << "nobody rises twice";
}

// More than sparks can fly. Whose summoner falls meanwhile stays away.
TEST_P(UnitSkills, TalentsCallAllTheirUnitsOrNone) {
  RoleBehaviour* queens[4];
  for (int i = 0; i < 4; ++i) {
    queens[i] = world.Spawn("1005", false, {static_cast<float>(i) * 2 - 3, 0, -4});
    SpawnOrder skeleton = SpawnOrder::OfRole("1004", false);
    skeleton.cardLevel = 1;
    // Four copies of the same order, sixteen skeletons in all from the four queens.
    Summons summons{.from = queens[i]->Place(), .units{4, skeleton}, .summoner = queens[i]};
    summons.PlaceAround(4);
    Summons::Call(std::move(summons)).Forget();
  }
  world.Seconds(0.3);
  // Falls after the call but before the units have come, so all four of her skeletons have to stay
  // away.
  queens[2]->ImmediateDead();
  world.Seconds(1);
  // Three queens left, and four skeletons for each of them: 15.
  EXPECT_EQ(BattleRegistry::Instance().Roles(false).Count(), 3 + 12);
}

// A horn comes on top of what their summoner gives them, and takes back no more than that.
TEST_P(UnitSkills, SummonsHearTheHornThatSounds) {
  using Give = void (*)(RoleBehaviour&);
  for (const Give give : {Give([](RoleBehaviour& unit) { unit.SetSummonsNumber(0.25f); }),
                          Give([](RoleBehaviour& unit) { unit.ApplyInheritedSnapshot(7, 90, -1, -1, -1, -1, -1); })}) {
    UnitSpell horn([](RoleBehaviour& unit) { unit.AddTempAttack(1, false); },
                   [](RoleBehaviour& unit) { unit.AddTempAttack(-1, false); });
    // Sounded while the board is empty, so it must reach a unit that comes later and gets its
    // figures from prepare.
    horn.CastOnNewcomers(false);
    SpawnOrder order = SpawnOrder::OfRole("1004", false);
    const DataModule::RolePropertyTemp plain(*order.row, 1, order.rareLevel);
    Summons summons{.from = {0, 0, -4}, .units = {order}, .prepare = give};
    summons.PlaceAround(1);
    Summons::Call(std::move(summons)).Forget();
    world.Seconds(1);
    RoleBehaviour& unit = *BattleRegistry::Instance().Roles(false)[0];
    // A maximum of 90 tells that the snapshot was used, with an attack of 7; otherwise it is a
    // quarter of the plain attack, cut to a whole number.
    const int attack = unit.MaxHp() == 90 ? 7 : plain.attack / 4;
    // The horn doubles what the summoner gave: 7 becomes 14, and lifting it brings back 7.
    // Reckoned from the plain attack it would come out differently.
    EXPECT_EQ(unit.PropertyTemp->attack, 2 * attack);
    horn.LiftAll();
    EXPECT_EQ(unit.PropertyTemp->attack, attack);
    UnitSpawner::Recycle(unit);
  }
}

TEST_P(UnitSkills, ACharmedQueenCallsForHerNewSide) {
  auto& registry = BattleRegistry::Instance();
  RoleBehaviour* queen = Skilled("1019", {0, 0, -2});
  // Charmed before the skill starts, so the side has to be the one she is on now, not the one she
  // was spawned for.
  queen->Charm(true);
  queen->EmitSkill();
  world.Seconds(1);
  EXPECT_EQ(registry.Roles(false).Count(), 0);
  // More than one, because the queen herself is counted there too.
  EXPECT_GT(registry.Roles(true).Count(), 1);
}

// Wherever those are whom they go for.
TEST_P(UnitSkills, StayOnTheGround) {
  for (const char* id : {"1014", "1035"}) {
    RoleBehaviour *unit = Skilled(id), *flier = Foe({0, 0, 1});
    // Lifted 6 units up. A skill that took over the target's whole position, height included,
    // would carry its unit into the air.
    flier->Object().SetPosition({0, 6, 1});
    unit->TargetBehaviour = flier;
    unit->TargetType = GameModule::TargetType::Role;
    unit->EmitSkill();
    world.Seconds(1.5);
    EXPECT_NEAR(unit->Place().y, 0, 0.01f) << id;
    for (RoleBehaviour* gone : {unit, flier}) UnitSpawner::Recycle(*gone);
  }
}

TEST_P(UnitSkills, HelpTheirFriends) {
  RoleBehaviour* friendly = world.Spawn("1005", false, {1, 0, -2});
  const float speed = friendly->bornSpeed;
  // Nearly dead, so the healing has room and is not cut off at the maximum.
  friendly->PropertyTemp->hp = 1;
  RoleBehaviour* priest = Skilled("1030", {0, 0, -2});
  priest->EmitSkill();
  world.Seconds(0.5);
  // The healed part is cut to a whole number before it is added to the 1 that was left.
  EXPECT_EQ(friendly->Hp(), 1 + static_cast<int>(static_cast<float>(friendly->MaxHp()) * priest->SkillNumber));
  EXPECT_FLOAT_EQ(friendly->bornSpeed, speed * 1.1f);
  UnitSpawner::Recycle(*priest);

  RoleBehaviour* commander = Skilled("1039", {0, 0, -2});
  if (!commander) return;
  commander->EmitSkill();
  world.Seconds(0.6);
  // Rounded here, not cut: an attack of 3 gives 6 times 1.3, which is 7.8 and makes a shield of 8.
  const int shield = engine::RoundToInt(static_cast<float>(commander->PropertyTemp->attack * 2) * 1.3f);
  EXPECT_EQ(friendly->ShieldValue, shield);
}

TEST_P(UnitSkills, ARobotEndsAtItsOwnSpeed) {
  RoleBehaviour* robot = Skilled("1025", {0, 0, -2});
  const float own = robot->bornSpeed, interval = robot->bornAtkOffset;
  robot->SkillNumber = 1;
  // Slowed beforehand, to see that the skill neither forgets the slowing at its start nor gives it
  // back at its end.
  robot->ReduceTempSpeed(0.5f);
  robot->EmitSkill();
  // The slowing of 0.5 still counts during the run, hence 4.5 times its own speed, while the
  // attack interval falls to a quarter.
  EXPECT_FLOAT_EQ(robot->PropertyTemp->moveSpeed, own * 4.5f);
  EXPECT_FLOAT_EQ(robot->PropertyTemp->atkOffset, interval / 4);
  world.Seconds(1.1);
  EXPECT_FLOAT_EQ(robot->PropertyTemp->moveSpeed, own) << "whatever had slowed it";
  EXPECT_FLOAT_EQ(robot->PropertyTemp->atkOffset, interval);
}

TEST_P(UnitSkills, AScoutComesUpLyingOnItsSide) {
  RoleBehaviour* scout = Skilled("1036", {0, 0, -2});
  if (!scout) return;
  // Down to 1 health point. No EmitSkill follows: the wound alone makes the scout dive.
  scout->Wound({.damage = scout->Hp() - 1});
  // Rounded to whole degrees, as angles worked back from a rotation are seldom exact.
  const auto tilt = [&] { return std::round(scout->Object().Rotation().ToEuler().z); };
  world.Seconds(0.7);
  EXPECT_LT(scout->Place().y, 0);
  EXPECT_EQ(tilt(), 90);
  world.Seconds(0.4);
  // Compared exactly, so the skill has to end by setting the height to 0, not by stopping close to
  // it.
  EXPECT_EQ(scout->Place().y, 0);
  EXPECT_EQ(tilt(), 0);
}

TEST_P(UnitSkills, TakeBlowsForOthersAsLongAsTheyGuard) {
  RoleBehaviour* friendly = world.Spawn("1005", false, {1, 0, -2});
  RoleBehaviour* guard = Skilled("1040", {0, 0, -2});
  if (!guard) return;
  guard->SkillNumber = 2.5f;
  guard->EmitSkill();
  world.Seconds(0.5);
  friendly->Wound({.damage = 10});
  // Of 10 points the guard takes 3 and the friend keeps 7; together they lose what the blow was
  // worth.
  EXPECT_EQ(Lost(friendly), 7);
  EXPECT_EQ(Lost(guard), 3);
  world.Seconds(2.5);
  // Healed in between, so that Lost counts the second blow alone. By now 3 seconds have passed,
  // the guarding is over, and all 10 fall on the friend.
  friendly->PropertyTemp->hp = friendly->MaxHp();
  friendly->Wound({.damage = 10});
  EXPECT_EQ(Lost(friendly), 10);
}

TEST_P(UnitSkills, AValkyrieLeapsInAnArc) {
  // Ten units take about 0.59 seconds. A leap on the spot still takes 0.4, so its length does not
  // shrink to nothing.
  EXPECT_NEAR(Skills::LeapSeconds({}, {10, 0, 0}), 14.77f * 0.04f, 0.001f);
  EXPECT_NEAR(Skills::LeapSeconds({}, {}), 0.4f, 0.001f);
}

// Whoever charges on and on would otherwise do so for ever within one frame.
TEST_P(UnitSkills, AChargeTakesAFrameWhereTheBoardEnds) {
  // A hair before the end of the board, with a goal beyond it, so there is hardly any way left to
  // run.
  RoleBehaviour* rider = world.Spawn("1011", false, {0, 0, -12.99f});
  auto charge = Skills::RunPast(*rider, {0, 0, -14}, {0}, engine::Clock::GameTime() + 1);
  // Not done at once, even with no room to move: a caller that charges in a loop gets a frame in
  // between. It is done after 0.1 seconds, well before the deadline of 1.
  EXPECT_FALSE(charge.Done());
  world.Seconds(0.1);
  EXPECT_TRUE(charge.Done());
}

TEST_P(UnitSkills, ADragonKnightWithoutATargetComesDownAgain) {
  RoleBehaviour* knight = Skilled("1012", {0, 0, -2});
  // Neither side has a building left and no foe was spawned, so the knight finds nobody to come
  // down on.
  for (const bool isEnemy : {false, true}) BattleRegistry::Instance().Architectures(isEnemy).Clear();
  knight->EmitSkill();
  world.Seconds(0.9);
  EXPECT_GT(knight->Place().y, 4);
  world.Seconds(2.1);
  // High up at 0.9 seconds, back on the ground by 3, and free of the skill, though there was
  // nothing to strike.
  EXPECT_NEAR(knight->Place().y, 0, 0.01f);
  EXPECT_FALSE(knight->Skilling);
}

}  // namespace
