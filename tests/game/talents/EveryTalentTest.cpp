// Each row of the talents does in a small battle what its text promises.
#include <gtest/gtest.h>

#include "engine/base/Log.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/data/tables/GlobalCardTalentV3CardUnlockInfo.h"
#include "game/data/tables/GlobalCardTalentV3TalentInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "tests/game/talents/TalentKit.h"
#include "tests/kit/Flags.h"

namespace {

using namespace kit;
using DataModule::DataManager;

// What can be seen of a talent after some seconds, as sums over all that it may concern.
using Outcome = std::map<std::string_view, float>;

// Against the same battle without the talent: more of it, or with a minus less.
const std::map<std::string_view, std::string_view> kPromises{
    {"ChainSplashDamage", "wounds"},
    {"ChanceApplyStun", "stuns"},
    {"ChanceCurrentHealthDamage", "blows"},
    {"ChanceReflectIncomingDamage", "wounds"},
    {"ConditionalDamageImmunityChance", "-hits"},
    {"ConditionalIncomingDamageReduction", "-hits from towers"},
    {"ConditionalIncomingMissPercent", "misses"},
    {"ConditionalOutgoingDamagePercent", "blows"},
    {"ConditionalOutgoingDamagePercentBySelfHpThreshold", "blows"},
    {"ConsecutiveSameTargetDamageRamp", "blows"},
    {"DistanceScaledOutgoingDamagePercent", "blows"},
    {"EveryNAttacksKnockback", "moved"},
    {"MoveSpeedAndFirstHitBonusVsNewTarget", "blows"},
    {"OnAttackApplyMoveSpeedSlow", "-enemy speed"},
    {"OnAttackChanceSpawnCurrency", "coins"},
    {"OnAttackChanceStealCurrency", "coins"},
    {"OnDeathAreaDamage", "wounds"},
    {"OnHitSplashDamage", "wounds"},
    {"OnHurtChanceReduceDamage", "-hits"},
    {"OnKillStackingSelfStatPercent", "figures"},
    {"PeriodicAreaDamageAndStun", "stuns"},
    {"PeriodicAreaZoneDamage", "wounds"},
    {"PeriodicAuraDamageReduction", "friend's figures"},
    {"PeriodicAuraHealAllies", "healed"},
    {"PeriodicBlinkAreaDamage", "wounds"},
    {"PeriodicDashPathDamage", "wounds"},
    {"PeriodicDashSpeedPathDamage", "wounds"},
    {"PeriodicHealLowestAlly", "healed"},
    {"PeriodicJumpTargetDamage", "wounds"},
    {"PeriodicMultiProjectileFreeze", "freezes"},
    {"PeriodicMultiSlamAreaDamage", "wounds"},
    {"PeriodicPiercingProjectile", "wounds"},
    {"PeriodicRandomPotionArea", "potions"},
    {"PeriodicRedirectDamageAndSelfRegen", "healed itself"},
    {"PeriodicSelectRemoteTargetDamage", "wounds"},
    {"PeriodicShieldAllies", "shields"},
    {"PeriodicStructureProjectile", "wounds"},
    {"PeriodicSummonClones", "units"},
    {"PeriodicSummonSingleInheritedUnit", "units"},
    {"PeriodicSummonUnits", "units"},
    {"PeriodicSuppressiveFire", "wounds"},
    {"PeriodicTargetAreaDamage", "wounds"},
    {"PeriodicThunderField", "wounds"},
    {"PermanentSelfStatPercent", "figures"},
    {"PersistentAuraEnemyDot", "wounds"},
    {"PersistentAuraStatBuff", "friend's figures"},
    {"ProjectileSplitEveryNAttacks", "wounds"},
    {"SameTargetHitCountDamageBonus", "blows"},
    {"SpawnStealthFirstHitDamageScale", "hides"},
    {"StackPermanentSelfStatBuff", "figures"},
    {"StackThenTimedSelfStatBuff", "figures"},
    {"TimedSelfMultiStatBuff", "figures"},
    {"ConditionalPeriodicSelfHealByMaxHp", "healed itself"},
};

// Fights the same small battle with and without a talent, from the same seed, and compares the one
// sum that kPromises names for its effect. Fight sets the board, goes through blows, hurts and
// kills by hand, lets six seconds' worth of steps pass and returns what it saw. Expect compares
// two such outcomes and tries other seeds if luck was missing. Errors in the log are gathered all
// the while and must be none after each talent.
class EveryTalent : public testing::Test {
 protected:
  EveryTalent() = default;
  // The flags stay set as long as the fixture lives. Without this constructor the optional is
  // empty and none are changed here.
  explicit EveryTalent(const char* flags) : flags_(std::in_place, flags) {}
  void SetUp() override {
    // The handler holds this fixture, so the one from before is kept and put back in TearDown.
    before_ = engine::Log::SetHandler([this](engine::LogLevel level, std::string_view text, std::string_view) {
      if (level >= engine::LogLevel::Error) errors_.emplace_back(text);
    });
  }
  void TearDown() override { engine::Log::SetHandler(before_); }
  static void SetUpTestSuite() { ASSERT_TRUE(BoardWorld::Open()); }

  static constexpr int kHealth = 1000000;
  // Does nothing by itself.
  RoleBehaviour* Stand(std::string_view card, bool isEnemy, engine::Vec3 place, int health = kHealth) {
    RoleBehaviour* unit = world.Spawn(card, isEnemy, place);
    unit->PropertyTemp->maxHp = kHealth;
    unit->PropertyTemp->hp = health;
    unit->PropertyTemp->missObb = 0;
    unit->Dizzy(1000);
    return unit;
  }
  // A card that gives no row for a unit counts as a building.
  static bool IsTower(const std::string& card) { return !SpawnOrder::OfCard(card, false).row; }
  EntityBase* Owner(const std::string& card) {
    if (IsTower(card)) {
      const auto& rows = *DataManager::GlobalInfo;
      const auto* building = rows.architectureInfos.Find(rows.heroCardInfos.Find(card)->architecturdID);
      engine::SceneObject* model = engine::SceneObject::Create("Tower");
      return ArchitectureBehaviour::Start(*model, {.info = building, .cardId = card, .cardLevel = 1});
    }
    RoleBehaviour* unit = world.Spawn(card, false, {0, 0, -2});
    // Never strikes by itself.
    unit->FrontAtkTime = 1e9;
    unit->PropertyTemp->maxHp = kHealth;
    // A quarter of the health lets talents of the badly wounded work, and leaves room to heal.
    unit->PropertyTemp->hp = kHealth / 4;
    return unit;
  }
  // Adds up unlike figures, which is enough to tell more from less. The time between blows is
  // subtracted, since a quicker unit has less of it. A stat that the entity lacks counts as 0.
  static float Figures(EntityBase& entity) {
    float sum = 0;
    // With what is lent for a while.
    if (const RoleBehaviour* unit = entity.AsRole())
      sum += unit->PropertyTemp->moveSpeed - unit->PropertyTemp->atkOffset;
    for (int stat = 1; stat <= static_cast<int>(Stat::ExplosionRadius); ++stat) {
      sum += entity.GetStat(static_cast<Stat>(stat)).value_or(0);
    }
    return sum;
  }

  Outcome Fight(const std::vector<std::string>& talents, const std::string& card, int seed) {
    auto& registry = BattleRegistry::Instance();
    // Takes the first unit until a side is empty, so it relies on Recycle removing it from the
    // registry. The second after that lets things still under way run out.
    const auto clear = [&] {
      for (const bool isEnemy : {false, true}) {
        while (registry.Roles(isEnemy).Count() > 0) UnitSpawner::Recycle(*registry.Roles(isEnemy).Get(0)->AsRole());
      }
      world.Seconds(1);
    };
    clear();
    // Seeded after the clearing, so that whatever the last battle still rolled does not shift the
    // dice of this one.
    engine::Dice::Shared().Seed(static_cast<std::uint64_t>(seed));
    // Before the owner is made, for it comes to the board with its talents attached.
    world.Learn(talents, card);
    int& coins = BattleGameManager::Instance().hasCoin = 0;
    // The other side is rich, so that a theft always finds enough.
    AIBehaviourManager::Instance().hasCoin = 100000;
    Outcome seen;
    EntityBase* owner = Owner(card);
    // The fatal assertions of the test library need a function that returns nothing, and this one
    // returns an outcome, so it throws.
    if (!owner->talents) throw std::runtime_error("The building of card " + card + " has attached no talents.");
    RoleBehaviour* friendly = Stand("1003", false, {0.5f, 0, -2}, kHealth / 2);
    // One of each kind that talents tell apart.
    std::vector<RoleBehaviour*> enemies;
    for (const char* kind : {"1002", "1003", "1005", "1011", "1009"}) {
      // In a row from -0.8 to 0.8, a step of 0.4 apart: the size before the push is the number of
      // the place.
      enemies.push_back(Stand(kind, true, {0.4f * static_cast<float>(enemies.size()) - 0.8f, 0, -1.2f}));
    }
    Post& tower = world.PostOf(true);
    // Clearing takes away units only, so the count of the post starts afresh here.
    tower.damage = 0;
    // Read right after the spawn, before the first blow.
    if (owner->AsRole()) seen["hides"] = owner->AsRole()->StealthIng;
    std::vector<engine::Vec3> places;
    for (const RoleBehaviour* enemy : enemies) places.push_back(enemy->Place());

    std::vector<EntityBase*> targets(enemies.begin(), enemies.end());
    targets.push_back(&tower);
    for (EntityBase* target : targets) {
      // Sixty rounds on each of six targets give small chances and counted hits many occasions.
      for (int i = 0; i < 60; ++i) {
        seen["blows"] += static_cast<float>(world.BlowAt(owner, target, 1000));
        world.Hits(owner, target, 1000);
        const CombatEvent hit =
            world.Publish(owner, {.type = CombatEventType::BeforeHurt, .target = target, .damage = 1000});
        // The event comes back as the talents have left it. Hits from the tower have a sum of
        // their own, because one effect promises less of just those.
        seen[target == &tower ? "hits from towers" : "hits"] += static_cast<float>(hit.damage);
        seen["misses"] += hit.extraMissChance;
        world.Publish(owner, {.type = CombatEventType::AfterHurt, .target = target, .damage = 1000});
        // Only the news of a kill: the target stays and can be struck again.
        world.Publish(owner, {.type = CombatEventType::OnKill, .target = target});
      }
    }

    constexpr int kDies = 6 * 60;
    for (int step = 0; step < kDies + 30; ++step) {
      // The owner's death is announced half a second's worth of steps before the end, so that what
      // it sets off can still happen.
      if (step == kDies) world.Publish(owner, {.type = CombatEventType::OnDeath});
      world.Step();
      // Keeps the highest value of all steps, since a buff or a shield may be gone by the end. It
      // starts from 0, so a loss never shows.
      const auto most = [&](std::string_view name, float value) { seen[name] = std::max(seen[name], value); };
      most("figures", Figures(*owner));
      most("friend's figures", Figures(*friendly));
      most("healed", static_cast<float>(friendly->Hp() - kHealth / 2));
      most("healed itself", static_cast<float>(owner->Hp() - kHealth / 4));
      most("shields", static_cast<float>(friendly->ShieldValue));
      most("units", static_cast<float>(registry.Roles(false).Count()));
      for (const RoleBehaviour* enemy : enemies) {
        // A yes counts as 1, so one frozen enemy in a single step is enough.
        most("freezes", enemy->isFreeze);
        most("slows", enemy->PropertyTemp->moveSpeed < enemy->bornSpeed);
      }
    }
    seen["coins"] = static_cast<float>(coins);
    seen["wounds"] = static_cast<float>(tower.damage);
    for (int i = 0; i < registry.Architectures(true).Count(); ++i) {
      const EntityBase* building = registry.Architectures(true).Get(i);
      // The post keeps its own count, added above. Other buildings are measured by the health they
      // lack.
      if (building != &tower) seen["wounds"] += static_cast<float>(building->MaxHp() - building->Hp());
    }
    for (std::size_t i = 0; i < enemies.size(); ++i) {
      seen["wounds"] += static_cast<float>(kHealth - enemies[i]->Hp());
      // The enemies are dizzy from the start, so this sum is large without a talent too, and only
      // the difference between two battles tells something.
      seen["stuns"] += enemies[i]->dizzyTime;
      seen["moved"] += Distance(enemies[i]->Place(), places[i]);
      seen["enemy speed"] += enemies[i]->PropertyTemp->moveSpeed;
    }
    // Each kind of potion leaves another trace, and the sum grows whichever of them was thrown.
    seen["potions"] = seen["wounds"] + seen["healed"] + seen["slows"];
    // A building is not among the units that clear recycles, so it is destroyed by hand.
    if (!owner->AsRole()) engine::Destroy(&owner->Object());
    clear();
    return seen;
  }

  // With a minus it promises less; without a promise anything may change. Some need luck, and get it in another battle.
  void Expect(std::string_view promise, const std::string& talent, const std::string& card) {
    const bool isLess = promise.starts_with('-');
    // The flag counts as 1, which cuts off the minus if there is one.
    const std::string_view what = promise.substr(isLess);
    bool kept = false;
    for (int seed = 1; seed <= 4 && !kept; ++seed) {
      // The battle without the talent is fought once for each card and seed and then reused. An
      // empty outcome means that it has not been fought yet.
      Outcome& without = without_[{card, seed}];
      if (without.empty()) without = Fight({}, card, seed);
      Outcome with = Fight({talent}, card, seed);
      kept = promise.empty() ? with != without : isLess ? with[what] < without[what] : with[what] > without[what];
    }
    EXPECT_TRUE(kept) << talent << " of card " << card << ": " << (what.empty() ? "nothing changes" : what);
    // The exchange empties the list, so that the next talent answers for its own errors only.
    EXPECT_EQ(std::exchange(errors_, {}), std::vector<std::string>()) << talent;
  }

  std::vector<std::string> errors_;

 private:
  std::optional<kit::Flags> flags_;
  std::map<std::pair<std::string, int>, Outcome> without_;
  engine::Log::Handler before_;

 protected:
  TalentWorld world;
};

TEST_F(EveryTalent, DoesWhatItPromises) {
  std::map<std::string, std::string> learners;
  for (const auto& entry : DataManager::GlobalInfo->globalCardTalentV3CardUnlockInfos) {
    std::string& card = learners[entry.talentId];
    // A unit is preferred: a building found first gives way to a later card, and stays if no unit
    // learns the talent.
    if (card.empty() || IsTower(card)) card = entry.cardId;
  }
  for (const auto& row : DataManager::GlobalInfo->globalCardTalentV3TalentInfos) {
    EXPECT_TRUE(GameModule::TalentV3EffectRegistry::Find(row.effectType)) << row.effectType << " has no code";
    // An effect without a promise gets an empty one, which any change fulfils.
    const auto promise = kPromises.find(row.effectType);
    Expect(promise == kPromises.end() ? "" : promise->second, row.talentId,
           learners.contains(row.talentId) ? learners[row.talentId] : "1002");
  }
}

// All cards of both sides, with all that they can learn.
TEST_F(EveryTalent, GoesWithAllOthers) {
  std::map<std::string, std::vector<std::string>> talents;
  for (const auto& entry : DataManager::GlobalInfo->globalCardTalentV3CardUnlockInfos) {
    talents[entry.cardId].push_back(entry.talentId);
  }
  float place = 0;
  for (const auto& [card, learnt] : talents) {
    if (IsTower(card)) continue;
    world.Learn(learnt, card);
    auto& profile = AIBehaviourManager::Instance().enemy.cardTalentProfileV3[card];
    // The enemy's talents are written straight into its profile, while the own side learns through
    // the kit.
    profile.unlockedTalentIdsCache = learnt;
    for (const bool isEnemy : {false, true})
      world.Spawn(card, isEnemy, {std::fmod(place, 9.f) - 4.5f, 0, isEnemy ? 2.f : -2.f}, 5);
    // Spreads the cards over a width of 9: after thirteen steps 9.1 wraps to 0.1, which puts the
    // next pair at -4.4, beside the first.
    place += 0.7f;
  }
  world.Seconds(40);
  EXPECT_EQ(errors_, std::vector<std::string>());
  // Shows that there was a real fight, since an idle board would log no errors either.
  EXPECT_GT(BattleGameManager::Instance().roleAllDamageDic.size(), 30u);
}

// Also with the older movement.
class HeroesInTheirFirstForm : public EveryTalent {
 protected:
  // The base sets the flags before its world is built, as it declares the world after them.
  HeroesInTheirFirstForm() : EveryTalent(R"({"BattleOverhaulV1": 1, "NewCardsV2": 1})") {}
};

TEST_F(HeroesInTheirFirstForm, DoWhatTheyPromise) {
  const std::tuple<const char*, const char*, const char*> heroes[] = {
      {"40411", "1010", "wounds"}, {"40301", "1012", "wounds"}, {"40391", "1022", "units"}, {"40331", "1034", "wounds"},
      {"40321", "1035", "stuns"},  {"40311", "1037", "wounds"}, {"40431", "1040", "wounds"}};
  // The promises stand in the list above, not in kPromises, and each talent is tried on the card
  // named with it.
  for (const auto& [talent, card, promise] : heroes) Expect(promise, talent, card);
}

}  // namespace
