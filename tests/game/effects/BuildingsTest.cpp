// What buildings do by themselves, and what blows do to them.
#include <gtest/gtest.h>

#include "game/battle/flow/SpawnLimits.h"
#include "game/battle/talents/EntityTalents.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/data/records/PlayerCardData.h"
#include "game/data/records/PlayerMainCityData.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "tests/game/units/UnitKit.h"
#include "tests/kit/Flags.h"

namespace {

using namespace kit;
using DataModule::DataManager;
using DataModule::RareLevel;
using engine::Vec3;

// Builds single buildings straight from an order, without cards being played, and lets the world's
// clock run. The tests then compare units, coins and lost hp at chosen moments.
class Buildings : public testing::Test {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }

  // The building of a card; a main tower without one.
  static ArchitectureBehaviour& Build(std::string_view card, bool isEnemy = false, Vec3 place = {},
                                      RareLevel rareLevel = RareLevel::R) {
    BuildOrder order{.isEnemy = isEnemy, .cardId = std::string(card), .cardLevel = 1, .rareLevel = rareLevel};
    if (!card.empty()) {
      const auto& tables = *DataManager::GlobalInfo;
      // Both lookups are used without a check, so the card has to be in the shipped tables.
      order.info = tables.architectureInfos.Find(tables.heroCardInfos.Find(card)->architecturdID);
    }
    engine::SceneObject* model = engine::SceneObject::Create("Building");
    model->SetPosition(place);
    return *ArchitectureBehaviour::Start(*model, order);
  }
  static int Units(bool isEnemy = false) { return BattleRegistry::Instance().Roles(isEnemy).Count(); }
  // Stands there and can bear a lot.
  RoleBehaviour& Target(bool isEnemy, Vec3 place) {
    RoleBehaviour* unit = world.Spawn("1002", isEnemy, place);
    // Both are raised together because Lost is their difference; raising one alone would show a
    // loss before the first blow.
    unit->PropertyTemp->hp = unit->PropertyTemp->maxHp = 100000;
    unit->PropertyTemp->missObb = 0;
    unit->Dizzy(1000);
    return *unit;
  }
  static int Lost(const EntityBase& entity) { return entity.MaxHp() - entity.Hp(); }

  UnitWorld world;
};

// The times add up. The first unit is there at 2.7 s and the second at period + 2.7 s. The mine is
// checked at payday - 0.1 s and again at payday + 0.2 s. The pause of 30 s counts for nothing.
TEST_F(Buildings, WorkByTheirOwnClock) {
  const ArchitectureBehaviour &barracks = Build("1039"), &mine = Build("1001", false, {4, 0, 0});
  const double period = barracks.PropertyTemp->spawnTime / 1000, payday = mine.PropertyTemp->spawnTime / 1000;
  // The second unit has to come before the mine pays, or the remaining wait below would be
  // negative.
  ASSERT_GT(payday, period + 3);
  // The assignment yields hasCoin itself, so this reference follows the live number of coins.
  const int& coins = BattleGameManager::Instance().hasCoin = 0;
  world.Seconds(2.3);
  EXPECT_EQ(Units(), 0) << "the first ones are on their way";
  world.Seconds(0.4);
  EXPECT_EQ(Units(), 1);
  BattleGameManager::Instance().SetGamePaused(true);
  world.Seconds(30);
  BattleGameManager::Instance().SetGamePaused(false);
  EXPECT_EQ(Units(), 1);
  EXPECT_EQ(coins, 0);
  world.Seconds(period - 0.4);
  EXPECT_EQ(Units(), 1);
  world.Seconds(0.4);
  EXPECT_EQ(Units(), 2);
  world.Seconds(payday - period - 2.8);
  EXPECT_EQ(coins, 0);
  world.Seconds(0.3);
  EXPECT_EQ(coins, mine.PropertyTemp->attack) << "after a whole period";
}

TEST_F(Buildings, BarracksTakeNoMorePlacesThanThereAre) {
  SpawnLimits& limits = SpawnLimits::Instance();
  // Fills the places of the player's side, so that both barracks have to wait.
  limits.ReserveRoleSlot(false, 100);
  Build("1002");
  ArchitectureBehaviour& legend = Build("1002", false, {4, 0, 0}, RareLevel::SSSR);
  world.Seconds(4);
  EXPECT_EQ(Units(), 0) << "no room";
  limits.ReleaseReservedSlot(false, 100);
  // Somebody leaves: both wait for that, the legendary one comes first.
  RoleBehaviour* counted = engine::SceneObject::Create("unit")->Add<RoleBehaviour>();
  limits.Take(*counted, {.CountInMainPopulation = true});
  limits.GiveBack(*counted);
  world.Seconds(0.7);
  ASSERT_EQ(Units(), 1);
  EXPECT_EQ(BattleRegistry::Instance().Roles(false)[0]->rareLevel, RareLevel::SSSR);
  // After two more periods there is still one legendary unit, although places are free, because
  // the first one is alive.
  world.Seconds(legend.PropertyTemp->spawnTime / 1000 * 2);
  int legends = 0;
  for (int i = 0; i < Units(); ++i) legends += BattleRegistry::Instance().Roles(false)[i]->rareLevel == RareLevel::SSSR;
  EXPECT_EQ(legends, 1) << "one for each such barracks";

  // One that falls while its units are on their way leaves no place taken.
  const int room = limits.GetAvailableSlots(true);
  ArchitectureBehaviour& doomed = Build("1002", true, {0, 0, 6});
  // At 2.2 s the unit is still on its way, but its place is already taken, hence one less. When
  // the barracks falls, the place has to come back and the unit must not appear.
  world.Seconds(2.2);
  EXPECT_EQ(limits.GetAvailableSlots(true), room - 1);
  doomed.Wound({.damage = 100000});
  engine::Destroy(&doomed.Object());
  world.Seconds(1);
  EXPECT_EQ(limits.GetAvailableSlots(true), room);
  EXPECT_EQ(Units(true), 0);
}

TEST_F(Buildings, ABarracksKeepsAsManyUnitsAsItsRowSays) {
  const Flags flags(R"({"UnitsCountLimit": 1})");
  ArchitectureBehaviour& barracks = Build("1020");
  const int most = DataManager::GlobalInfo->roleInfos.Find(barracks.PropertyTemp->roleID)->unitsCountLimit;
  ASSERT_GT(most, 1);
  // One unit a second, so the time below is enough for more units than the limit allows and only
  // the limit can stop them.
  barracks.PropertyTemp->spawnTime = 1000;
  world.Seconds(most + 5);
  EXPECT_EQ(Units(), most);
  // A death makes room for one more, and the barracks fills it without being told.
  BattleRegistry::Instance().Roles(false)[0]->ImmediateDead();
  EXPECT_EQ(Units(), most - 1);
  world.Seconds(3);
  EXPECT_EQ(Units(), most);
}

// One hero for each barracks of his, also while others are on their way, and after one that fell before its hero came.
TEST_F(Buildings, AsManyHeroesLiveAsThereAreBarracksForThem) {
  // This barracks falls at 2.2 s with its hero on the way. If its claim stayed behind, the two
  // built next could not be told from three, or one of them might never send its hero.
  ArchitectureBehaviour& doomed = Build("1002", false, {0, 0, -4}, RareLevel::SSSR);
  world.Seconds(2.2);
  doomed.Wound({.damage = 100000});
  engine::Destroy(&doomed.Object());
  Build("1002", false, {}, RareLevel::SSSR);
  Build("1002", false, {4, 0, 0}, RareLevel::SSSR);
  const auto& units = BattleRegistry::Instance().Roles(false);
  int most = 0, came = 0, before = 0;
  // 360 steps of half a second make three minutes. Every twentieth step, so every ten seconds, one
  // hero is killed to make room for the next.
  for (int i = 0; i < 360; ++i) {
    world.Seconds(0.5);
    most = std::max(most, units.Count());
    came += std::max(0, units.Count() - before);
    if (i % 20 == 19 && units.Count() > 0) units[0]->ImmediateDead();
    // Taken after the kill, so that the next arrival shows as a rise and is counted in came.
    before = units.Count();
  }
  EXPECT_EQ(most, 2);
  EXPECT_GT(came, 5);
}

TEST_F(Buildings, AMainTowerPaysAndDefendsItself) {
  // Set before the tower is built. The checks show the three figures at work: 30 hp lost with each
  // shot, 500 hp for the tower and 3 coins for each payment.
  DataManager::newUserData->playerMainCityData->playerTalentNew = {{"1001", 30}, {"1002", 500}, {"1003", 3}};
  const int& coins = BattleGameManager::Instance().hasCoin = 0;
  const RoleBehaviour &near = Target(true, {0, 0, 5}), &far = Target(true, {0, 0, 8.5f});
  ArchitectureBehaviour& tower = Build("");
  EXPECT_EQ(tower.Hp(), 500);
  world.Seconds(1.2);
  EXPECT_EQ(coins, 3);
  world.Seconds(1);
  EXPECT_EQ(Lost(near), 0) << "it still aims";
  world.Seconds(0.8);
  EXPECT_EQ(Lost(near), 30);
  world.Seconds(2);
  EXPECT_EQ(Lost(near), 60);
  // Only the unit 5 away is hit; the one 8.5 away stays whole even after two shots.
  EXPECT_EQ(Lost(far), 0);
  world.Seconds(4.3);
  EXPECT_EQ(coins, 6);
  // 499 of 500 leave one hp, on which the tower still stands; the last one brings it down and
  // marks the main tower as destroyed.
  tower.Wound({.damage = 499});
  EXPECT_FALSE(tower.isDead);
  tower.Wound({.damage = 1});
  EXPECT_TRUE(tower.isDead);
  EXPECT_TRUE(BattleGameSceneManager::Instance().playerMainTowerIsDestroy);
}

void ChooseDeck(std::string_view people, std::size_t cards) {
  auto& deck = DataManager::newUserData->playerCardData->GetBattleCardIDList();
  deck.clear();
  for (const auto& card : DataManager::GlobalInfo->heroCardInfos) {
    // Takes the first matching cards in the order of the table. If the people has fewer than asked
    // for, the deck is smaller.
    if (card.cardFetters == people && deck.size() < cards) deck.push_back(std::stoi(card.id));
  }
  // The list was changed in place, so listeners only learn of the new deck through this event.
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::ChangeCardDeckCofig);
}

TEST_F(Buildings, AreBetterInADeckOfTheirPeople) {
  const auto build = [](std::string_view people, std::size_t cards, std::string_view building) {
    ChooseDeck(people, cards);
    const auto fetter = people == "1" ? DataModule::CardFettersType::Undead : DataModule::CardFettersType::Terran;
    return ArchitectureBehaviour::Start(
        *engine::SceneObject::Create("Barracks"),
        {.info = DataManager::GlobalInfo->architectureInfos.Find(building), .cardLevel = 1, .fetterType = fetter});
  };
  // Units add up over the two rounds: with five cards one unit comes, with six two more, so 1 and
  // then 1 + 2 = 3.
  for (const auto& [cards, units] : {std::pair(5, 1), {6, 3}}) {
    ArchitectureBehaviour* barracks = build("1", static_cast<std::size_t>(cards), "1003");
    world.Seconds(2.8);
    // Destroyed before the next round, so that it sends nothing more into the second count.
    engine::Destroy(&barracks->Object());
    EXPECT_EQ(Units(), units) << "six undead send two at a time";
  }
  // Two cards already help: more hp for a human building, and a shorter period for an undead
  // barracks.
  EXPECT_GT(build("2", 2, "1005")->MaxHp(), build("2", 1, "1005")->MaxHp());
  EXPECT_LT(build("1", 2, "1003")->PropertyTemp->spawnTime, build("1", 1, "1003")->PropertyTemp->spawnTime);
}

TEST_F(Buildings, SixHumansPayACoinEveryFiveSeconds) {
  ChooseDeck("2", 6);
  // Set after the building has started, so it has to be read while the building works and not just
  // once at its start. In 11 s the payments at 5 and 10 s fit, which makes 2 coins.
  Build("1014").fetterType = DataModule::CardFettersType::Terran;
  const int& coins = BattleGameManager::Instance().hasCoin = 0;
  world.Seconds(11);
  EXPECT_EQ(coins, 2);
}

TEST_F(Buildings, TowersShootWhoeverIsInReach) {
  const ArchitectureBehaviour& bow = Build("1014");
  world.Seconds(4);
  // It has looked in vain, and looks again soon.
  const RoleBehaviour& enemy = Target(true, {0, 0, 3});
  world.Seconds(1.5);
  EXPECT_EQ(Lost(enemy), bow.PropertyTemp->attack);

  // A stone whose target is gone when the arm comes round falls where that stood.
  ArchitectureBehaviour& catapult = Build("1015", true, {0, 0, 8});
  RoleBehaviour &gone = Target(false, {0, 0, 5}), &bystander = Target(false, {0.4f, 0, 5});
  // Hidden, so that the catapult can't choose it and aims at the other unit. It stands 0.4 beside
  // that one and is hurt by a stone that was never meant for it.
  bystander.StealthIng = true;
  while (!catapult.CurrentTarget()) world.Step();
  UnitSpawner::Recycle(gone);
  world.Seconds(1.8);
  const int lost = Lost(bystander);
  EXPECT_GT(lost, 0);
  bystander.StealthIng = false;
  // Once visible, the bystander is the only target left. One whole period and some time for the
  // throw are enough for the next stone.
  world.Seconds(catapult.PropertyTemp->spawnTime / 1000 + 2);
  EXPECT_GT(Lost(bystander), lost);
}

TEST_F(Buildings, TalentsOfATowerHearOfAllItsTime) {
  struct Watch final : EntityTalents {
    explicit Watch(float& seconds) : seconds(seconds) {}
    void Publish(CombatEvent& event) override { seconds += event.deltaTime; }
    // Asks for the ticks, whose deltaTime Publish adds up.
    bool HearsTicks() const override { return true; }
    float& seconds;
  };
  ArchitectureBehaviour& tower = Build("1014");
  float seconds = 0;
  tower.talents = std::make_unique<Watch>(seconds);
  world.Seconds(3);
  BattleGameManager::Instance().SetGamePaused(true);
  world.Seconds(3);
  // Three seconds of play and three of pause give 3 and not 6: the ticks together cover the time
  // played, and nothing is added during the pause.
  EXPECT_NEAR(seconds, 3, 0.1);
}

TEST_F(Buildings, ATowersArmourTakesItsShare) {
  ArchitectureBehaviour& tower = Build("1014");
  ASSERT_TRUE(tower.SetStat(Stat::DamageReduce, 0.5f));
  tower.Wound({.damage = 10});
  // A reduction of 0.5 leaves half of the blow: 10 * (1 - 0.5) = 5.
  EXPECT_EQ(Lost(tower), 5);
}

TEST_F(Buildings, GiveBlowsBack) {
  ArchitectureBehaviour& building = Build("1002", true);
  RoleBehaviour& unit = Target(false, {0, 0, 2});
  const auto hurts = [&](int damage) {
    // Losses pile up on the unit, so only the difference tells what this one blow gave back.
    const int before = Lost(unit);
    building.Wound({.damage = damage, .attacker = &unit});
    return Lost(unit) - before;
  };
  building.PropertyTemp->hp = 10000;
  EXPECT_EQ(hurts(40), 0);
  building.reflection.AddTempDamageReflect(0.5f);
  // Half of 40 is 20. Of a blow of 1 the half is cut to 0, so nothing comes back.
  EXPECT_EQ(hurts(40), 20);
  EXPECT_EQ(hurts(1), 0);
  building.reflection.AddTempDamageReflectFixed(5, 0);
  // The fixed 5 is given back in place of the share, not added to it, or it would be 25.
  EXPECT_EQ(hurts(40), 5);
  building.reflection.AddTempDamageReflect(-1);
  // With the share pushed below zero nothing comes back, although the fixed amount was never taken
  // away.
  EXPECT_EQ(hurts(40), 0);
  // The building bears each blow in full, whatever it gives back: four of 40 and one of 1.
  EXPECT_EQ(building.Hp(), 10000 - 4 * 40 - 1);
}

}  // namespace
