/*
 * Turns spawn orders into units on the board and takes them off again, and builds the orders and
 * shots for that. An order gets its row from the tables, Load fetches the figure and the missile
 * for one role and side, and Spawn then takes an object from the pool, sets it up and registers
 * it. Spawn does not load anything itself, so Load, Prewarm or SpawnLater must have come first in
 * the same battle. What was loaded is shared by all of them in one table, keyed by role id and
 * side.
 */
#include "game/battle/units/UnitSpawner.h"

#include <algorithm>
#include <map>

#include "engine/base/Log.h"
#include "game/battle/effects/CatapultsBulletBehaviour.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/units/FactionBehaviours.h"
#include "game/core/tools/StringTool.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalArchitectureInfo.h"
#include "game/data/tables/GlobalHeroCardInfo.h"
#include "game/data/tables/GlobalRoleInfo.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/ObjPoolManager.h"

namespace GameModule {

using AssetsModule::AssetsManager;
using AssetsModule::ObjPoolManager;
using AssetsModule::Template;
using DataModule::CardFettersType;
using DataModule::DataManager;
using StrConstants::UnitName;
using StrConstants::Units;

namespace {

constexpr int kPoolSize = 12;

struct Known {
  std::map<std::pair<std::string, bool>, Template> figures, missiles;
};
PerBattle<Known> known;

// Who shoots what; below Bullet, and by side where both have their own. All others that shoot have arrows.
struct Missile {
  UnitName unit;
  std::string_view enemy, player;
};
// The last row also serves every id that is not listed, see LoadMissile, so the Archer with its
// arrows must stay at the end.
constexpr Missile kMissiles[] = {
    {Units::Mage, "RedMageLight", "BlueMageLight"},
    {Units::Necromancer, "RedMageLight", "BlueMageLight"},
    {Units::Druid, "RedMageLight", "BlueMageLight"},
    {Units::Queen, "RedMageLight", "BlueMageLight"},
    {Units::Priest, "RedMageLight", "BlueMageLight"},
    {Units::FlyDragon, "FireBall", "FireBall"},
    {Units::Catapult, "StoneBall", "StoneBall"},
    {Units::Sniper, "Bullet", "Bullet"},
    {Units::IceDragon, "IceDragonBullet_Red", "IceDragonBullet_Blue"},
    {Units::SpearThrower, "ChangMao", "ChangMao"},
    {Units::DemonLord, "FireballSharpMissilePurple", "FireballSharpMissileGreen"},
    {Units::ElfPriest, "ElfPriest_Bullet", "ElfPriest_Bullet"},
    {Units::Helicopter, "Helicopter_Bullet_Red", "Helicopter_Bullet_Blue"},
    {Units::Alchemist, "Alchemist_Ball_Red", "Alchemist_Ball_Blue"},
    {Units::SeerShaman, "LightningBallPurple", "LightningBallBlue"},
    {Units::Archer, "RedArrow", "BlueArrow"},
};
// Whose missiles are magic, and fly slowly.
constexpr UnitName kMagicians[] = {Units::Mage,  Units::FlyDragon, Units::Necromancer, Units::Druid,
                                   Units::Queen, Units::IceDragon, Units::DemonLord};

// The kind of its row, or else a plain member of its faction.
RoleBehaviour* AddBehaviour(engine::SceneObject& object, const SpawnOrder& order) {
  // The row's own kind wins over the faction of the order. An order without a card has no faction
  // and ends up as TerranBehaviour unless its row has a kind.
  if (const auto* type = RoleTypes::Find(order.row->id)) return (*type)(object);
  switch (order.fetterType) {
    case CardFettersType::Orcs:
      return AddRole<OrcsBehaviour>(object);
    case CardFettersType::Undead:
      return AddRole<UndeadBehaviour>(object);
    case CardFettersType::Machine:
      return AddRole<MachineBehaviour>(object);
    default:
      return AddRole<TerranBehaviour>(object);
  }
}

}  // namespace

SpawnOrder SpawnOrder::OfRole(std::string_view roleId, bool isEnemy) {
  SpawnOrder order;
  // An unknown id leaves the row null, and Spawn and SpawnLater turn such an order down.
  order.row = DataManager::GlobalInfo->roleInfos.Find(roleId);
  order.isEnemy = isEnemy;
  return order;
}

SpawnOrder SpawnOrder::OfCard(std::string_view cardId, bool isEnemy) {
  using ToolModule::StringTool::ToEnum;
  const auto* card = DataManager::GlobalInfo->heroCardInfos.Find(cardId);
  // The way from a card to its unit leads through the building that trains it.
  const auto* building = card ? DataManager::GlobalInfo->architectureInfos.Find(card->architecturdID) : nullptr;
  SpawnOrder order = OfRole(building ? std::string_view(building->roleID) : std::string_view(), isEnemy);
  // For an unknown card the rarity, faction and way of attack keep their defaults.
  if (!card) return order;
  order.cardId = card->id;
  order.rareLevel = ToEnum<DataModule::RareLevel>(card->rareLevel);
  order.fetterType = ToEnum<CardFettersType>(card->cardFetters);
  order.atkWayType = ToEnum<DataModule::AtkWayType>(card->atkType);
  return order;
}

SpawnOrder SpawnOrder::OfConvertedSkeleton(bool isEnemy, engine::Vec3 place, int cardLevel) {
  SpawnOrder order = OfCard(StrConstants::Cards::Skeleton, isEnemy);
  order.place = place;
  order.cardLevel = cardLevel;
  // Being a clone as well, it also comes under the limits that clones have on their skills.
  order.isConvertSkeleton = order.isClone = true;
  return order;
}

engine::Task<bool> UnitSpawner::Load(std::string roleId, bool isEnemy) {
  const std::pair key(roleId, isEnemy);
  if (known->figures.contains(key)) co_return true;
  const auto* row = DataManager::GlobalInfo->roleInfos.Find(roleId);
  if (!row) {
    engine::Log::Error("No unit has the id " + roleId);
    co_return false;
  }
  const Template figure = co_await CoreGameManager::LoadRoleAssets(row, isEnemy);
  if (!figure) co_return false;
  known->figures[key] = figure;
  // Has the pool of this figure cleared away at the end of the game.
  BattleGameSceneManager::Instance().AddOneNeedDestroyPoolPrefabOnEndGame(figure);
  // The outcome is not looked at: a unit whose missile cannot be loaded still counts as loaded.
  co_await LoadMissile(roleId, isEnemy);
  co_return true;
}

engine::Task<> UnitSpawner::Prewarm(std::string roleId, bool isEnemy, int count) {
  // After a true result the figure is in the table, so the lookup below finds it and does not add
  // an empty entry.
  if (!co_await Load(roleId, isEnemy)) co_return;
  ObjPoolManager::Instance().EnsurePoolSize(known->figures[{roleId, isEnemy}], count);
}

engine::Task<> UnitSpawner::LoadAllMissiles() {
  for (const Missile& kind : kMissiles) {
    for (const bool isEnemy : {false, true}) co_await LoadMissile(std::string(kind.unit.id), isEnemy);
  }
}

engine::Task<Template> UnitSpawner::LoadMissile(std::string roleId, bool isEnemy) {
  const Missile* kind = std::ranges::find(kMissiles, UnitName(roleId), &Missile::unit);
  // Not found means one past the end, so one step back is the last row, the arrows. This goes for
  // units that do not shoot, too.
  if (kind == std::end(kMissiles)) --kind;
  const std::pair key(roleId, isEnemy);
  if (const auto found = known->missiles.find(key); found != known->missiles.end()) co_return found->second;
  const std::string path =
      "02CoreGameBundle/Prefabs/CoreGame/Bullet/" + std::string(isEnemy ? kind->enemy : kind->player);
  const Template missile = co_await AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>(path);
  // A failed load is kept as well, as an empty template, and is not tried again in this battle.
  // Units with the same missile each have an entry of their own, since the key is the role and not
  // the path.
  known->missiles[key] = missile;
  co_return missile;
}

RoleBehaviour* UnitSpawner::Spawn(const SpawnOrder& order, const std::function<void(RoleBehaviour&)>& prepare) {
  // Asked before anything is taken from the pool, so that a refusal leaves nothing to put back.
  if (!order.row || !CoreGameManager::Gaming || !SpawnLimits::Instance().Admits(order.isEnemy, order.limits)) {
    return nullptr;
  }
  const auto figure = known->figures.find({order.row->id, order.isEnemy});
  if (figure == known->figures.end()) {
    engine::Log::Error("A unit was called before it was loaded: " + order.row->id);
    return nullptr;
  }
  engine::SceneObject* object = ObjPoolManager::Instance().GetFromPool(figure->second, -1, false, kPoolSize);
  if (!object) return nullptr;
  object->SetPosition(order.place);
  auto* unit = object->Get<RoleBehaviour>();
  // An object that comes back from the pool keeps the behaviour it has; only one without any gets
  // it here.
  if (!unit) unit = AddBehaviour(*object, order);
  BattleRegistry& registry = BattleRegistry::Instance();
  unit->_instanceID = registry.NextNumber();
  // From here on the name means this copy and not the table of loaded figures. The copy is needed
  // because the order is const and a card level of 0 has to become 1 before Init reads it.
  SpawnOrder known = order;
  known.cardLevel = std::max(order.cardLevel, 1);
  unit->Init(known);
  // After Init, which would otherwise come on top of these changes, and before the registry makes
  // the unit known to others.
  if (prepare) prepare(*unit);
  registry.Add(*unit, order.limits);
  return unit;
}

engine::Task<engine::Life<RoleBehaviour>> UnitSpawner::SpawnLater(SpawnOrder order) {
  const SameBattle battle;
  // The battle is checked after the load, since it may have ended meanwhile; a late unit must not
  // turn up in the next one.
  if (!order.row || !co_await Load(order.row->id, order.isEnemy) || !battle) co_return nullptr;
  co_return Spawn(order);
}

void UnitSpawner::Recycle(RoleBehaviour& unit) {
  // Off the registry first, so that it no longer lists the unit when that is cleaned up and its
  // object goes back for reuse. Callers must not go on using the unit as the one it was.
  BattleRegistry::Instance().Remove(unit, true);
  unit.OnRecycle();
  ObjPoolManager::Instance().Recycle(&unit.Object());
}

// Gathers what a missile needs to know of its shooter at the moment of firing. The damage is
// credited to DamageOwnerId, which may be another unit, such as a summoner. For a Mage isEffBullet
// is true, for an Archer false. The target may be null and is passed on as it is.
Shot UnitSpawner::ShotOf(RoleBehaviour& unit, EntityBase* target, int damage) {
  return {.target = target,
          .attack = damage,
          .isEnemy = unit.isEnemy,
          .isEffBullet = std::ranges::find(kMagicians, unit.Kind()) != std::end(kMagicians),
          .fireObj = &unit,
          .isLand = unit.IsLandRole(),
          .fettersType = unit.fetterType,
          .id = unit.DamageOwnerId()};
}

BulletBehaviour* UnitSpawner::Shoot(RoleBehaviour& unit, const Template& missile, EntityBase* target, int damage) {
  Shot shot = ShotOf(unit, target, damage);
  // Only the Catapult needs a missile class of its own, as its stone can be sent to a point
  // instead of a target.
  if (unit.Kind() == Units::Catapult) {
    // Whoever has fallen meanwhile: its stone goes where he stood.
    if (!target) shot.point = unit.catapultsPos;
    return BulletBehaviour::LaunchAs<CatapultsBulletBehaviour>(missile, unit.Place(), shot);
  }
  return BulletBehaviour::Launch(missile, unit.Place(), shot);
}

}  // namespace GameModule
