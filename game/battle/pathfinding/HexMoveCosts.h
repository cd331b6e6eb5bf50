#pragma once

#include "game/battle/pathfinding/HexPathGraph.h"

namespace GameModule {

// What steps cost. Raise the version with NotifyChanged after changing a number, so that no older path is reused.
struct HexMoveCostProfile {
  // A tile or wall that costs this much or more cannot be entered or crossed.
  int blockCostThreshold = 100000;
  int groundTileCost = 10;
  int friendBuildingCost = 30;
  int enemyBuildingCost = 30;
  int friendWallEdgeCost = 20;
  int enemyWallEdgeCost = 30;
  int Version = 0;

  void NotifyChanged() { ++Version; }
};

// The only place where the board's state becomes numbers. A step costs the entered tile and the crossed side; the tile
// on which a path starts is free.
class HexMoveCostEvaluator {
 public:
  // What single tiles cost beyond their kind may be given by the graph's nodes.
  explicit HexMoveCostEvaluator(const HexMoveCostProfile& profile, const std::vector<int>* surcharges = nullptr)
      : profile_(profile), surcharges_(surcharges) {}

  const HexMoveCostProfile& Profile() const { return profile_; }
  const std::vector<int>* Surcharges() const { return surcharges_; }

  int GetNodeCost(HexNodeKind kind) const {
    return kind == HexNodeKind::Ground           ? profile_.groundTileCost
           : kind == HexNodeKind::FriendBuilding ? profile_.friendBuildingCost
                                                 : profile_.enemyBuildingCost;
  }
  int GetNodeCost(const HexNode* node, HexMoveCamp camp) const {
    return node ? GetNodeCost(KindOf(*node, camp)) : profile_.blockCostThreshold;
  }
  int GetEdgeCost(HexEdgeKind kind) const {
    return kind == HexEdgeKind::Open         ? 0
           : kind == HexEdgeKind::FriendWall ? profile_.friendWallEdgeCost
                                             : profile_.enemyWallEdgeCost;
  }
  bool IsBlocked(int cost) const { return cost >= profile_.blockCostThreshold; }
  bool IsNodeBlocked(const HexNode* node, HexMoveCamp camp) const { return IsBlocked(GetNodeCost(node, camp)); }
  bool IsEdgeBlocked(HexEdgeKind kind) const { return IsBlocked(GetEdgeCost(kind)); }

  // Whether a building, tile or wall belongs to the moving side.
  static constexpr bool IsFriend(bool elementIsEnemy, HexMoveCamp camp) {
    return elementIsEnemy == (camp == HexMoveCamp::Enemy);
  }

 private:
  const HexMoveCostProfile& profile_;
  const std::vector<int>* surcharges_;
};

// A wall of the other side that a path would have to cross.
struct PathWallBlockInfo {
  // The last tile before the wall, and the one beyond it.
  HexCoord From, To;
  // The place of From in the path.
  int SegmentIndex = 0;
  HexWall Wall;
  engine::Vec3 WallPosition;
};

struct HexPathSummary;

namespace HexWallBlockResolver {

// The wall that ends a path, as long as it stands and the attacker can reach it.
bool TryGetFirstAttackableEnemyWall(const HexPathBoard& board, const HexPathSummary& path, HexMoveCamp attackerCamp,
                                    engine::Vec3 attackerPosition, float attackRange, PathWallBlockInfo& blockInfo);
// Standing, and not of the attacker's side.
bool IsWallStillEnemy(const HexPathBoard& board, HexWall wall, HexMoveCamp attackerCamp);
// By horizontal distance; never for a negative range.
bool IsWallInAttackRange(engine::Vec3 wallPosition, engine::Vec3 attackerPosition, float attackRange);

}  // namespace HexWallBlockResolver
}  // namespace GameModule
