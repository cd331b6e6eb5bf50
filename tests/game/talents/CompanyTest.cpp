// Talents that work on friends, on their owner, and on what is left behind.
#include <gtest/gtest.h>

#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/talents/StatRaise.h"
#include "game/battle/talents/TalentV3CurrencyService.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/battle/talents/TalentV3LinkRedirectService.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/ui/framework/PanelArgs.h"
#include "tests/game/talents/TalentKit.h"

namespace {

using namespace kit;

// Tests talents that change somebody else or outlast a blow, and asks above all that what they
// lent is given back exactly, be it after their time, out of reach or when their owner leaves.
// Tick drives the talents by hand with events of half a second, Learnt attaches a single effect
// from a row made up on the spot, and other tests call the services directly. Many figures are
// held by reference, so that a later check reads the present value.
class TalentCompany : public testing::Test {
 protected:
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }
  // Goes in half seconds, rounded up: 2.5 makes five events. For each of them the board takes just
  // one step, so the clock of the talents does not follow that of the board.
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
  // The first is a copy of the born speed, the second a reference that follows each change.
  const float speed = friendly->bornSpeed, &now = friendly->PropertyTemp->moveSpeed;
  RoleBehaviour* drummer = world.With({"300321"});
  Tick(drummer);
  EXPECT_FLOAT_EQ(now, speed * 1.08f);
  Tick(drummer);
  EXPECT_FLOAT_EQ(now, speed * 1.08f) << "once";
  friendly->Object().SetPosition({4, 0, 0});
  Tick(drummer);
  EXPECT_FLOAT_EQ(now, speed) << "out of reach";
  friendly->Object().SetPosition({0.5f, 0, 0});
  Tick(drummer);
  // Set by hand and without a recycle: the unit stays on the board, and the aura must let go of it
  // all the same.
  friendly->isDead = true;
  Tick(drummer);
  EXPECT_FLOAT_EQ(now, speed) << "an undead that fell, and will rise";
  friendly->isDead = false;
  Tick(drummer);
  // No tick follows, so the speed has to come back with the recycling itself.
  UnitSpawner::Recycle(*drummer);
  EXPECT_FLOAT_EQ(now, speed) << "the drummer is gone";

  // Each drummer lends its own 8 percent and they multiply: 1.08 * 1.08 = 1.1664. Taking one share
  // away must leave the other whole.
  RoleBehaviour* drummers[] = {world.With({"300321"}), world.With({"300321"})};
  for (RoleBehaviour* each : drummers) Tick(each);
  EXPECT_FLOAT_EQ(now, speed * 1.08f * 1.08f);
  for (RoleBehaviour* each : drummers) UnitSpawner::Recycle(*each);
  EXPECT_FLOAT_EQ(now, speed) << "whoever of them went first";
}

// Whoever gave them. What talents lend and raise goes on, and so does an orc's rage.
TEST_F(TalentCompany, BuffsOfOneKindEndTogether) {
  auto& deck = DataModule::DataManager::newUserData->playerCardData->GetBattleCardIDList();
  // This writes into the deck of the user data itself. The event then announces the change, and
  // only after that does the orc spawn, whose fetter is checked below.
  deck = {1002, 1011, 1021, 1023};
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::Events::ChangeCardDeckCofig);
  RoleBehaviour* orc = world.With({}, "1002", {0.5f, 0, 0});
  ASSERT_EQ(orc->fetterType, DataModule::CardFettersType::Orcs);
  const float own = orc->bornSpeed, &speed = orc->PropertyTemp->moveSpeed;
  orc->ReduceTempSpeed(0.5f);
  RoleBehaviour* drummer = world.With({"300321"});
  Tick(drummer);
  EXPECT_FLOAT_EQ(speed, own * 0.5f * 1.08f);
  orc->AddTempSpeed(3);
  // Frost and horn multiply: 0.5 * 3 = 1.5, and the drum's 1.08 goes on top.
  EXPECT_FLOAT_EQ(speed, own * 1.5f * 1.08f);
  orc->ReduceTempSpeed(-1);
  EXPECT_FLOAT_EQ(speed, own * 1.08f) << "the horn ends with the frost, the drum goes on";
  UnitSpawner::Recycle(*drummer);
  EXPECT_FLOAT_EQ(speed, own);
  orc->AddTempSpeed(2);
  orc->RaiseStat(Stat::MoveSpeed, 0.1f, true);
  EXPECT_FLOAT_EQ(speed, own * 2 * 1.1f);
  for (int blessing = 0; blessing < 2; ++blessing) orc->AddForeverSpeed(0.1f);
  // Three gains of a tenth, 1.1 * 1.1 * 1.1. The doubling of the horn is no longer in it.
  EXPECT_FLOAT_EQ(speed, own * 1.331f) << "gains multiply";

  const float interval = orc->bornAtkOffset, &now = orc->PropertyTemp->atkOffset;
  const float &blow = orc->attackDamageDelay.seconds[0], born = blow;
  // The health is written straight into the field, so the trigger that tells of a change is called
  // by hand.
  const auto health = [&](int share) {
    orc->PropertyTemp->hp = orc->MaxHp() * share / 100;
    orc->OnHealthChangeTalentTrigger();
  };
  StatRaise rage;
  ASSERT_TRUE(rage.Begin(*orc, Stat::AttackSpeed, 0.25f));
  health(40);
  // The raise by a quarter and the rage of a wounded orc divide the interval one after the other.
  EXPECT_FLOAT_EQ(now, interval / 1.25f / 1.5f);
  orc->AddTempAtkOffset(0.2f);
  orc->AddTempAtkOffset(0.2f);
  // Two buffs of 0.2 leave 0.8 * 0.8 = 0.64 of the time.
  EXPECT_FLOAT_EQ(now, interval * 0.64f / 1.25f / 1.5f);
  EXPECT_FLOAT_EQ(blow, born / 1.25f / 1.5f) << "a buff changes the time between blows only";
  // 50 is taken as percent, so it does what 0.5 does further below: half the speed, twice the
  // interval. The 0.64 is gone with it.
  orc->ReduceTempAtkSpeed(50);
  EXPECT_FLOAT_EQ(now, interval * 2 / 1.25f / 1.5f) << "whatever was before";
  // The -1 ends the buffs of this kind. The raise is then undone by itself, and what is left is
  // the orc's own 1.5.
  orc->AddTempAtkOffset(-1);
  rage.Undo(*orc);
  EXPECT_FLOAT_EQ(now, interval / 1.5f) << "wounded orcs are quick without it, too";
  health(100);
  EXPECT_FLOAT_EQ(now, interval);
}

// A raise by 1 doubles the attack, and 31 doublings are already more than a 32-bit int can hold.
// After a hundred rounds the figures must still be large and positive.
TEST_F(TalentCompany, GainsStayInTheNumber) {
  RoleBehaviour* unit = world.With({});
  for (int gain = 0; gain < 100; ++gain) {
    unit->AddPermanentMaxHpPercent(1);
    unit->AddTempHp(1);
    unit->AddTempAttack(1, false);
    unit->RaiseStat(Stat::Attack, 1, true);
    unit->AddHp(unit->MaxHp());
  }
  EXPECT_GT(unit->PropertyTemp->attack, 1000000);
  EXPECT_GT(unit->Hp(), 1000000);
}

TEST_F(TalentCompany, GuardiansTakeTheirShareOnce) {
  RoleBehaviour *one = world.With({}), *other = world.With({}, "1002", {1, 0, 0});
  TalentV3LinkRedirectService::Link(*one, 2, 0.3f, 0);
  TalentV3LinkRedirectService::Link(*other, 2, 0.25f, 0);
  one->PropertyTemp->hp = other->PropertyTemp->hp = 100;
  other->Wound({.damage = 10});
  // The one takes 0.3 of the 10, which is 3, and the other keeps 7.
  EXPECT_EQ(other->Hp(), 93);
  EXPECT_EQ(one->Hp(), 97) << "what comes from the other does not go back";
  one->Wound({.damage = 10});
  // A quarter of 10 is 2.5 and becomes 2 for the other, so the one loses 8: 97 - 8 = 89.
  EXPECT_EQ(one->Hp(), 89) << "halves go to the even number";
  TalentV3LinkRedirectService::Unlink(*one);
  other->Wound({.damage = 10});
  // It stood at 93 - 2 = 91 and now bears the full 10, as nobody takes a share any more.
  EXPECT_EQ(other->Hp(), 81);
}

// A rage, a machine that runs hot, a guardian's watch, and the cold of an axe.
TEST_F(TalentCompany, EndWithTheirTimeOrTheirOwner) {
  for (const auto& [talent, begin, end] : {std::tuple("300531", 0.5f, 5.f), {"41271", 2.5f, 5.f}}) {
    RoleBehaviour* unit = world.With({talent});
    const float own = unit->PropertyTemp->atkOffset, &now = unit->PropertyTemp->atkOffset;
    for (int hit = 0; hit < 5; ++hit) world.Publish(unit, {.type = CombatEventType::AfterHurt, .damage = 1});
    Tick(unit, begin);
    // This figure is the time between blows, so less of it means quicker.
    EXPECT_LT(now, own) << talent;
    Tick(unit, end);
    EXPECT_FLOAT_EQ(now, own) << talent;
    // A single hurt must not bring the raise back, for the five from before no longer count.
    world.Publish(unit, {.type = CombatEventType::AfterHurt, .damage = 1});
    EXPECT_FLOAT_EQ(now, own) << talent << " begins anew";
    UnitSpawner::Recycle(*unit);
  }

  RoleBehaviour *friendly = world.Spawn("1003", false, {1, 0, 0}), *guardian = world.With({"41421"});
  for (RoleBehaviour* unit : {friendly, guardian}) {
    unit->PropertyTemp->hp = unit->PropertyTemp->maxHp = 1000;
    // Without misses each wound lands, and the share can be read exactly.
    unit->PropertyTemp->missObb = 0;
  }
  const auto takes = [&] {
    const int before = guardian->Hp();
    friendly->Wound({.damage = 100});
    return before - guardian->Hp();
  };
  Tick(guardian, 2.5f);
  // The watch takes 0.3 of the 100. Five seconds later it is over and the guardian loses nothing.
  EXPECT_EQ(takes(), 30);
  Tick(guardian, 5);
  EXPECT_EQ(takes(), 0);

  RoleBehaviour *enemy = world.Spawn("1003", true, {0, 0, 5}), *axe = world.With({"300311"});
  world.Hits(axe, enemy);
  EXPECT_FLOAT_EQ(enemy->PropertyTemp->moveSpeed, enemy->bornSpeed * 0.85f);
  // The slow ends because the axe leaves, with no time passing between the two checks.
  UnitSpawner::Recycle(*axe);
  EXPECT_FLOAT_EQ(enemy->PropertyTemp->moveSpeed, enemy->bornSpeed);

  const float armour = friendly->PropertyTemp->damageReduceObb;
  RoleBehaviour* quartermaster = world.With({"300611"});
  Tick(quartermaster, 1);
  EXPECT_GT(friendly->PropertyTemp->damageReduceObb, armour);
  UnitSpawner::Recycle(*quartermaster);
  EXPECT_FLOAT_EQ(friendly->PropertyTemp->damageReduceObb, armour);
}

// Thunder, and of the three potions the one that slows.
TEST_F(TalentCompany, TheGroundLetsGoOfWhomItSlowed) {
  for (const char* talent : {"41461", "41431"}) {
    SCOPED_TRACE(talent);
    RoleBehaviour *enemy = world.Spawn("1003", true, {0, 0, 1}), *owner = world.With({talent});
    // Enough health for both to last through up to 400 ticks.
    for (RoleBehaviour* unit : {enemy, owner}) unit->PropertyTemp->hp = unit->PropertyTemp->maxHp = 1000000;
    enemy->Dizzy(1000);
    const float& speed = enemy->PropertyTemp->moveSpeed;
    // Which potion comes is left to luck, so this goes on until the speed changes, for at most 200
    // seconds of talent time.
    for (int i = 0; i < 400 && speed == enemy->bornSpeed; ++i) Tick(owner);
    EXPECT_LT(speed, enemy->bornSpeed);
    Tick(owner, 5);
    EXPECT_EQ(speed, enemy->bornSpeed);
    for (RoleBehaviour* unit : {enemy, owner}) UnitSpawner::Recycle(*unit);
  }
}

TEST_F(TalentCompany, WhatOneSideStealsTheOtherLacks) {
  int &own = BattleGameManager::Instance().hasCoin, &theirs = AIBehaviourManager::Instance().hasCoin;
  own = 10;
  theirs = 3;
  TalentV3CurrencyService::StealCurrency(*world.With({}), 5);
  // Five are asked for but only three are there, so three change hands: 10 + 3 = 13.
  EXPECT_EQ(std::pair(own, theirs), std::pair(13, 0));
}

TEST_F(TalentCompany, RaisesTakeBackTheirOwnShareOnly) {
  RoleBehaviour* unit = world.With({});
  // With a born interval of 1 the figures below are plain factors.
  unit->PropertyTemp->atkOffset = unit->bornAtkOffset = 1;
  unit->SetStat(Stat::AttackSpeed, -2);
  // A speed lowered by 2 would fall below nothing, so the interval stops at twenty times the born
  // one.
  EXPECT_FLOAT_EQ(unit->PropertyTemp->atkOffset, 20);
  unit->SetStat(Stat::AttackSpeed, 0.5f);
  // Setting replaces the last value instead of adding to it, so nothing of the -2 is left.
  EXPECT_FLOAT_EQ(unit->PropertyTemp->atkOffset, 1 / 1.5f);
  unit->ReduceTempAtkSpeed(0.5f);
  EXPECT_FLOAT_EQ(unit->PropertyTemp->atkOffset, 2 / 1.5f);
  unit->ReduceTempAtkSpeed(-1);
  EXPECT_FLOAT_EQ(unit->PropertyTemp->atkOffset, 1 / 1.5f) << "out of a puddle, and in rage as before";

  unit->SetStat(Stat::Attack, 100);
  StatRaise strength;
  ASSERT_TRUE(strength.Begin(*unit, Stat::Attack, 0.2f));
  unit->AddTempAttack(0.5f, false);
  strength.Undo(*unit);
  // 100 becomes 120 with the raise and 180 with the horn, which adds half of 120. Undo takes back
  // its own 20; dividing by 1.2 would have left 150.
  EXPECT_EQ(unit->PropertyTemp->attack, 160);
  unit->AddTempAttack(-1, false);
  EXPECT_EQ(unit->PropertyTemp->attack, 100) << "the horn is over too";

  const auto* row = DataModule::DataManager::GlobalInfo->architectureInfos.Find("1014");
  ASSERT_TRUE(row);
  auto* tower = ArchitectureBehaviour::Start(*engine::SceneObject::Create("Tower"), {.info = row, .cardLevel = 1});
  const float interval = tower->PropertyTemp->spawnTime;
  StatRaise haste;
  ASSERT_TRUE(haste.Begin(*tower, Stat::AttackSpeed, 1));
  // For a building the attack speed works on the spawn time, and a raise by 1 halves it.
  EXPECT_FLOAT_EQ(tower->PropertyTemp->spawnTime, interval / 2);
  tower->PropertyTemp->spawnTime *= 3;
  haste.Undo(*tower);
  // Half the interval times three is 1.5 of it, and the undo doubles that to 3.
  EXPECT_FLOAT_EQ(tower->PropertyTemp->spawnTime, interval * 3) << "what others have changed stays";
}

TEST_F(TalentCompany, ActAgainAfterAnIntervalOrASecondAfterTheyFoundNobody) {
  // Asks every half second, as a talent's tick would, and notes when the cast is due. Done tells
  // whether somebody was found: no means another try a second later, yes a full interval.
  const auto triesAt = [](bool isGold, float interval, float successFrom) {
    PeriodicCast cast;
    std::vector<float> tries;
    for (float now = 0.5f; now <= 44; now += 0.5f) {
      if (!cast.Due(0.5f, interval, isGold)) continue;
      tries.push_back(now);
      cast.Done(now >= successFrom);
    }
    return tries;
  };
  // Nobody is found at 20, 21 and 22. The try at 23 succeeds, and the next follows 20 seconds
  // after it.
  EXPECT_EQ(triesAt(false, 20, 23), (std::vector<float>{20, 21, 22, 23, 43}));
  EXPECT_EQ(triesAt(true, 20, 0), (std::vector<float>{2, 22, 42}));
  // The first gold cast comes after two seconds, however long the interval is.
  EXPECT_EQ(triesAt(true, 40, 0).front(), 2);
}

// An effect with arguments of its own, whatever the rows say, for as long as this lives.
class Learnt {
 public:
  // Find gives a maker, which builds the effect from the row. The state has to exist before
  // Attach, which already works with it.
  Learnt(EntityBase& owner, const char* effect, float value1, float value2 = 0, const char* parameters = "{}")
      : owner_(owner) {
    TalentV3TalentConfigEntry row;
    row.effectType = effect;
    row.statKey = "MoveSpeed";
    row.value1 = value1;
    row.value2 = value2;
    row.parsedJsonArgs = TalentV3ParsedJsonArgs::Parse(parameters);
    effect_ = (*TalentV3EffectRegistry::Find(effect))(row);
    // Counted in units that suit the strictest plain alignment, with one more so that the division
    // never cuts the room short: with units of 16 bytes, a state of 40 gets 2 + 1 = 3 of them.
    state_.resize(effect_->StateSize() / sizeof(std::max_align_t) + 1);
    effect_->MakeState(state_.data());
    effect_->Attach(owner_, state_.data());
  }
  // In the reverse order of the constructor, as Detach still needs the state that EndState ends.
  ~Learnt() {
    effect_->Detach(owner_, state_.data());
    effect_->EndState(state_.data());
  }
  // The event is a copy. The effect may change its damage, and the caller can send the same blow
  // again.
  int Hear(CombatEvent event) {
    effect_->Handle(owner_, state_.data(), event);
    return event.damage;
  }

 private:
  EntityBase& owner_;
  std::unique_ptr<const TalentV3Effect> effect_;
  std::vector<std::max_align_t> state_;
};

TEST_F(TalentCompany, KillsMakeTheValkyrieHealthierUntilOneEndsHerLeap) {
  RoleBehaviour *valkyrie = world.With({}, "1040"), *enemy = world.Spawn("1002", true, {0, 0, 3});
  Learnt leap(*valkyrie, "TimedInvincibleSlamHealOnKill", 5, 1, R"({"healOnKillMaxHpPercent": 0.5})");
  leap.Hear({.type = CombatEventType::OnTick, .deltaTime = 5});
  float health = static_cast<float>(valkyrie->MaxHp());
  for (int kill = 0; kill < 4; ++kill) {
    EXPECT_TRUE(valkyrie->isInvincible);
    leap.Hear({.type = CombatEventType::OnKill, .target = enemy});
    health *= 1.5f;
  }
  // Four kills make 1.5 to the fourth, about 5.06 times the health. The margin leaves room for
  // rounding after each kill.
  EXPECT_NEAR(static_cast<float>(valkyrie->MaxHp()), health, 4);
  EXPECT_TRUE(valkyrie->isInvincible);
  // Taken before the fifth kill, so the last check also shows that this one adds no health.
  const int most = valkyrie->MaxHp();
  leap.Hear({.type = CombatEventType::OnKill, .target = enemy});
  EXPECT_FALSE(valkyrie->isInvincible);
  valkyrie->AddTempHp(0.5f);
  valkyrie->AddTempHp(-1);
  EXPECT_EQ(valkyrie->MaxHp(), most) << "hers, also when a seed's blessing ends";
}

TEST_F(TalentCompany, EffectsWithoutARowWorkToo) {
  RoleBehaviour *unit = world.With({}), *enemy = world.Spawn("1002", true, {0, 0, 5});
  const float speed = unit->PropertyTemp->moveSpeed;
  {
    // Lives only to the end of the block, and the check after it sees the speed restored by the
    // destructor.
    const Learnt heavy(*unit, "PermanentSelfMoveSpeedPenalty", 0.3f);
    EXPECT_FLOAT_EQ(unit->PropertyTemp->moveSpeed, speed * 0.7f);
  }
  EXPECT_FLOAT_EQ(unit->PropertyTemp->moveSpeed, speed);

  Learnt hunter(*unit, "ConditionalOutgoingDamagePercentOnIsolatedTarget", 0.3f);
  const CombatEvent blow{.type = CombatEventType::BeforeAttack, .target = enemy, .damage = 100};
  EXPECT_EQ(hunter.Hear(blow), 130);
  world.Spawn("1002", true, enemy->Place() + engine::Vec3{1, 0, 0});
  EXPECT_EQ(hunter.Hear(blow), 100) << "not alone";

  // A chance of 1 leaves nothing to luck, and each kill brings 3 coins.
  Learnt robber(*unit, "OnKillChanceSpawnCurrency", 1, 3);
  int& coins = BattleGameManager::Instance().hasCoin = 10;
  const EntityBase* source = nullptr;
  EventModule::EventManager::Instance().StartListeningOnce(
      StrConstants::Events::SpawnBattleCoins,
      [&](const UIFramework::PanelArgs& args) { source = args.Get<EntityBase*>(0); });
  robber.Hear({.type = CombatEventType::OnKill, .target = enemy});
  EXPECT_EQ(coins, 13);
  EXPECT_EQ(source, enemy) << "they rise over the killed one";
}

TEST_F(TalentCompany, CallSkeletonsAndMarkTheGround) {
  RoleBehaviour* unit = world.With({"300111"});
  const auto& units = BattleRegistry::Instance().Roles(false);
  using namespace TalentV3ExecutorShared;
  EXPECT_FALSE(SpawnSummon(*unit, "1005"));
  EXPECT_FALSE(SpawnSummon(world.PostOf(false), "1002"));
  EXPECT_TRUE(SpawnSummon(*unit, "1002"));
  world.Seconds(1);
  // The unit itself and one skeleton: the two refused calls have brought nobody.
  ASSERT_EQ(units.Count(), 2);
  EXPECT_TRUE(units[1]->UnitId() == "1002" && units[1]->isConvertSkeleton);
  EXPECT_FALSE(SpawnZoneEffect(*units[1], "EffectsBundle/Effects/Stun", 2, 1)) << "it has no talents";
  EXPECT_TRUE(SpawnZoneEffect(*unit, "EffectsBundle/Effects/Stun", 2, 1));
}

TEST_F(TalentCompany, WaitWhileTheirOwnerIsFrozenOrTheBattlePaused) {
  const auto& units = BattleRegistry::Instance().Roles(false);
  world.With({"40391"}, "1022")->Freeze(4);
  world.Seconds(4);
  EXPECT_EQ(units.Count(), 1) << "nobody comes out of the ice";
  world.Seconds(3);
  const int called = units.Count();
  EXPECT_GT(called, 1);
  BattleGameManager::Instance().SetGamePaused(true);
  // More than the fifteen seconds between two calls, so a clock that ran on in the pause would
  // bring new units.
  world.Seconds(20);
  BattleGameManager::Instance().SetGamePaused(false);
  world.Seconds(2);
  EXPECT_EQ(units.Count(), called) << "the next come after fifteen seconds of battle";
}

TEST_F(TalentCompany, EffectsAreFoundByNameHoweverItIsWritten) {
  EXPECT_TRUE(TalentV3EffectRegistry::Find(" chanceapplystun "));
  EXPECT_EQ(TargetFilterOf("Ally_Race-Undead "), TargetFilter::AllyRaceUndead);
  // An unknown filter matches nobody instead of everybody.
  EXPECT_EQ(TargetFilterOf("Elves"), TargetFilter::Nobody);
}

}  // namespace
