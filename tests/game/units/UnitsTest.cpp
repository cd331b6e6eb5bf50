/*
 * Spawns units by card id in a battle played frame by frame and checks how they walk, strike,
 * dodge, take wounds, fall and rise. A test builds a fresh world, steps it until a blow lands or a
 * time has passed, and then reads the units, the two posts that count what hits them, or the
 * registry. Chances are set to 0 or 1 where one blow must be exact, and are otherwise met with
 * many tries. Decks and flags live outside the world: flags are set before it is built, a deck
 * after it but before the units that it is to strengthen.
 */
#include <gtest/gtest.h>

#include "engine/base/Format.h"
#include "engine/ui/Layouts.h"
#include "game/battle/artifacts/UnitSpell.h"
#include "game/battle/board/MainCamera.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/units/SkillHold.h"
#include "game/battle/units/Skills.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/meta/cards/EquipCardInfoManager.h"
#include "game/ui/cardupgrade/PropertyItem.h"
#include "tests/game/units/UnitKit.h"
#include "tests/kit/Flags.h"

namespace {

using namespace kit;

// The board is opened once for the whole suite; the battles on it belong to the single tests.
class Units : public testing::Test {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }
};

// Of a people, or of those who strike from near ("0") or afar ("1").
void ChooseDeck(std::string_view people, std::string_view way, std::size_t cards) {
  // A reference to the player's own list, so that clearing and filling it changes the deck itself.
  auto& deck = DataModule::DataManager::newUserData->playerCardData->GetBattleCardIDList();
  deck.clear();
  for (const auto& card : DataModule::DataManager::GlobalInfo->heroCardInfos) {
    // An empty people or way lets any card pass. Cards are taken in the order of the table until
    // the deck has its number, so a table with too few matches gives a smaller deck without
    // complaint.
    if ((people.empty() || card.cardFetters == people) && (way.empty() || card.atkType == way) && deck.size() < cards)
      deck.push_back(std::stoi(card.id));
  }
  // Comes last, when the list is complete.
  EquipCardInfoManager::Instance().Init().Forget();
}

// The posts stand at z -8 and 8, so both units start 12 away from their target. The swordsman has
// to end within his own range of it, the archer has to stop well before it, and neither may touch
// the post of their own side.
TEST_F(Units, WalkToTheirTargetAndStrikeIt) {
  UnitWorld world;
  RoleBehaviour* swordsman = world.Spawn("1005", false, {0, 0, -4});
  RoleBehaviour* archer = world.Spawn("1004", false, {1.73f, 0, -4});
  ASSERT_TRUE(swordsman && archer);
  EXPECT_EQ(swordsman->_instanceID, 1);
  world.Seconds(12);
  EXPECT_GT(world.PostOf(true).hits, 4);
  // The hundredth allows for rounding where he stops just at the edge of his range.
  EXPECT_LE(Distance(swordsman->Place(), world.PostOf(true).Place()), swordsman->PropertyTemp->atkRange + 0.01f);
  EXPECT_GT(Distance(archer->Place(), world.PostOf(true).Place()), 3);
  EXPECT_EQ(world.PostOf(false).hits, 0);
}

// Whatever stands in the tables, and as hard as the card's page says of one that has learnt nothing.
TEST_F(Units, OfEachCardStrikeABuilding) {
  UnitWorld world;
  // A single card is too few for the deck bonuses, which begin at two cards in the cases further
  // down. With one, neither the page nor the blow would be the plain figure.
  ChooseDeck("", "", 1);
  DataModule::DataManager::newUserData->playerCardData->UserHeroCardTalent3Data.clear();
  const Post& post = world.PostOf(true);
  auto& page = *engine::Layouts::Make("PropertyItem")->Get<UIModule::PropertyItem>();
  int level = 0;
  for (const auto& card : DataModule::DataManager::GlobalInfo->heroCardInfos) {
    // Cards without a row to spawn from are passed over and don't use up a level.
    if (!SpawnOrder::OfCard(card.id, false).row) continue;
    DataModule::UserHeroCardData shown(card);
    // Goes round the levels 1 to 6: the first card that can be spawned has level 1, the sixth
    // level 6, the seventh level 1 again.
    shown.level = level++ % 6 + 1;
    page.InitInfo(DataModule::PropertyIconType::RoleAttack, shown, true);
    RoleBehaviour* unit = world.Spawn(card.id, false, post.Place() - engine::Vec3{0, 0, 1}, shown.level);
    ASSERT_TRUE(unit) << card.id;
    // The post counts on from card to card, so a blow is the difference to what it had before.
    const int before = post.hits, damage = post.damage;
    // Stops at the first frame with a hit, which leaves the damage of one blow to compare with the
    // page. The limit lets a card that doesn't strike fail by its id instead of hanging the test.
    for (int frame = 0; frame < 600 && post.hits == before; ++frame) world.Step();
    EXPECT_GT(post.hits, before) << card.id;
    // A catapult's stones hit harder from near.
    if (unit->Kind() != StrConstants::Units::Catapult)
      EXPECT_EQ(page.ShownValue(), std::to_string(post.damage - damage)) << card.id << ", level " << shown.level;
    // It has to be gone before the next one comes, or the blows of two units would mix in the
    // post's sums.
    UnitSpawner::Recycle(*unit);
    world.Seconds(0.5);
  }
}

// Takes one fighter from near and one from afar, as their blows reach the post in different ways.
TEST_F(Units, HitTwiceAsHardWithLuck) {
  UnitWorld world;
  const Post& post = world.PostOf(true);
  for (const char* card : {"1002", "1004"}) {
    RoleBehaviour* unit = world.Spawn(card, false, post.Place() - engine::Vec3{0, 0, 0.8f});
    for (const int times : {1, 2}) {
      // A chance of 0 for the plain blow and of 1 for the lucky one, so nothing is left to the
      // dice: an attack of 10 must do 10 and then 20.
      unit->PropertyTemp->critObb = static_cast<float>(times - 1);
      const int hits = post.hits, damage = post.damage;
      while (post.hits == hits) world.Step();
      EXPECT_EQ(post.damage - damage, times * unit->PropertyTemp->attack) << card;
    }
    UnitSpawner::Recycle(*unit);
  }
}

// Of 900 blows at a chance of 0.2, about 180 should miss and 720 land, one point of damage for
// each. The spread of such a count is 12, the root of 900 * 0.2 * 0.8, so the 60 allowed is five
// times that and chance alone hardly ever breaks it.
TEST_F(Units, DodgeAsOftenAsTheirChanceSays) {
  UnitWorld world;
  RoleBehaviour* unit = world.Spawn("1002", false, {});
  // More health than there are blows, so that it would outlive even a run without any dodge.
  unit->PropertyTemp->hp = unit->PropertyTemp->maxHp = 1000;
  unit->PropertyTemp->missObb = 0.2f;
  for (int blow = 0; blow < 900; ++blow) unit->Wound({.damage = 1});
  EXPECT_NEAR(unit->MaxHp() - unit->Hp(), 720, 60);
}

// Six against six in two rows, 4 apart, with the enemies at level 3 so that it is known who wins.
TEST_F(Units, FightUntilOneSideIsLeft) {
  UnitWorld world;
  for (int i = 0; i < 6; ++i) {
    world.Spawn("1005", false, {(i - 3) * 0.8f, 0, -2});
    world.Spawn("1005", true, {(i - 3) * 0.8f, 0, 2}, 3);
  }
  auto& registry = BattleRegistry::Instance();
  // Read after the spawning, so that the difference holds just what the fight brings in.
  const int coins = BattleGameManager::Instance().hasCoin;
  world.Seconds(40);
  EXPECT_EQ(registry.Roles(false).Count(), 0);
  const int left = registry.Roles(true).Count();
  EXPECT_GT(left, 0);
  // One coin for each enemy that falls: with 4 of the 6 left, there must be 2 more coins than
  // before.
  EXPECT_EQ(BattleGameManager::Instance().hasCoin - coins, 6 - left);
}

// A building is put on the hex between a unit and the post it is sent to. The unit must find it,
// stand still while it breaks it, and then walk on.
TEST_F(Units, BreakABuildingInTheirWay) {
  UnitWorld world;
  HexBehaviour &hex = *HexManager::TryGetHexAt({0, 0, 0}), &ahead = *hex.Neighbour(WallType::Up);
  ahead.isEnemyHex = true;
  ahead.Hold(BattleDeck::BuildingOf(BattleDeck::GoldMineId));
  ahead.OpenHex(true);
  world.Seconds(1);
  auto& buildings = BattleRegistry::Instance().Architectures(true);
  // The world registered its post first, so the building that has just come is the last in the
  // list.
  const EntityBase* mine = buildings.Get(buildings.Count() - 1);
  ASSERT_TRUE(ahead.hasArchitecture);
  RoleBehaviour* unit = world.Spawn("1005", false, hex.Center());
  // Both the present range and the one it was born with are set, so that they agree on 3.
  unit->PropertyTemp->atkRange = unit->bornAtkRange = 3;
  // A quarter of the building's health for a blow: one leaves it standing, which the check after
  // two seconds relies on, and a few more bring it down.
  unit->PropertyTemp->attack = mine->Hp() / 4;
  // The target is set by hand, as the building only counts as an obstacle on the way to something
  // behind it.
  unit->_targetTrans = &world.PostOf(true).Object();
  EXPECT_FALSE(unit->FindFirstEnemyObstacleInPath({0, 0, -1}, 3)) << "that lies behind it";
  // The right way, but 1.9 is too short to reach the building.
  EXPECT_FALSE(unit->FindFirstEnemyObstacleInPath({0, 0, 1}, 1.9f));
  unit->CheckAndBreakWall();
  ASSERT_TRUE(unit->_isBreakingWall);
  const engine::Vec3 place = unit->Place();
  world.Seconds(2);
  // Compared exactly: it must not creep forward while it strikes.
  EXPECT_EQ(unit->Place(), place);
  EXPECT_FALSE(ahead.isDestroy) << "one blow for each swing";
  world.Seconds(20);
  EXPECT_TRUE(ahead.isDestroy);
  EXPECT_FALSE(unit->_isBreakingWall);
  EXPECT_GT(unit->Place().z, place.z + 1) << "it goes on";
}

TEST_F(Units, MakeRoomForEachOtherFromTheirFirstStep) {
  const Flags flags("{}");
  UnitWorld world;
  // Both are put on the very same spot, where there is no direction that leads from one to the
  // other.
  const RoleBehaviour *one = world.Spawn("1005", false, {0, 0, -4}), *other = world.Spawn("1005", false, {0, 0, -4});
  world.Seconds(1);
  EXPECT_GT(Distance(one->Place(), other->Place()), 0.4f);
}

TEST_F(Units, GoRoundWhoStrikes) {
  const Flags flags("{}");
  // Up just while the world is built, so that the battle begins with it and no later test inherits
  // it.
  BattleModes::UnitCollision = true;
  UnitWorld world;
  BattleModes::UnitCollision = false;
  std::vector<RoleBehaviour*> column;
  // A column one behind the other at z 5, 4, 3, 2, 1 and 0. The first is 3 from the post at z 8,
  // and those behind can't reach it without passing him.
  for (int i = 0; i < 6; ++i) column.push_back(world.Spawn("1005", false, {0, 0, 5.f - i}));
  world.Seconds(4);
  ASSERT_TRUE(column[0]->attacking);
  const engine::Vec3 first = column[0]->Place();
  world.Seconds(16);
  // Whoever strikes holds his ground: the others may not push him while they look for a place.
  EXPECT_EQ(column[0]->Place(), first);
  for (const RoleBehaviour* unit : column) {
    EXPECT_TRUE(unit->attacking) << unit->_instanceID;
    for (const RoleBehaviour* other : column) {
      if (other != unit) EXPECT_GT(Distance(unit->Place(), other->Place()), 0.9f);
    }
  }
}

// Stuns follow one another: 1 and 2 seconds make 3, so the unit is still stunned after 2.9 and
// free after 3.1. If just the longest counted, it would be free after 2. Both settings of the flag
// have to agree on this.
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
    // A dodged blow would spoil the exact sums below.
    units[i]->PropertyTemp->missObb = 0;
    if (i > 0) units[0]->LinkPact(*units[i], 0.5f);
  }
  const auto lost = [&](int i) { return units[i]->MaxHp() - units[i]->Hp(); };
  // The links take their halves in turn, from what is left: of 10 the first takes 5, of the other
  // 5 the second takes 2, as 2.5 is cut down, and the remaining 3 stay with the one who was hit.
  units[0]->Wound({.damage = 10});
  EXPECT_EQ(lost(0), 3);
  EXPECT_EQ(lost(1), 5);
  EXPECT_EQ(lost(2), 2);
  units[0]->AddShield(10, false);
  // The links take their part before the shield does. Just the 3 that stay with the unit reach it,
  // so 10 becomes 7 and its health is untouched.
  units[0]->Wound({.damage = 10, .burnsToSkeleton = true});
  EXPECT_EQ(lost(0), 3);
  EXPECT_EQ(units[0]->ShieldValue, 7);
  units[0]->AddShield(5, false);
  EXPECT_EQ(units[0]->ShieldValue, 7) << "shields don't add up";
  // Taken anew, since the blow on the shielded unit has also reached the linked ones.
  const int before = lost(2);
  units[2]->SetStat(Stat::DamageReduce, 0.5f);
  units[2]->Wound({.damage = 10});
  // Half of the 10 is warded off. The link works one way: a blow on this one isn't shared back.
  EXPECT_EQ(lost(2), before + 5);
}

TEST_F(Units, LeaveWhoIsCharmedAlone) {
  for (const char* mover : {"{}", R"({"PerformanceImproveV1": 1})"}) {
    SCOPED_TRACE(mover);
    const Flags flags(mover);
    UnitWorld world;
    // Close enough to strike at once, so that the charm comes in the middle of a fight.
    RoleBehaviour *unit = world.Spawn("1005", false, {0, 0, -0.3f}), *foe = world.Spawn("1005", true, {0, 0, 0.3f});
    const int health = foe->Hp();
    for (int frame = 0; frame < 300 && foe->Hp() == health; ++frame) world.Step();
    foe->Charm(true);
    const int left[] = {unit->Hp(), foe->Hp()};
    world.Seconds(3);
    // Shows that they were really fighting; otherwise the unchanged health below would prove
    // nothing.
    EXPECT_LT(left[1], health);
    EXPECT_EQ(unit->Hp(), left[0]);
    EXPECT_EQ(foe->Hp(), left[1]);
  }
}

// Measures a figure twice, with a deck one card short of a bonus and with one that just reaches
// it, and wants the second to be greater. Thus both the bonus and the number of cards at which it
// begins are checked, but not its size.
TEST_F(Units, AreStrongerInADeckOfTheirKind) {
  using Figure = float (*)(UnitWorld&, RoleBehaviour&);
  const Figure attack = [](UnitWorld&, RoleBehaviour& unit) { return static_cast<float>(unit.PropertyTemp->attack); };
  const Figure reach = [](UnitWorld&, RoleBehaviour& unit) { return unit.PropertyTemp->atkRange; };
  const Figure speed = [](UnitWorld&, RoleBehaviour& unit) { return unit.PropertyTemp->moveSpeed; };
  const Figure health = [](UnitWorld&, RoleBehaviour& unit) { return static_cast<float>(unit.MaxHp()); };
  // Gives it a round 1000 of health and no chance to dodge, so that what is left after 100 from
  // afar depends on its defence alone.
  const Figure leftAfterAnArrow = [](UnitWorld&, RoleBehaviour& unit) {
    unit.PropertyTemp->hp = unit.PropertyTemp->maxHp = 1000;
    unit.PropertyTemp->missObb = 0;
    unit.Wound({.damage = 100, .atkWayType = DataModule::AtkWayType::Remote});
    return static_cast<float>(unit.Hp());
  };
  const Figure blowAtABuilding = [](UnitWorld& world, RoleBehaviour& unit) {
    unit.PropertyTemp->critObb = 0;
    const Post& post = world.PostOf(true);
    while (post.hits == 0) world.Step();
    // By the number of hits, since two units are in the field and may both strike in the frame in
    // which the wait ends.
    return static_cast<float>(post.damage) / static_cast<float>(post.hits);
  };
  const struct {
    const char *people, *way;
    std::size_t cards;
    const char* unit;
    Figure figure;
  } cases[] = {
      {"0", "", 2, "1002", speed},  {"0", "", 6, "1002", blowAtABuilding}, {"2", "", 4, "1005", leftAfterAnArrow},
      {"3", "", 2, "1008", reach},  {"3", "", 4, "1008", attack},          {"3", "", 6, "1008", leftAfterAnArrow},
      {"", "0", 5, "1005", attack}, {"", "0", 7, "1005", health},          {"", "1", 5, "1004", attack},
      {"", "1", 7, "1004", reach}};
  // People, way, number of cards, the unit and what is measured on it. Where people or way is
  // empty, the other alone decides.
  for (const auto& each : cases) {
    SCOPED_TRACE(std::string(each.people) + each.way + " " + std::to_string(each.cards));
    float figures[2];
    for (const bool isEnough : {false, true}) {
      // Posts just 4 apart, so that the way to the first blow is short.
      UnitWorld world(4);
      // The bool counts as 0 or 1: a case of 6 cards is tried with 5 first and then with 6. The
      // deck has to stand before the units are spawned.
      ChooseDeck(each.people, each.way, each.cards - !isEnough);
      world.Spawn(each.unit, false, {0.4f, 0, 0});
      // The one that is measured comes second, when another of its kind already stands beside it.
      figures[isEnough] = each.figure(world, *world.Spawn(each.unit, false, {}));
    }
    EXPECT_GT(figures[1], figures[0]);
  }
}

// The player's undead may rise where they fell.
class UndeadWorld : public UnitWorld {
 public:
  UndeadWorld() {
    // The base has begun the battle by now; the deck is in place before the first skeleton is
    // spawned.
    DataModule::DataManager::newUserData->playerCardData->GetBattleCardIDList() = {1003, 1016, 1017, 1020};
    EquipCardInfoManager::Instance().Init().Forget();
  }
  // One after the other falls, until one has risen.
  RoleBehaviour* SeeRise(auto before, auto whileItLies) {
    // Whether one rises is left to chance, hence up to 60 tries. Those who stay down leave the
    // player's side empty, which makes the count below a sure sign.
    for (int i = 0; i < 60; ++i) {
      RoleBehaviour* skeleton = Spawn("1003", false, {0, 0, -6});
      before(*skeleton);
      skeleton->Wound({.damage = 100000});
      // Called before any further frame, while it has fallen but can't yet have risen.
      whileItLies(*skeleton);
      Seconds(2);
      // It is the same object that fell, so the pointer is still the right one.
      if (BattleRegistry::Instance().Roles(false).Count() > 0) return skeleton;
    }
    ADD_FAILURE() << "nobody rises";
    // The failure is noted already; a fresh unit lets the caller read on without a null pointer.
    return Spawn("1003", false, {});
  }
};

// At full health, and as a newcomer to all lists.
TEST_F(Units, OfManyUndeadOneRises) {
  UndeadWorld world;
  auto& registry = BattleRegistry::Instance();
  int number = 0;
  // Overwritten at each fall, so in the end it holds the number of the one who rose, from before
  // its death.
  const RoleBehaviour* risen = world.SeeRise([&](const RoleBehaviour& skeleton) { number = skeleton._instanceID; },
                                             [&](const RoleBehaviour& skeleton) {
                                               EXPECT_EQ(registry.Roles(false).Count(), 0);
                                               EXPECT_FALSE(skeleton.CurrentHex());
                                             });
  EXPECT_EQ(registry.Roles(false)[0], risen);
  // The same object, but under a new number, so what was meant for the fallen one doesn't fit it.
  EXPECT_NE(risen->_instanceID, number);
  EXPECT_EQ(risen->Hp(), risen->MaxHp());
  EXPECT_TRUE(risen->CurrentHex());
}

// While its body comes down, or is moved.
TEST_F(Units, TheBarOfTheFallenStaysAlsoIfTheyRise) {
  const Flags flags(R"({"PerformanceImproveV1": 1})");
  UndeadWorld world;
  BuildMainCamera(*engine::SceneObject::Create("CameraRoot"));
  auto& texts = FloatingTextManager::Instance();
  texts.Init().Forget();
  world.SeeRise([](const RoleBehaviour&) {},
                [&](const RoleBehaviour& skeleton) {
                  // Guards the calls of back() below; it leaves just this lambda, not the test.
                  ASSERT_FALSE(texts.Bars().empty());
                  const engine::Vec3 place = texts.Bars().back().place;
                  skeleton.Object().SetPosition({3, 0, -6});
                  world.Step();
                  EXPECT_EQ(texts.Bars().back().place, place);
                });
}

// The hold is a local of the coroutine, so it lasts as long as the dash is awaited and ends with
// the task.
engine::Task<> Charge(RoleBehaviour& unit) {
  const SkillHold hold(unit, true);
  co_await Skills::Dash(unit, {0, 0, 6}, 2, 1, {0});
}

// It fell in the middle of a charge, strong and on the other side; both spells end while it lies there.
TEST_F(Units, WhoRisesIsFreeOfWhatHasEnded) {
  for (const char* mover : {"{}", R"({"PerformanceImproveV1": 1})"}) {
    SCOPED_TRACE(mover);
    const Flags flags(mover);
    UndeadWorld world;
    // Adds the whole attack once more and takes as much away again: 10 becomes 20, then 10.
    UnitSpell horn([](RoleBehaviour& unit) { unit.AddTempAttack(1, false); },
                   [](RoleBehaviour& unit) { unit.AddTempAttack(-1, false); });
    UnitSpell charm([](RoleBehaviour& unit) { unit.Charm(true); }, [](RoleBehaviour& unit) { unit.Charm(false); });
    int attack = 0;
    const RoleBehaviour* risen = world.SeeRise(
        [&](RoleBehaviour& skeleton) {
          attack = skeleton.PropertyTemp->attack;
          horn.Cast(skeleton);
          charm.Cast(skeleton);
          EXPECT_EQ(skeleton.PropertyTemp->attack, 2 * attack);
          EXPECT_TRUE(skeleton.isEnemy);
          // Runs on by itself; a tenth of a second later the blow falls in the middle of it.
          Charge(skeleton).Forget();
          world.Seconds(0.1);
        },
        [&](const RoleBehaviour&) {
          // The spells end on a body that lies there. If that were still counted against the risen
          // one, its attack or its side would come out wrong.
          horn.LiftAll();
          charm.LiftAll();
        });
    EXPECT_EQ(risen->PropertyTemp->attack, attack);
    EXPECT_FALSE(risen->isEnemy);
    const float before = risen->Place().z;
    world.Seconds(1);
    // Had the hold of the broken charge stayed on it, it would stand still.
    EXPECT_GT(risen->Place().z, before + 0.5f) << "it walks";
  }
}

// Coins, units with their places and health, and what would be rolled next.
std::string Fight() {
  UnitWorld world;
  for (int i = 0; i < 10; ++i) {
    for (const bool isEnemy : {false, true}) {
      const char* cards[] = {"1005", "1004", "1003"};
      // The cards take turns, four, three and three on a side, in rows 10 apart that face each
      // other.
      world.Spawn(cards[i % 3], isEnemy, {(i - 5) * 0.7f, 0, isEnemy ? 5.f : -5.f});
    }
  }
  world.Seconds(15);
  std::string state = std::to_string(BattleGameManager::Instance().hasCoin);
  for (const bool isEnemy : {false, true}) {
    // Listed in the registry's order, so a different order counts as a different battle too.
    auto& units = BattleRegistry::Instance().Roles(isEnemy);
    for (int i = 0; i < units.Count(); ++i) {
      const auto place = units[i]->Place();
      state +=
          engine::Format("\n{0} {1} {2} {3} {4}", units[i]->_instanceID, units[i]->Hp(), place.x, place.y, place.z);
    }
  }
  // Rolls once more from the shared dice: two fights that look alike but used a different number
  // of rolls give themselves away here.
  return state + "\n" + std::to_string(engine::Dice::Shared().Range(0, 1000000));
}

TEST_F(Units, TheSameSeedFightsTheSameBattle) {
  // Kept as text, so that a failure shows which unit differs.
  const std::string first = Fight();
  // Whatever else the program has made meanwhile.
  for (int i = 0; i < 100; ++i) engine::Destroy(engine::SceneObject::Create("Anything"));
  EXPECT_EQ(Fight(), first);
}

}  // namespace
