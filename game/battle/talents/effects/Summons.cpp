// Talents that call others to their owner's side.
#include <algorithm>

#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/battle/units/Summons.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/cards/GoldTalentSummonPoolService.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;
using StrConstants::CardName;
using StrConstants::Cards;
using StrConstants::UnitName;
using StrConstants::Units;

namespace {

// Whom a row calls by a card.
constexpr struct Called {
  CardName card;
  UnitName unit;
} kCalled[] = {
    {Cards::Skeleton, Units::Skeleton}, {Cards::SkeletonArcher, Units::SkeletonArcher}, {Cards::Panda, Units::Panda}};

// Takes the summons by value, as they have to last over the wait. If the owner falls within that
// tenth of a second, nobody comes.
engine::Task<> Summon(RoleBehaviour& owner, Summons summons) {
  PlayAction(owner, Clip::Attack);
  co_await engine::Seconds(0.1, owner.Living());
  Summons::Call(std::move(summons)).Forget();
}

// Those that fit: as far as there is room for them, and ground. With a share of the summoner's strength, or their own.
bool TrySummon(RoleBehaviour& owner, Summons summons, float inherits = 0) {
  auto& units = summons.units;
  // The first order speaks for all: its row and its limits decide for the whole call, so the
  // orders of one call should share their limits.
  if (units.empty() || !units.front().row) return false;
  const int room = SpawnLimits::Instance().RoomFor(owner.isEnemy, units.front().limits);
  summons.from = owner.Place();
  summons.summoner = &owner;
  // Room and ground both cut the number. Of 5 wanted with room for 3, places for 3 are sought; if
  // the ground gives 2, two come.
  summons.PlaceAround(std::min(static_cast<int>(units.size()), room));
  if (summons.places.empty()) return false;
  // Keeps one order for each place, by dropping those at the end.
  units.erase(units.begin() + static_cast<std::ptrdiff_t>(summons.places.size()), units.end());
  if (inherits > 0) {
    // At least 1 of each, so that a small share does not make a unit without health. Both are
    // captured as numbers, so the summoner need not be there when they are applied.
    const int attack = std::max(1, ResolveValue(owner, inherits)), health = std::max(1, Scale(owner.MaxHp(), inherits));
    summons.prepare = [attack, health](RoleBehaviour& unit) {
      unit.ApplyInheritedSnapshot(attack, health, -1, -1, -1, -1, -1);
    };
  }
  Summon(owner, std::move(summons)).Forget();
  return true;
}

// Fills in what all four talents share. The level is that of the owner, and its id is entered as
// the one the damage belongs to; rarity and the like are left to the caller.
SpawnOrder OrderOf(const RoleBehaviour& owner, UnitName unit, CardName card) {
  SpawnOrder order = SpawnOrder::OfRole(unit, owner.isEnemy);
  order.cardId = card.id;
  order.cardLevel = owner.cardLevel;
  order.damageOwnerId = owner.UnitId();
  return order;
}

// What the queen calls are her skeletons.
void MarkSkeleton(SpawnOrder& order, CardName summoner) {
  // Orders without a row are let through unmarked, since the row is what tells the unit; TrySummon
  // has its own test for the first of them.
  if (!order.row || summoner != Cards::Queen) return;
  const UnitName unit(order.row->id);
  // The second mark is the one by which PeriodicSummonClones turns an owner away.
  if (unit == Units::Skeleton || unit == Units::SkeletonArcher) order.isSummonKuLou = order.isClone = true;
}

struct PeriodicSummonUnits : Arguments::PeriodicSummonUnits {
  bool Act(RoleBehaviour& owner) const {
    const auto* called = std::ranges::find(kCalled, CardName(card), &Called::card);
    // A card that is not in the table calls nobody.
    if (called == std::end(kCalled)) return false;
    SpawnOrder order = OrderOf(owner, called->unit, called->card);
    order.fetterType = DataModule::CardFettersType::Undead;
    order.atkWayType =
        called->unit == Units::SkeletonArcher ? DataModule::AtkWayType::Remote : DataModule::AtkWayType::Melee;
    order.limits.CountInMainPopulation = true;
    MarkSkeleton(order, owner.Card());
    // So many copies of the same order. Zero gives an empty list, which TrySummon turns down; the
    // count must not be negative, as the cast would make it huge.
    return TrySummon(owner, {.units = {static_cast<std::size_t>(units), order}, .circle = "Green"});
  }
};

struct PeriodicSummonFromPool : Arguments::PeriodicSummonFromPool {
  bool Act(RoleBehaviour& owner) const {
    Summons summons{.circle = "Green"};
    // Each pick becomes an order of its own and costs 1 in the channel. If the pool gives nothing,
    // the list stays empty and TrySummon returns false.
    for (const auto& pick : GoldTalentSummonPoolService::TryPickMultiple(pool, level, units)) {
      SpawnOrder& order = summons.units.emplace_back(OrderOf(owner, UnitName(pick.RoleInfoId), CardName(pick.CardId)));
      order.rareLevel = pick.RareLevel;
      order.fetterType = pick.FetterType;
      order.atkWayType = pick.AtkWayType;
      order.limits.ExtraLimitChannelId = channel;
      order.limits.ExtraLimitCost = 1;
      // Given the card of the queen whoever the owner is, so skeletons from a pool are marked in
      // any case.
      MarkSkeleton(order, Cards::Queen);
    }
    return TrySummon(owner, std::move(summons));
  }
};

struct PeriodicSummonSingleInheritedUnit : Arguments::PeriodicSummonSingleInheritedUnit {
  bool Act(RoleBehaviour& owner) const {
    if (unit != "Bear") return false;
    // Goes by the card of the panda, whatever card the owner has.
    SpawnOrder bear = OrderOf(owner, Units::Bear, Cards::Panda);
    bear.rareLevel = DataModule::RareLevel::SSR;
    bear.fetterType = owner.fetterType;
    bear.atkWayType = DataModule::AtkWayType::Melee;
    bear.isClone = true;
    return TrySummon(owner, {.units = {bear}, .spark = "Purple", .circle = "Purple"}, share);
  }
};

struct PeriodicSummonClones : Arguments::PeriodicSummonClones {
  bool Act(RoleBehaviour& owner) const {
    // Without this, a copy that has the same talent would call copies in turn.
    if (owner.isClone) return false;
    SpawnOrder clone = OrderOf(owner, owner.Kind(), owner.Card());
    clone.rareLevel = owner.rareLevel;
    clone.fetterType = owner.fetterType;
    clone.atkWayType = owner.atkWayType;
    clone.isClone = true;
    // The share goes on as the inherited strength; at 0 the copies keep the figures they spawn
    // with.
    return TrySummon(owner, {.units = {static_cast<std::size_t>(units), clone}, .spark = "Gold", .circle = "Green"},
                     share);
  }
};

// The way out for the local structs above, so a new summoning talent belongs in it.
const TalentV3Effects<PeriodicSummonUnits, PeriodicSummonFromPool, PeriodicSummonSingleInheritedUnit,
                      PeriodicSummonClones>
    effects;

}  // namespace
}  // namespace GameModule
