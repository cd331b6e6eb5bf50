/*
 * Checks what artifacts do in battle, that they leave nothing behind when it ends, and how a
 * player collects and improves them. The battle tests set their flags first and then build an
 * ArtifactWorld, which gives both sides the same artifact and starts PropManager. They trigger the
 * artifact, let time pass, and compare the units' current values with those they were born with.
 * PropManager, BattleRegistry and the player's data are shared by all tests, so each case builds a
 * world of its own within its own scope. The collection tests need no battle, only shipped tables
 * and a new player.
 */
#include "game/battle/artifacts/PropManager.h"

#include <gtest/gtest.h>

#include "engine/scene/Scene.h"
#include "game/battle/units/SkillHold.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/PlayerRecords.h"
#include "game/data/tables/GlobalArtifactsForgeInfo.h"
#include "game/data/tables/GlobalPropInfo.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "tests/game/units/UnitKit.h"
#include "tests/kit/Flags.h"
#include "tests/kit/Player.h"

namespace {

using namespace kit;
using DataModule::DataManager;
using StrConstants::Events;

// Two armies, and the player's artifact of the test's choice.
class ArtifactWorld : public UnitWorld {
 public:
  // Equips both sides with `id` before StartGame, so that a test can trigger it for either. The
  // player's trigger does nothing for an id other than the equipped one.
  explicit ArtifactWorld(const std::string& id) {
    PropManager::Instance().Init().Forget();
    for (const bool isEnemy : {false, true}) {
      for (int i = 0; i < 4; ++i) {
        // The order matters to the tests: index 1 is the hero and index 2 the archer. The units
        // stand at x = -2, -0.5, 1 and 2.5, the player's at z = -2 and the enemy's at z = 2.
        const char* cards[] = {"1005", "1012", "1004", "1003"};
        armies_[isEnemy].push_back(
            Spawn(cards[i], isEnemy, {1.5f * static_cast<float>(i) - 2, 0, isEnemy ? 2.f : -2.f}));
      }
    }
    DataManager::newUserData->playerArtifactData->userEquipPropID = id;
    AIBehaviourManager::Instance().enemy.enemyPropId = id;
    PropManager::Instance().StartGame();
  }
  // `isEnemy` is the side the unit was spawned on. A charmed unit keeps its place here, so
  // Unit(true, 1) is still the enemy's hero after he has changed sides.
  RoleBehaviour& Unit(bool isEnemy, std::size_t index) { return *armies_[isEnemy][index]; }

 private:
  // Index 0 is the player's army, 1 the enemy's. The pointers don't own the units.
  std::vector<RoleBehaviour*> armies_[2];
};

class Artifacts : public testing::TestWithParam<const char*> {
 protected:
  // The board is opened once for the suite and not for each test.
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }
};

TEST_F(Artifacts, TheLastWarHornGivesBackWhatAllHaveGiven) {
  const Flags flags(R"({"NewArtifactsPlayV2": 1})");
  ArtifactWorld world("3002");
  auto& props = PropManager::Instance();
  RoleBehaviour &unit = world.Unit(false, 1), &charmed = world.Unit(false, 2);
  // With this much health the unit outlives its time on the other side, so its attack can still be
  // compared at the end.
  charmed.PropertyTemp->hp = charmed.PropertyTemp->maxHp = 100000;
  const int born = unit.PropertyTemp->attack;
  props.PlayerTriggerProp("3001");
  EXPECT_EQ(unit.PropertyTemp->attack, born) << "another artifact than the player's own";
  props.PlayerTriggerProp("3002");
  const int once = unit.PropertyTemp->attack;
  const auto& row = *DataManager::GlobalInfo->propInfoList.Find("3002");
  const float share = std::stof(row.value2);
  const double lasts = std::stod(row.value1);
  // The bonus is cut to a whole number before it is added: a share of 0.2 of an attack of 57 is
  // 11.4, which gives 68.
  EXPECT_EQ(once, born + static_cast<int>(share * static_cast<float>(born)));
  // The second horn starts two seconds after the first, so there is a time when only the second
  // still sounds.
  world.Seconds(2);
  // The unit is on the enemy's side just while the second horn is blown, so it has the first bonus
  // but not the second.
  charmed.Charm(true);
  props.PlayerTriggerProp("3002");
  charmed.Charm(false);
  const int twice = unit.PropertyTemp->attack;
  EXPECT_GT(twice, once);
  // This is lasts + 0.5 seconds after the first horn and lasts - 0.5 after the second leaves 2 -
  // 1.5, so the first is half a second over while the second has 1.5 seconds to go. Two more
  // seconds end that one too.
  world.Seconds(lasts - 1.5);
  EXPECT_EQ(unit.PropertyTemp->attack, twice) << "the first one is over, the second isn't";
  world.Seconds(2);
  EXPECT_EQ(unit.PropertyTemp->attack, born);
  // It must lose exactly what it was given: taking off both bonuses would leave it below its born
  // attack.
  EXPECT_EQ(charmed.PropertyTemp->attack, charmed.bornAttack) << "on the other side when the second one began";
}

// Whatever it does: when the battle ends, nothing of it stays, and nothing comes later.
void TryAll(const char* id, const char* flagsText) {
  const Flags flags(flagsText);
  // An id without a class passes here unnoticed; DoWhatTheySay is the test that fails for a table
  // row without one.
  if (!PropTypes::Has(id)) return;
  // The battle ends at once, after a moment, or after a good while, to catch effects that are
  // still waiting, under way or already at work.
  for (const double seconds : {0., 0.3, 3.}) {
    ArtifactWorld world(id);
    auto& props = PropManager::Instance();
    const int attack = world.Unit(false, 1).PropertyTemp->attack;
    // Each side triggers twice, so effects overlap. The enemy has no place given the first time
    // and an explicit one the second.
    for (const bool again : {false, true}) {
      props.PlayerTriggerProp(id);
      props.EnemyTriggerProp(id, again ? std::optional(engine::Vec3{1, 0, 0}) : std::nullopt);
    }
    world.Seconds(seconds);
    EventModule::EventManager::Instance().TriggerEvent(Events::GameEnd, true);
    // Each call hands out the next number. If this one gets 12, the call below must get 13; a unit
    // spawned in between would have taken that.
    const int numbers = BattleRegistry::Instance().NextNumber();
    const RoleBehaviour& unit = world.Unit(false, 1);
    // A unit that is dead, recycled or still on the other side has no attack worth comparing.
    if (!unit.isDead && !unit.hadRecycle && !unit.isEnemy) EXPECT_EQ(unit.PropertyTemp->attack, attack) << id;
    EXPECT_EQ(props.PropCount(false) + props.PropCount(true), 0) << id;
    world.Seconds(1.5);
    EXPECT_EQ(BattleRegistry::Instance().NextNumber(), numbers + 1) << id << " calls units into the next battle";
  }
}

// Each id runs with the new rules and again with no flags set, as an artifact may behave
// differently.
TEST_P(Artifacts, LeaveNothingBehind) {
  TryAll(GetParam(), R"({"NewArtifactsPlayV2": 1})");
  TryAll(GetParam(), "{}");
}
INSTANTIATE_TEST_SUITE_P(All, Artifacts,
                         testing::Values("3001", "3004", "3005", "3006", "3007", "3008", "3009", "3010", "3011", "3012",
                                         "3013", "3015", "3016", "3017", "3018"),
                         [](const auto& info) { return std::string(info.param); });

TEST_F(Artifacts, DoWhatTheySay) {
  const Flags flags(R"({"NewArtifactsPlayV2": 1})");
  {
    ArtifactWorld world("3013");
    for (const auto& row : DataManager::GlobalInfo->propInfoList) {
      EXPECT_TRUE(PropTypes::Has(row.id)) << row.id << " has no class in game/battle/artifacts";
    }
    PropManager::Instance().PlayerTriggerProp("3013");
    world.Seconds(1.2);
    EXPECT_TRUE(world.Unit(true, 1).isDead) << "the hero";
  }
  {
    ArtifactWorld world("3013");
    RoleBehaviour& hero = world.Unit(false, 1);
    // With the enemy's own hero dead, the charmed one is the hero on the enemy's side when the
    // spear is thrown. He is back with the player after 0.3 seconds, and the check comes at 1.2,
    // when the spear killed its target in the case above.
    hero.Charm(true);
    world.Unit(true, 1).ImmediateDead();
    PropManager::Instance().PlayerTriggerProp("3013");
    world.Seconds(0.3);
    hero.Charm(false);
    world.Seconds(0.9);
    EXPECT_FALSE(hero.isDead) << "the player's own, who was charmed when the spear was thrown";
  }
  {
    ArtifactWorld world("3013");
    PropManager::Instance().PlayerTriggerProp("3013");
    // The target dies while the spear is on its way, so the place has to be remembered without
    // him.
    world.Seconds(0.1);
    world.Unit(true, 1).ImmediateDead();
    world.Seconds(0.9);
    EXPECT_TRUE(engine::Scene::Find("Area")) << "the spear comes down where the hero fell, and burns there";
    world.Seconds(3);
    EXPECT_FALSE(engine::Scene::Find("Area"));
  }
  {
    ArtifactWorld world("3004");
    PropManager::Instance().PlayerTriggerProp("3004");
    world.Seconds(0.7);
    // Four of the army and four called. Later it is "at most 4", since the army may have had
    // losses of its own.
    EXPECT_EQ(BattleRegistry::Instance().Roles(false).Count(), 8);
    world.Seconds(14);
    EXPECT_LE(BattleRegistry::Instance().Roles(false).Count(), 4);
  }
  {
    ArtifactWorld world("3009");
    const int coins = BattleGameManager::Instance().hasCoin;
    RoleBehaviour& giant = *world.Spawn("1002", true, {0, 0, -2});
    // Enough health to survive the blow, and no chance to dodge it. A share of 0.1 would have to
    // cost at least 1000; more is allowed, as others may hit the giant too.
    giant.PropertyTemp->hp = giant.PropertyTemp->maxHp = 10000;
    giant.PropertyTemp->missObb = 0;
    PropManager::Instance().PlayerTriggerProp("3009");
    const float share = std::stof(DataManager::GlobalInfo->propInfoList.Find("3009")->value2);
    EXPECT_GE(giant.MaxHp() - giant.Hp(), static_cast<int>(share * 10000)) << "a share of its own health";
    EXPECT_EQ(BattleGameManager::Instance().hasCoin, coins + 15);
    EXPECT_FALSE(world.Unit(false, 1).isDead) << "the hero is the last to go";
  }
  {
    ArtifactWorld world("3012");
    RoleBehaviour& unit = world.Unit(false, 1);
    const int born = unit.PropertyTemp->attack;
    PropManager::Instance().PlayerTriggerProp("3012");
    world.Seconds(0.5);
    EXPECT_GT(unit.PropertyTemp->attack, born);
    unit.Object().SetPosition({0, 0, -11});
    // Moving the object alone isn't enough: the position used for pathfinding has to follow it.
    unit.SyncPathfindingPosition();
    world.Seconds(0.3);
    EXPECT_EQ(unit.PropertyTemp->attack, born) << "outside the tree's shade";
  }
  {
    ArtifactWorld world("3008");
    // A reference to the live list, so Count() changes as units rise.
    const auto& units = BattleRegistry::Instance().Roles(false);
    PropManager::Instance().PlayerTriggerProp("3008");
    world.Seconds(0.5);
    const int before = units.Count();
    // Rising is a matter of chance, so up to 20 enemies die one after another until one has risen.
    for (int i = 0; i < 20 && units.Count() == before; ++i) world.Spawn("1003", true, {0, 0, 9})->ImmediateDead();
    ASSERT_GT(units.Count(), before) << "some rise for the player";
    // With the enemy's army gone, health lost in the next seconds would point to the bell itself.
    for (std::size_t i = 0; i < 4; ++i) world.Unit(true, i).ImmediateDead();
    // New units are added at the end, so the last one is a risen one.
    const RoleBehaviour& risen = *units[units.Count() - 1];
    world.Seconds(2.5);
    EXPECT_EQ(risen.Hp(), risen.MaxHp()) << "the bell spares them";
  }
  {
    ArtifactWorld world("3014");
    const RoleBehaviour& archer = world.Unit(false, 2);
    const float born = archer.bornAtkRange;
    PropManager::Instance().PlayerTriggerProp("3014");
    world.Seconds(0.5);
    EXPECT_GT(archer.PropertyTemp->atkRange, born);
    world.Seconds(7);
    EXPECT_FLOAT_EQ(archer.PropertyTemp->atkRange, born);
  }
  {
    ArtifactWorld world("3016");
    const Post& post = world.PostOf(true);
    RoleBehaviour& unit = *world.Spawn("1002", false, post.Place() + engine::Vec3{0, 0, -0.5f});
    // A critical hit could pass for the artifact's doubling, or spoil the blow it is compared
    // with.
    unit.PropertyTemp->critObb = 0;
    // Steps until the post has taken one more hit and returns the damage that hit added: from 40
    // to 55 gives 15. The unit must stand within reach of the post.
    const auto blow = [&] {
      const int hits = post.hits, damage = post.damage;
      while (post.hits == hits) world.Step();
      return post.damage - damage;
    };
    const int before = blow();
    PropManager::Instance().PlayerTriggerProp("3016");
    EXPECT_GE(blow(), 2 * before) << "at buildings";
  }
  {
    ArtifactWorld world("3017");
    RoleBehaviour& foe = *world.Spawn("1002", true, {0, 0, 12});
    foe.PropertyTemp->missObb = 0;
    // No time passes between the two readings, so the health lost is due to the reflected damage
    // and not to a fight nearby.
    const auto strike = [&] {
      const int before = foe.Hp();
      world.PostOf(false).reflection.Apply({.damage = 10, .attacker = &foe});
      return before - foe.Hp();
    };
    PropManager::Instance().PlayerTriggerProp("3017");
    world.Seconds(0.5);
    EXPECT_GT(strike(), 0);
    world.Seconds(15);
    EXPECT_EQ(strike(), 0) << "the thorns are gone";
  }
}

TEST_F(Artifacts, ReachWhoeverIsInTheAirOrChangesSides) {
  const Flags flags(R"({"NewArtifactsPlayV2": 1})");
  // The path driver is switched off first, so that it doesn't move the hero from where he is put.
  const auto fly = [](RoleBehaviour& hero) {
    hero.SetSkillPathDriverEnabled(false);
    hero.Object().SetPosition({0, 6, -2});
  };
  {
    ArtifactWorld world("3015");
    RoleBehaviour& hero = world.Unit(false, 1);
    fly(hero);
    PropManager::Instance().PlayerTriggerProp("3015");
    world.Step();
    auto& units = BattleRegistry::Instance().Roles(false);
    ASSERT_EQ(units.Count(), 8);
    // Indexes 4 to 7 are the units just called. They must stand on the ground although the hero is
    // at a height of 6.
    for (int i = 4; i < 8; ++i) EXPECT_EQ(units[i]->Place().y, 0);
  }
  {
    ArtifactWorld world("3018");
    RoleBehaviour& hero = world.Unit(false, 1);
    // Held by pointer so that the test can end the skill at a chosen moment. While it lasts, the
    // artifact must not move the hero.
    auto flight = std::make_unique<SkillHold>(hero, true);
    fly(hero);
    PropManager::Instance().PlayerTriggerProp("3018");
    world.Seconds(0.5);
    EXPECT_LT(hero.Place().z, 0);
    hero.Object().SetPosition({0, 0, -2});
    flight.reset();
    world.Seconds(0.1);
    EXPECT_GT(hero.Place().z, 0) << "once he has come down";
    EXPECT_LT(hero.PropertyTemp->atkOffset, hero.bornAtkOffset);
    // Set directly, so the hero counts as dead while his object and values remain to be looked at.
    hero.isDead = true;
    world.Seconds(5);
    EXPECT_EQ(hero.PropertyTemp->atkOffset, hero.bornAtkOffset) << "also of an undead that fell, and will rise";
  }
  {
    ArtifactWorld world("3007");
    RoleBehaviour& own = world.Unit(false, 1);
    PropManager::Instance().PlayerTriggerProp("3007");
    world.Seconds(0.5);
    // The check follows without a step in between, so the slower speed has to come with the change
    // of sides itself.
    own.Charm(true);
    EXPECT_FLOAT_EQ(own.PropertyTemp->moveSpeed, own.bornSpeed / 2) << "the frost is for the other side";
  }
}

TEST_F(Artifacts, TheOpponentPlantsNothingBehindThePlayer) {
  const Flags flags(R"({"NewArtifactsPlayV2": 1})");
  ArtifactWorld world("3012");
  // Without a place the opponent chooses one itself. The player's army stands at z = -2, so the
  // tree may come at most one unit behind it.
  PropManager::Instance().EnemyTriggerProp("3012", std::nullopt);
  world.Seconds(0.5);
  const auto* tree = engine::Scene::Find("YggdSeedPropCollider");
  ASSERT_TRUE(tree);
  EXPECT_GE(tree->Position().z, -3);
}

TEST_F(Artifacts, CharmsTheHeroFirst) {
  const Flags flags(R"({"NewArtifactsPlay": 1})");
  ArtifactWorld world("3011");
  PropManager::Instance().PlayerTriggerProp("3011");
  EXPECT_FALSE(world.Unit(true, 1).isEnemy);
  // By now the charm has run out: he is back on his side, unless he died in the meantime.
  world.Seconds(8.1);
  EXPECT_TRUE(world.Unit(true, 1).isDead || world.Unit(true, 1).isEnemy);
}

TEST_F(Artifacts, HeroesHardlyEverGiveIn) {
  const Flags flags(R"({"NewArtifactsPlayV2": 1})");
  ArtifactWorld world("3011");
  RoleBehaviour& hero = world.Unit(true, 1);
  int charmed = 0;
  // No time passes between the tries, and the hero is sent back after each success, so every try
  // starts from the same state.
  for (int i = 0; i < 200; ++i) {
    PropManager::Instance().PlayerTriggerProp("3011");
    if (hero.isEnemy) continue;
    ++charmed;
    hero.Charm(false);
  }
  // Between 5 and 35 of 200 are accepted. At a chance of one in ten the usual spread is about 4,
  // so chance alone hardly ever breaks this.
  EXPECT_NEAR(charmed, 20, 15);
}

// --- The collection

class ArtifactCollection : public Player {
 protected:
  ArtifactCollection() {
    UseFlags(R"({"NewArtifactsPlayV2": 1})");
    UseShippedTables();
    NewPlayer();
  }
  // Adds to what the player has and doesn't set it.
  static void Own(std::string_view id, int count) {
    UserResourcesManager::Instance().AddResourceCount(id, count, false, CurrencyTransactionSceneType::none);
  }
  PropManager& props = PropManager::Instance();
};

TEST_F(ArtifactCollection, LevelsStarsAndTraitsArePaidFor) {
  using StrConstants::ResourcesId;
  auto& artifact = *props.GetPropData("3001");
  artifact.level = 9;
  // The step from 9 to 10 costs 18. The attempt with 17 must fail and take nothing, or the one
  // crystal added next wouldn't be enough.
  Own(ResourcesId::Crystal, 17);
  EXPECT_FALSE(props.ArtifactUpgrade(artifact));
  Own(ResourcesId::Crystal, 1);
  EXPECT_TRUE(props.ArtifactUpgrade(artifact));
  EXPECT_EQ(UserResourcesManager::Instance().Crystal(), 0);
  // Reaching level 10 brings a trait of that level by itself.
  ASSERT_EQ(artifact.traitList.size(), 1u);
  EXPECT_EQ(props.GetArtifactTraitConfig(artifact.traitList[0])->Level, 10);

  EXPECT_FALSE(props.ArtifactUpgradeStar(artifact));
  // One of the two copies is used up by the star, which leaves 1.
  props.GetPropReward("3001", 2);
  EXPECT_TRUE(props.ArtifactUpgradeStar(artifact));
  EXPECT_EQ(artifact.Count(), 1);

  // Brings the gems to exactly 150, whatever the player starts with: with 20 in hand it adds 130.
  // One forging costs 100, so a second can't be paid.
  Own(ResourcesId::Diamond, 150 - static_cast<int>(UserResourcesManager::Instance().Diamond().ToInt64()));
  const std::string trait = props.ForgeArtifactTrait(20, "");
  ASSERT_FALSE(trait.empty());
  EXPECT_TRUE(props.ForgeArtifactTrait(20, "").empty()) << "50 gems are left";
  EXPECT_TRUE(props.SaveArtifactTrait(artifact, trait));
  // Saving the same trait again replaces it, so there are two traits, for levels 10 and 20, and
  // not three.
  EXPECT_TRUE(props.SaveArtifactTrait(artifact, trait));
  EXPECT_EQ(artifact.traitList.size(), 2u) << "each level has its slot";

  using enum DataModule::ArtifactTraitAttrType;
  const auto* row = props.GetArtifactTraitConfig(trait);
  const auto people = static_cast<DataModule::CardFettersType>(row->CardGrouping);
  EXPECT_FLOAT_EQ(props.GetEquippedArtifactTraitPercent(people, HpPercent), static_cast<float>(row->attrValue));
  EXPECT_EQ(props.GetEquippedArtifactTraitPercent(people, LegendarySummonChancePercent), 0);

  // The first of the three unlocks the artifact at level 1; the other two are kept as copies.
  props.GetPropReward("3005", 3);
  EXPECT_EQ(props.GetPropData("3005")->level, 1);
  EXPECT_EQ(props.GetPropData("3005")->Count(), 2);
}

TEST_F(ArtifactCollection, EverySummonBringsAnArtifact) {
  // Adds levels to copies because a first piece raises the level from 0 to 1 and not the count.
  // That way any piece won from a summon adds exactly 1.
  const auto owned = [] {
    int all = 0;
    for (const auto& artifact : DataManager::newUserData->playerArtifactData->userPropDataList) {
      all += artifact->Count() + artifact->level;
    }
    return all;
  };
  for (int i = 0; i < 30; ++i) {
    const int before = owned();
    props.Lottery(1);
    EXPECT_EQ(owned(), before + 1);
  }
  // Ten at once with an id given must include that artifact. Together with the 30 before, these 40
  // summons reach summon level 2.
  props.Lottery(10, "3002");
  EXPECT_GE(props.GetPropData("3002")->level, 1);
  EXPECT_EQ(UserResourcesManager::Instance().SummonLevel(), 2);
}

}  // namespace
