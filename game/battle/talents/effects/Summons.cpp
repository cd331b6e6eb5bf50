// Talents that call others to their owner's side.
#include <algorithm>

#include "engine/scene/SceneTemplate.h"
#include "engine/tween/SceneTweens.h"
#include "game/battle/flow/BattleSearch.h"
#include "game/battle/talents/TalentV3Effect.h"
#include "game/battle/talents/TalentV3ExecutorShared.h"
#include "game/battle/units/UnitSpawner.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/meta/cards/GoldTalentSummonPoolService.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/EffectManager.h"

namespace GameModule {

using namespace TalentV3ExecutorShared;
using AssetsModule::EffectManager;
using engine::Vec3;

namespace {

constexpr std::string_view kQueen = "1022";

// Who comes, and how it looks.
struct Summons {
  std::vector<SpawnOrder> units;
  const char *missile, *circle = "EffectsBundle/Effects/MagicCircleGreen";
  // The share of the summoner's strength that they have; 0 for their own.
  float inherits = 0;
};

// Those that fit: as far as there is room for them, and ground.
bool TrySummon(RoleBehaviour& owner, Summons summons);

SpawnOrder OrderOf(const RoleBehaviour& owner, std::string_view roleId, std::string_view cardId) {
  SpawnOrder order = SpawnOrder::OfRole(roleId, owner.isEnemy);
  order.cardId = cardId;
  order.cardLevel = owner.cardLevel;
  order.damageOwnerId = owner.UnitId();
  return order;
}

// What the queen calls are her skeletons.
void MarkSkeleton(SpawnOrder& order, std::string_view summoner) {
  const bool isSkeleton = order.row && (order.row->id == "1002" || order.row->id == "1013");
  if (isSkeleton && summoner == kQueen) order.isSummonKuLou = order.isClone = true;
}

struct PeriodicSummonUnits : Arguments::PeriodicSummonUnits {
  bool Act(RoleBehaviour& owner) const {
    const std::string_view role = card == "1016" ? "1013" : card == "1037" ? "1035" : card == "1003" ? "1002" : "";
    SpawnOrder order = OrderOf(owner, role, card);
    order.fetterType = DataModule::CardFettersType::Undead;
    order.atkWayType = role == "1013" ? DataModule::AtkWayType::Remote : DataModule::AtkWayType::Melee;
    order.limits.CountInMainPopulation = true;
    MarkSkeleton(order, owner.cardId);
    return TrySummon(
        owner, {std::vector(static_cast<std::size_t>(units), order), "EffectsBundle/Effects/MagicMissileSoftGreen"});
  }
};

struct PeriodicSummonFromPool : Arguments::PeriodicSummonFromPool {
  bool Act(RoleBehaviour& owner) const {
    Summons summons{.missile = "EffectsBundle/Effects/MagicMissileSoftGreen"};
    for (const auto& pick : GoldTalentSummonPoolService::TryPickMultiple(pool, level, units)) {
      SpawnOrder& order = summons.units.emplace_back(OrderOf(owner, pick.RoleInfoId, pick.CardId));
      order.rareLevel = pick.RareLevel;
      order.fetterType = pick.FetterType;
      order.atkWayType = pick.AtkWayType;
      order.limits.ExtraLimitChannelId = channel;
      order.limits.ExtraLimitCost = 1;
      MarkSkeleton(order, kQueen);
    }
    return TrySummon(owner, std::move(summons));
  }
};

struct PeriodicSummonSingleInheritedUnit : Arguments::PeriodicSummonSingleInheritedUnit {
  bool Act(RoleBehaviour& owner) const {
    if (unit != "Bear") return false;
    SpawnOrder order = OrderOf(owner, "1020", "1037");
    order.rareLevel = DataModule::RareLevel::SSR;
    order.fetterType = owner.fetterType;
    order.atkWayType = DataModule::AtkWayType::Melee;
    order.isClone = true;
    return TrySummon(
        owner,
        {{order}, "EffectsBundle/Effects/MagicMissileSoftPurple", "EffectsBundle/Effects/MagicCirclePurple", share});
  }
};

struct PeriodicSummonClones : Arguments::PeriodicSummonClones {
  bool Act(RoleBehaviour& owner) const {
    if (owner.isClone) return false;
    SpawnOrder order = OrderOf(owner, owner.UnitId(), owner.cardId);
    order.rareLevel = owner.rareLevel;
    order.fetterType = owner.fetterType;
    order.atkWayType = owner.atkWayType;
    order.isClone = true;
    return TrySummon(owner, {.units = std::vector(static_cast<std::size_t>(units), order),
                             .missile = "EffectsBundle/Effects/MagicMissileSoftGold",
                             .inherits = share});
  }
};

// --- How they come

void ThrowMissiles(const AssetsModule::Template& missile, Vec3 from, const std::vector<SpawnOrder>& orders,
                   float seconds) {
  for (const SpawnOrder& order : orders) {
    engine::SceneObject* light = EffectManager::Instance().GetBattleEffectFromPool(missile, seconds + 0.4f);
    if (!light) return;
    light->SetPosition(from + Vec3{0, 1, 0});
    engine::JumpTo(light, order.place + Vec3{0, 0.1f, 0}, 1, 1, seconds);
  }
}

engine::Task<> Summon(RoleBehaviour& owner, Summons summons) {
  constexpr float kFlight = 0.5f;
  PlayAction(owner, Clip::Attack);
  co_await engine::Seconds(0.1, owner.Living());
  const auto missile =
      co_await AssetsModule::AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(summons.missile);
  if (missile) ThrowMissiles(missile, owner.Place(), summons.units, kFlight);
  co_await engine::Seconds(kFlight, owner.Living());
  for (const SpawnOrder& order : summons.units) {
    if (!co_await UnitSpawner::Load(order.row->id, order.isEnemy)) continue;
    owner.Living().ThrowIfCancelled();
    if (!SpawnLimits::Instance().CanSpawnRole(order.isEnemy, order.limits)) continue;
    RoleBehaviour* unit = UnitSpawner::Spawn(order);
    if (!unit) continue;
    if (summons.inherits > 0) {
      const auto share = [&](int figure) { return std::max(1, Scale(figure, summons.inherits)); };
      unit->ApplyInheritedSnapshot(share(owner.PropertyTemp->attack), share(owner.MaxHp()), -1, -1, -1, -1, -1);
    }
    EffectManager::Instance().ShowEffect(summons.circle, order.place);
  }
}

bool TrySummon(RoleBehaviour& owner, Summons summons) {
  auto& units = summons.units;
  if (units.empty() || !units.front().row) return false;
  const SpawnLimits& limits = SpawnLimits::Instance();
  const BattleSpawnOptions& options = units.front().limits;
  std::size_t room = units.size();
  if (options.CountInMainPopulation) {
    room = std::min(
        room, static_cast<std::size_t>(std::max(SpawnLimits::MaxRoleCount() - limits.RoleCount(owner.isEnemy), 0)));
  }
  // As many as the channel takes at once.
  BattleSpawnOptions together = options;
  together.CountInMainPopulation = false;
  for (; room > 0 && options.ExtraLimitCost > 0; --room) {
    together.ExtraLimitCost = options.ExtraLimitCost * static_cast<int>(room);
    if (limits.CanSpawnRole(owner.isEnemy, together)) break;
  }
  const std::vector<Vec3> places = BattleSearch::GetHexTargetPosNoThisFoot(owner.Place(), static_cast<int>(room));
  if (places.empty()) return false;
  units.erase(units.begin() + static_cast<std::ptrdiff_t>(places.size()), units.end());
  for (std::size_t i = 0; i < units.size(); ++i) units[i].place = places[i];
  Summon(owner, std::move(summons)).Forget();
  return true;
}

const TalentV3Effects<PeriodicSummonUnits, PeriodicSummonFromPool, PeriodicSummonSingleInheritedUnit,
                      PeriodicSummonClones>
    effects;

}  // namespace
}  // namespace GameModule
