#pragma once

#include <vector>

#include "game/battle/board/HexCoord.h"
#include "game/data/tables/Enums.h"

namespace GameModule {

class ArchitectureBehaviour;
class RoleBehaviour;

// The board as the opponent's artifact sees it at one moment. Allies are the opponent's. For the player's artifact all
// is turned round, the main towers too.
struct ArtifactAIFormulaContext {
  struct UnitSnapshot {
    RoleBehaviour* Role;
    float ValueWeight;
    GameModule::HexCoord HexCoord;
    engine::Vec3 Position;
    float HpPct;

    // It fights a unit or a wall.
    bool IsInCombat() const;
    bool IsTakingDamage() const;
    bool IsRanged() const;
  };
  struct BuildingSnapshot {
    GameModule::HexCoord HexCoord;
    engine::Vec3 Position;
    float HpPct;
    bool IsAttacked;
  };

  static ArtifactAIFormulaContext Build(bool isEnemy = true);
  // What a unit is worth, by its rarity.
  static float GetValueWeight(DataModule::RareLevel rareLevel);
  // Of both sides, allies first.
  std::vector<UnitSnapshot> GetAllUnitsInRadius(GameModule::HexCoord centerHex, int radiusHex) const;

  std::vector<UnitSnapshot> AllyUnits, EnemyUnits;
  std::vector<BuildingSnapshot> AllyBuildings, EnemyBuildings;
  GameModule::HexCoord PlayerMainTowerHex, EnemyMainTowerHex;
  int AllyCoins = 0, EnemyCoins = 0;
  bool isEnemy = true;
};

}  // namespace GameModule
