#pragma once

#include "engine/scene/Component.h"
#include "game/battle/pathfinding/HexPathRebuildScheduler.h"
#include "game/battle/pathfinding/HexPathRequest.h"

namespace GameModule {

// Walks its unit to a target over the hex board. Two clocks drive it: the unit's logic step calls SetAttackTarget and
// Tick, which checks the path and asks for a new one; every frame all movers together take their steps (MoveAll). The
// path itself is searched later, when the scheduler gives the mover its turn; until then it follows the old one.
class RoleHexMover final : public engine::Component {
 public:
  RoleHexMover();
  ~RoleHexMover() override;

  // The unit stops within the attack radius of the target. A missing target is an error.
  void SetAttackTarget(engine::SceneObject* target, HexMoveCamp moveCamp, float attackRadius, float speed,
                       float roleRadius, float pathRandomOffset);
  // Whereby the unit's path differs from others': the same number scatters it the same way in every battle.
  int scatterSeed = 0;
  // One logic step. Throws when the unit cannot walk: no speed, or no board under it.
  void Tick();

  // Forgets the path and keeps the target.
  void Stop();
  // After the unit was put elsewhere: the next step plans from there.
  void SyncPosition();
  // Forgets target and path.
  void Clear();
  // The same, and false, for whoever finds the target gone.
  bool ClearPathAfterMissingTarget();

  bool HasPath() const { return hasPath_; }
  int PathGraphVersion() const { return pathGraphVersion_; }
  int RemainingWaypointCount() const;
  // The wall that ends the current path to this tile, as long as it stands.
  bool TryGetCurrentWallBlock(HexCoord targetEnd, HexMoveCamp moveCamp, PathWallBlockInfo& blockInfo) const;
  // Knows of a wall at the end of the path to that tile, as the side saw it in that state of the graph; or of none.
  void StoreWallBlock(const PathWallBlockInfo& wallBlock, HexCoord pathEnd, HexMoveCamp moveCamp, int graphVersion);
  void ClearWallBlock() { hasWallBlock_ = false; }
  // Whether the current path reaches this tile.
  bool HasCurrentPathWithoutWallBlock(HexCoord targetEnd, HexMoveCamp moveCamp) const;

  // Called by the scheduler. False when there is no way now.
  bool ExecuteScheduledRebuildPath(HexCoord start, HexCoord end);
  HexPathRebuildScheduler::Ticket ticket;

  // The frame's step of every mover that is enabled.
  static void MoveAll(float deltaTime);

  void OnEnabled() override;
  void OnDisabled() override;
  // Among those that MoveAll moves.
  int place = -1;

 private:
  enum class RebuildPathReason { None, NoPath, WaypointsEnded, StartLeftPath, GraphChanged, TargetMoved };

  void Leave();
  void Move(float deltaTime);
  RebuildPathReason NeedRebuildPath(HexCoord start, HexCoord end, engine::Vec3 targetPosition);
  void RequestRebuildPath(HexCoord start, HexCoord end);
  bool TryContinueStalePath(RebuildPathReason reason);
  HexPathSummary FindPath(HexCoord start, HexCoord end);
  void FitWaypoints(HexCoord start, HexPathStatus status);
  void ForgetPath();
  void SkipReachedWaypoints(engine::Vec3 position);
  bool PrepareCurrentWaypoint(engine::Vec3 position, engine::Vec3 targetPosition);
  bool LeavesPath(engine::Vec3 from, engine::Vec3 to) const;
  bool TryBuildFinalApproach(engine::Vec3 from, engine::Vec3 targetPosition, engine::Vec3& point) const;
  engine::Vec3 WallApproach(float height) const;
  engine::Vec3 CurrentHexApproach(const HexNode& hex, engine::Vec3 position, engine::Vec3 targetPosition) const;

  engine::Ref<engine::SceneObject> target_;
  HexMoveCamp moveCamp_ = HexMoveCamp::Player;
  bool hasPath_ = false, hasWallBlock_ = false;
  float attackRadius_ = 0, speed_ = 0, roleRadius_ = 0, pathRandomOffset_ = 0;

  std::vector<engine::Vec3> waypoints_;
  int waypointIndex_ = 0;
  // Moves on along the path with the unit.
  HexCoord pathStart_, pathEnd_;
  std::vector<HexCoord> pathHexes_;
  int pathGraphVersion_ = -1, knownChangeSetVersion_ = -1;
  PathWallBlockInfo wallBlock_;
  HexCoord wallBlockPathEnd_;
  HexMoveCamp wallBlockMoveCamp_ = HexMoveCamp::Player;
  int wallBlockGraphVersion_ = -1;

  // Where the target stood when the path was made.
  engine::Vec3 targetPositionSnapshot_;
  double nextRepathTime_ = 0;
  // 0 while an outdated path is not yet being followed.
  double stalePathContinueUntil_ = 0;
};

}  // namespace GameModule
