/*
 * Decides whether the wall that ended a path can be attacked now, from the board's present state
 * and the horizontal distance.
 */
#include "game/battle/pathfinding/HexMoveCosts.h"

#include "game/battle/pathfinding/HexPathRequest.h"

namespace GameModule::HexWallBlockResolver {

bool TryGetFirstAttackableEnemyWall(const HexPathBoard& board, const HexPathSummary& path, HexMoveCamp attackerCamp,
                                    engine::Vec3 attackerPosition, float attackRange, PathWallBlockInfo& blockInfo) {
  const PathWallBlockInfo& block = path.WallBlock;
  const bool attackable = path.HasWallBlock && IsWallStillEnemy(board, block.Wall, attackerCamp) &&
                          IsWallInAttackRange(block.WallPosition, attackerPosition, attackRange);
  // A refusal resets the caller's info, so that no earlier wall lingers in it.
  blockInfo = attackable ? block : PathWallBlockInfo();
  return attackable;
}

bool IsWallStillEnemy(const HexPathBoard& board, HexWall wall, HexMoveCamp attackerCamp) {
  // Asks the board, not the path, which may be older than the wall's fall. A missing tile reads as
  // None and fails.
  return board.ReadWall(wall) == WallOf(OtherCamp(attackerCamp));
}

bool IsWallInAttackRange(engine::Vec3 wallPosition, engine::Vec3 attackerPosition, float attackRange) {
  return attackRange >= 0 && (wallPosition - attackerPosition).Ground().Length() <= attackRange;
}

}  // namespace GameModule::HexWallBlockResolver
