// The older talents at work.
#include <gtest/gtest.h>

#include "game/battle/talents/EntityTalents.h"
#include "game/battle/talents/LegacyTalent.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalCardTalentInfo.h"
#include "game/meta/cards/ResolvedGoldSkillVariant.h"
#include "tests/game/units/UnitKit.h"
#include "tests/kit/Flags.h"
#include "tests/kit/Tuned.h"

namespace {

using namespace kit;
using DataModule::DataManager;

// Checks the older talents by spawning units that have learnt them and reading what changes in
// blows, figures and neighbours. The fixture first fixes the talents' table values, then With
// writes a card's talents into the user data and spawns the unit, so the learning has to come
// before the spawn. BlowAt sends an attack event through the unit's talents and returns the damage
// they leave in it. Nobody is wounded that way, so the same target can be struck again and again.
class LegacyTalentsAtWork : public testing::Test {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }

  LegacyTalentsAtWork() {
    // What the tests count on.
    for (const auto& [id, value] : {std::pair{"10001", "0.2"},
                                    {"10041", "0.25"},
                                    {"20051", "0.1"},
                                    {"20061", "0.1"},
                                    {"300121", "0.1"},
                                    {"300141", "0.02"},
                                    {"300311", "0.15"},
                                    {"300321", "0.08"},
                                    {"300611", "0.04"}}) {
      // Written into the shared table before any unit spawns, so the numbers expected below follow
      // from these values and not from the game's balance.
      Tuned(DataManager::GlobalInfo->cardTalent2InfoList.Get(id)).value = value;
    }
  }

  // The player's unit of this card, which has learnt these.
  RoleBehaviour* With(const std::vector<std::string>& talents, std::string_view card = "1002",
                      engine::Vec3 place = {}) {
    auto& learnt = DataManager::newUserData->playerCardData->UserHeroCardTalent2Data[card];
    // The list belongs to the card, not to the unit. Without this a second unit of the same card
    // would also carry the talents of the first.
    learnt.clear();
    for (const std::string& id : talents) {
      learnt.push_back(std::make_shared<DataModule::Talent2Data>());
      learnt.back()->id = learnt.back()->baseId = id;
      learnt.back()->level = 1;
    }
    return UnitWorld::Spawn(card, false, place);
  }
  static int BlowAt(RoleBehaviour* unit, EntityBase* target, int damage = 100) {
    CombatEvent event{.type = CombatEventType::BeforeAttack,
                      .target = target,
                      .damage = damage,
                      .isBuildDamage = target->IsBuilding()};
    // The talents change the damage within the event itself, which is why it is read back after
    // publishing.
    unit->talents->Publish(event);
    return event.damage;
  }

  Flags flags{"{}"};
  UnitWorld world;
};

TEST_F(LegacyTalentsAtWork, AllOfTheTableDoSomething) {
  for (const auto& row : DataManager::GlobalInfo->cardTalent2InfoList) {
    if (row.rareLevel == "SSSR") continue;
    // Talents are looked up by the row's id without its last character: row 300141 is found as
    // 30014.
    EXPECT_TRUE(LegacyTalents::Find(std::string_view(row.id).substr(0, row.id.size() - 1))) << row.id;
  }
}

TEST_F(LegacyTalentsAtWork, ChangeBlowsByWhomTheyMeet) {
  RoleBehaviour* orc = With({"10001", "10041"});
  EntityBase& building = world.PostOf(true);
  EntityBase *undead = world.Spawn("1003", true, {1, 0, 3}), *human = world.Spawn("1005", true, {2, 0, 3});
  // 100 with 0.2 more against the building, 100 with 0.25 more against the undead, and nothing
  // more against the human, so neither talent spills over to the wrong target.
  EXPECT_EQ(BlowAt(orc, &building), 120);
  EXPECT_EQ(BlowAt(orc, undead), 125);
  EXPECT_EQ(BlowAt(orc, human), 100);

  RoleBehaviour* hunter = With({"300141"});
  // The bonus grows with blows on the same target: 1000, then 1020, then 1040 at 0.02 a step. A
  // new target starts again at 1000.
  EXPECT_EQ(BlowAt(hunter, human, 1000), 1000);
  EXPECT_EQ(BlowAt(hunter, human, 1000), 1020);
  EXPECT_EQ(BlowAt(hunter, human, 1000), 1040);
  EXPECT_EQ(BlowAt(hunter, undead, 1000), 1000);
}

TEST_F(LegacyTalentsAtWork, RaiseFiguresFromTheBeginning) {
  const RoleBehaviour *plain = With({}), *raised = With({"20051", "20061", "300121"});
  EXPECT_EQ(raised->MaxHp(), plain->MaxHp() * 11 / 10);
  // The unit must start full at the raised maximum, not with the health it would have had without
  // the talent.
  EXPECT_EQ(raised->Hp(), raised->MaxHp());
  EXPECT_FLOAT_EQ(raised->GetAiSPeed(), plain->GetAiSPeed() * 1.1f);
  EXPECT_FLOAT_EQ(raised->bornAtkRange, plain->bornAtkRange * 1.1f);
}

TEST_F(LegacyTalentsAtWork, GiveBackWhatTheyLentAndTook) {
  RoleBehaviour* friendly = With({}, "1005", {0.5f, 0, 0});
  RoleBehaviour* victim = world.Spawn("1003", true, {0, 0, 4});
  // Read before the owner arrives, since its talents change the friend as soon as it is there.
  const float speed = friendly->bornSpeed, victimSpeed = victim->bornSpeed;
  RoleBehaviour* owner = With({"300611", "300321", "300311"});
  EXPECT_FLOAT_EQ(friendly->PropertyTemp->damageReduceObb, 0.04f);
  EXPECT_FLOAT_EQ(friendly->PropertyTemp->moveSpeed, speed * 1.08f);
  BlowAt(owner, victim);
  BlowAt(owner, victim);
  // Two blows, yet only one slowing of 0.15; a second one on top would leave 0.7 or so of the
  // speed.
  EXPECT_FLOAT_EQ(victim->PropertyTemp->moveSpeed, victimSpeed * 0.85f);
  // Once the owner leaves the board, what it gave its friend and took from its victim has to be
  // undone on units that stay.
  UnitSpawner::Recycle(*owner);
  EXPECT_FLOAT_EQ(friendly->PropertyTemp->damageReduceObb, 0);
  EXPECT_FLOAT_EQ(friendly->PropertyTemp->moveSpeed, speed);
  EXPECT_FLOAT_EQ(victim->PropertyTemp->moveSpeed, victimSpeed);
}

TEST_F(LegacyTalentsAtWork, AHeroHasItsSkill) {
  const RoleBehaviour* hero = With({"40321"}, "1034");
  ASSERT_TRUE(hero->CurrentGoldSkillVariant);
  EXPECT_EQ(hero->SkillType, DataModule::GameEventType::OnTime);
  EXPECT_FLOAT_EQ(hero->SkillNumber, hero->CurrentGoldSkillVariant->Value1);
  EXPECT_TRUE(hero->HasSkill());
}

}  // namespace
