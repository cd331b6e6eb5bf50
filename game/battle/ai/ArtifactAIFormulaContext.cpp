/*
 * Freezes the battle into plain lists so that the artifact formulas can judge one moment without
 * asking the managers again. Build collects the acting units and standing buildings of both sides
 * from the registry, works out weights, tiles and health shares, then adds main towers and purses.
 * Those values are copies, but each unit also keeps a pointer to its live role, and the questions
 * about combat, damage and range read that role when asked. A context is therefore meant to be
 * used at once and not kept between frames.
 */
#include "game/battle/ai/ArtifactAIFormulaContext.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "game/battle/ai/AIBehaviourManager.h"
#include "game/battle/effects/ArchitectureBehaviour.h"
#include "game/battle/flow/BattleGameManager.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/data/records/PositionKey.h"

namespace GameModule {

using Context = ArtifactAIFormulaContext;

namespace {

// A wound time of 0 counts as never hit. Without that test an untouched entity would pass as hit
// while the game clock is still below half a second.
bool WasHit(const EntityBase& entity) {
  constexpr double kSeconds = 0.5;
  return entity.frontWoundTime > 0 && engine::Clock::GameTime() - entity.frontWoundTime < kSeconds;
}

float HpShare(const EntityBase& entity) {
  // A maximum below 1 would make the division meaningless, so such an entity counts as in full
  // health.
  return entity.MaxHp() < 1 ? 1 : static_cast<float>(entity.Hp()) / static_cast<float>(entity.MaxHp());
}

std::vector<Context::UnitSnapshot> Units(bool isEnemy) {
  std::vector<Context::UnitSnapshot> units;
  auto& roles = BattleRegistry::Instance().Roles(isEnemy);
  for (int i = 0; i < roles.Count(); ++i) {
    RoleBehaviour* role = roles[i];
    if (!role || !role->IsActing()) continue;
    units.push_back(
        {role, Context::GetValueWeight(role->rareLevel), HexCoordAt(role->Place()), role->Place(), HpShare(*role)});
  }
  return units;
}

std::vector<Context::BuildingSnapshot> Buildings(bool isEnemy) {
  std::vector<Context::BuildingSnapshot> found;
  auto& buildings = BattleRegistry::Instance().Architectures(isEnemy);
  for (int i = 0; i < buildings.Count(); ++i) {
    const ArchitectureBehaviour* building = buildings[i];
    if (!building || building->isDead) continue;
    found.push_back({HexCoordAt(building->Place()), building->Place(), HpShare(*building), WasHit(*building)});
  }
  return found;
}

HexCoord TowerAt(const std::string& key) {
  // Without a key the tower gets a default coordinate, and the distance formulas still run with
  // it.
  return key.empty() ? HexCoord() : HexCoordAt(DataModule::FromPositionKey(key));
}

}  // namespace

bool Context::UnitSnapshot::IsInCombat() const {
  return Role->attacking || Role->_isAttackingWall;
}
bool Context::UnitSnapshot::IsTakingDamage() const {
  return WasHit(*Role);
}
bool Context::UnitSnapshot::IsRanged() const {
  // Either sign is enough: a unit with a reach of 2 counts as ranged even if its attack type is
  // not Remote.
  return Role->PropertyTemp->atkRange > 1.5f || Role->atkWayType == DataModule::AtkWayType::Remote;
}

float Context::GetValueWeight(DataModule::RareLevel rareLevel) {
  using DataModule::RareLevel;
  // Every other rarity weighs 1, so one SSSR unit outweighs two SSR units with 20 and nine SR
  // units with 27.
  return rareLevel == RareLevel::SR ? 3 : rareLevel == RareLevel::SSR ? 10 : rareLevel == RareLevel::SSSR ? 30 : 1;
}

std::vector<Context::UnitSnapshot> Context::GetAllUnitsInRadius(GameModule::HexCoord centerHex, int radiusHex) const {
  std::vector<UnitSnapshot> near;
  for (const auto* units : {&AllyUnits, &EnemyUnits}) {
    std::ranges::copy_if(*units, std::back_inserter(near),
                         [&](const UnitSnapshot& unit) { return HexDistance(unit.HexCoord, centerHex) <= radiusHex; });
  }
  return near;
}

Context Context::Build(bool isEnemy) {
  Context context{.AllyUnits = Units(isEnemy),
                  .EnemyUnits = Units(!isEnemy),
                  .AllyBuildings = Buildings(isEnemy),
                  .EnemyBuildings = Buildings(!isEnemy),
                  .isEnemy = isEnemy};
  const auto& scene = BattleGameSceneManager::Instance();
  context.PlayerMainTowerHex = TowerAt(scene.playerMainTowerKey);
  context.EnemyMainTowerHex = TowerAt(scene.enemyMainTowerKey);
  context.AllyCoins = AIBehaviourManager::Instance().hasCoin;
  context.EnemyCoins = BattleGameManager::Instance().hasCoin;
  // Towers and purses were read from the opponent's side, so both pairs change places for the
  // player. Afterwards PlayerMainTowerHex is the tower that the asking side attacks and
  // EnemyMainTowerHex the one it defends, whatever the names say; the formulas rely on this.
  if (!isEnemy) {
    std::swap(context.PlayerMainTowerHex, context.EnemyMainTowerHex);
    std::swap(context.AllyCoins, context.EnemyCoins);
  }
  return context;
}

}  // namespace GameModule
