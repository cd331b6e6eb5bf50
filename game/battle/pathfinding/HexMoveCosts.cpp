#include "game/battle/pathfinding/HexMoveCosts.h"

namespace GameModule::HexWallBlockResolver {

bool IsWallStillEnemy(const HexPathBoard& board, HexWall wall, HexMoveCamp attackerCamp) {
  return board.ReadWall(wall) == WallOf(OtherCamp(attackerCamp));
}

bool IsWallInAttackRange(engine::Vec3 wallPosition, engine::Vec3 attackerPosition, float attackRange) {
  return attackRange >= 0 && (wallPosition - attackerPosition).Ground().Length() <= attackRange;
}

}  // namespace GameModule::HexWallBlockResolver
