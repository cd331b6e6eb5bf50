/*
 * Walks a unit along hex paths towards a target until it is within attack range. Tick compares the
 * current path with the unit's tile, the target and the graph, and submits a request to the
 * rebuild scheduler when the path no longer fits. ExecuteScheduledRebuildPath answers it: it
 * searches, notes a blocking wall and fits the waypoints to the unit's real position. MoveAll
 * moves all joined units along their waypoints each time the frame loop calls it, separately from
 * Tick. Both sides share the waypoint list and its index, which count only while hasPath_ is set.
 */
#include "game/battle/pathfinding/RoleHexMover.h"

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/Format.h"
#include "game/battle/pathfinding/FlatLoop.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"

namespace GameModule {
namespace {

using engine::Vec3;

// The first is the wait between searches for a target that moves, the second the time for which
// Tick goes on with an outdated path.
constexpr double kRepathInterval = 0.35, kStalePathTime = 0.35;
constexpr float kTargetMoved = 0.7f;
constexpr float kWaypointReached = 0.05f;
// The last stretch to the target is walked in pieces of at most this length, and each piece is
// tested for walls anew.
constexpr float kLongestApproach = 0.45f;

// Never freed: components may outlive whatever ends with the program.
FlatList<RoleHexMover>& movers = *new FlatList<RoleHexMover>;
engine::Ref<engine::SceneObject> loop;

// This far from one point towards another, whatever their heights.
Vec3 Towards(Vec3 from, Vec3 to, float step, float height) {
  const float distance = (from - to).Ground().Length();
  // Two equal points give share 0 instead of a division by zero. The share isn't capped: a step
  // longer than the distance leads past the second point.
  const float share = distance > 0 ? step / distance : 0;
  return {from.x + (to.x - from.x) * share, height, from.z + (to.z - from.z) * share};
}

std::string Text(Vec3 point) {
  return engine::Format("({0:F3},{1:F3},{2:F3})", point.x, point.y, point.z);
}

}  // namespace

RoleHexMover::RoleHexMover() {
  waypoints_.reserve(32);
  pathHexes_.reserve(64);
}

RoleHexMover::~RoleHexMover() {
  Leave();
}

void RoleHexMover::OnEnabled() {
  FrameLoop::Ensure(loop, "HexMovers", [] { MoveAll(engine::Clock::DeltaTime()); });
  movers.Join(*this);
}

void RoleHexMover::OnDisabled() {
  Leave();
}

// Runs on disabling and again from the destructor. A waiting request is withdrawn first, so that
// the scheduler doesn't keep a unit that is going away.
void RoleHexMover::Leave() {
  if (ticket.place >= 0) HexPathRuntimeService::Instance().RebuildScheduler().Withdraw(*this);
  movers.Leave(*this);
}

void RoleHexMover::SetAttackTarget(engine::SceneObject* target, HexMoveCamp moveCamp, float attackRadius, float speed,
                                   float roleRadius, float pathRandomOffset) {
  if (!target || !target->Alive()) {
    throw engine::InvalidOperation("HexPathfindingV1 移动目标为空，角色=" + Object().Name() + "。");
  }
  // Only a different target discards the path. Calls with the same one just refresh the values
  // below, so they can be repeated without causing searches.
  if (target_ != target) {
    target_ = target;
    hasPath_ = false;
    ClearWallBlock();
    targetPositionSnapshot_ = target->Position();
    // Zero lets the new target have its first search without the wait left over from the old one.
    nextRepathTime_ = stalePathContinueUntil_ = 0;
    knownChangeSetVersion_ = -1;
  }
  moveCamp_ = moveCamp;
  attackRadius_ = attackRadius;
  speed_ = speed;
  roleRadius_ = roleRadius;
  pathRandomOffset_ = pathRandomOffset;
}

// Decides about the path and prepares the next waypoint; the position itself changes in Move. A
// missing target clears everything, whereas a target in range only drops the path and is kept.
void RoleHexMover::Tick() {
  const engine::SceneObject* target = target_.Get();
  if (!target) return Clear();
  if (speed_ <= 0) {
    throw engine::InvalidOperation(
        engine::Format("HexPathfindingV1 移动速度无效，角色={0}，Speed={1}。", Object().Name(), speed_));
  }
  const Vec3 position = Object().Position(), targetPosition = target->Position();
  if ((targetPosition - position).SquaredLength() <= attackRadius_ * attackRadius_) return Stop();

  HexPathRuntimeService& runtime = HexPathRuntimeService::Instance();
  HexCoord start, end;
  if (!runtime.TryResolveHex(position, start)) {
    throw engine::InvalidOperation(engine::Format("HexPathfindingV1 移动无法解析角色当前所在格，角色={0}，位置={1}。",
                                                  Object().Name(), Text(position)));
  }
  if (!runtime.TryResolveHex(targetPosition, end)) {
    throw engine::InvalidOperation(
        engine::Format("HexPathfindingV1 移动无法解析目标所在格，角色={0}，目标={1}，位置={2}。", Object().Name(),
                       target->Name(), Text(targetPosition)));
  }

  const RebuildPathReason reason = NeedRebuildPath(start, end, targetPosition);
  if (reason != RebuildPathReason::None) {
    RequestRebuildPath(start, end);
    // A path that still joins the unit's tile to the target's tile is followed while its
    // replacement is due. NeedRebuildPath may just have moved pathStart_ along, so this must come
    // after it.
    const bool sameWay = hasPath_ && pathStart_ == start && pathEnd_ == end;
    if (!sameWay && !TryContinueStalePath(reason)) return;
  }
  PrepareCurrentWaypoint(position, targetPosition);
}

// Tests the reasons in order of urgency and also brings the stored start and versions up to date.
// No path comes first because the later tests read the data of one.
RoleHexMover::RebuildPathReason RoleHexMover::NeedRebuildPath(HexCoord start, HexCoord end, Vec3 targetPosition) {
  const auto rebuild = [this](RebuildPathReason reason) {
    knownChangeSetVersion_ = -1;
    return reason;
  };
  if (!hasPath_) return rebuild(RebuildPathReason::NoPath);
  if (RemainingWaypointCount() == 0) return rebuild(RebuildPathReason::WaypointsEnded);
  if (start != pathStart_) {
    // Pushed along its path the unit goes on; pushed off it, it needs another.
    if (std::find(pathHexes_.begin(), pathHexes_.end(), start) == pathHexes_.end()) {
      return rebuild(RebuildPathReason::StartLeftPath);
    }
    // The start follows the unit along its path, so the tile comparison in Tick still holds after
    // it has crossed into the next tile.
    pathStart_ = start;
  }

  HexPathRuntimeService& runtime = HexPathRuntimeService::Instance();
  // A newer graph alone is no reason to search. If the changes don't touch the path's tiles, path
  // and wall report are marked as valid for the new version; otherwise they would count as
  // outdated from now on.
  if (pathGraphVersion_ != runtime.GraphVersion()) {
    if (runtime.IsPathAffectedByLatestChanges(pathHexes_, knownChangeSetVersion_)) {
      return RebuildPathReason::GraphChanged;
    }
    pathGraphVersion_ = wallBlockGraphVersion_ = runtime.GraphVersion();
    knownChangeSetVersion_ = runtime.ChangeSetVersion();
    return RebuildPathReason::None;
  }
  knownChangeSetVersion_ = runtime.ChangeSetVersion();
  // A move inside the same tile counts as well once it exceeds 0.7: a shift of (0.5,0.6) gives
  // 0.61, more than 0.49.
  const bool moved = end != pathEnd_ ||
                     (targetPosition - targetPositionSnapshot_).Ground().SquaredLength() > kTargetMoved * kTargetMoved;
  // A target in constant motion thus causes at most one search per interval; the other reasons
  // don't wait for it.
  return moved && engine::Clock::GameTime() >= nextRepathTime_ ? RebuildPathReason::TargetMoved
                                                               : RebuildPathReason::None;
}

// The target must be set, since the distance to it is measured here; Tick has checked that.
void RoleHexMover::RequestRebuildPath(HexCoord start, HexCoord end) {
  const auto nearTarget = [this] {
    // An attack radius of 1.5 counts up to 4.5 as near. The lower bound of 0.05 leaves 0.15 for a
    // radius of zero.
    const float near = 3 * std::max(attackRadius_, 0.05f);
    return (Object().Position() - target_->Position()).Ground().SquaredLength() <= near * near;
  };
  const int priority = !hasPath_                       ? 100
                       : hasWallBlock_                 ? 80
                       : RemainingWaypointCount() == 0 ? 70
                       : nearTarget()                  ? 60
                                                       : 10;
  HexPathRuntimeService::Instance().RebuildScheduler().Submit(*this, start, end, priority);
}

bool RoleHexMover::TryContinueStalePath(RebuildPathReason reason) {
  if (!hasPath_ || RemainingWaypointCount() == 0) return false;
  // The way to the target's former place still leads roughly right, so it has no time limit.
  if (reason == RebuildPathReason::TargetMoved) return true;
  const double now = engine::Clock::GameTime();
  // The deadline is set at the first call and then left alone: asked first at 10.0, the old path
  // serves until 10.35. A new or forgotten path resets it to 0.
  if (stalePathContinueUntil_ == 0) stalePathContinueUntil_ = now + kStalePathTime;
  return now <= stalePathContinueUntil_;
}

// Returns whether the unit now has a new path. The tiles are those of the request, so the unit or
// its target may have moved on since then.
bool RoleHexMover::ExecuteScheduledRebuildPath(HexCoord start, HexCoord end) {
  // Set before anything can fail, so that a failed attempt also starts the interval.
  nextRepathTime_ = engine::Clock::GameTime() + kRepathInterval;
  const engine::SceneObject* target = target_.Get();
  if (!target) return ClearPathAfterMissingTarget();
  // FitWaypoints aims at this position, and NeedRebuildPath later measures the target's movement
  // from it.
  targetPositionSnapshot_ = target->Position();

  HexPathRuntimeService& runtime = HexPathRuntimeService::Instance();
  const HexPathSummary summary = FindPath(start, end);
  ClearWallBlock();
  if (summary.Status == HexPathStatus::BlockedByWall) {
    StoreWallBlock(summary.WallBlock, end, moveCamp_, runtime.GraphVersion());
  }
  // The search can report a wall that is no longer hostile. The path is then dropped and the
  // runtime told about the wall, and the next Tick finds no path and asks again.
  if (hasWallBlock_ && !runtime.IsWallStillEnemy(wallBlock_.Wall, moveCamp_)) {
    ForgetPath();
    runtime.NotifyWallChangedImmediate(wallBlock_.Wall);
    return false;
  }
  // Needs the wall block stored above, because a path that ends at a wall gets a different last
  // waypoint.
  FitWaypoints(start, summary.Status);

  pathStart_ = start;
  pathEnd_ = end;
  pathGraphVersion_ = runtime.GraphVersion();
  knownChangeSetVersion_ = runtime.ChangeSetVersion();
  waypointIndex_ = 0;
  // Must be set before the skipping below: without a path RemainingWaypointCount is 0 and nothing
  // would be skipped.
  hasPath_ = true;
  stalePathContinueUntil_ = 0;
  SkipReachedWaypoints(Object().Position());
  return true;
}

// Fills the lists of tiles and waypoints.
HexPathSummary RoleHexMover::FindPath(HexCoord start, HexCoord end) {
  HexPathRequest request{start, end, moveCamp_};
  // A target on a closed tile still gives a way to the nearest tile that can be reached.
  request.SearchOptions.allowPartialPath = true;
  const HexPathOutputOptions output{true, true, pathRandomOffset_, scatterSeed};
  HexPathSummary summary;
  if (!HexPathRuntimeService::Instance().TryFindPathAndFillWaypointsNoAlloc(request, output, waypoints_, summary,
                                                                            &pathHexes_)) {
    throw engine::InvalidOperation(
        engine::Format("HexPathfindingV1 移动服务未准备好或未成功构图，角色={0}，Start=({1},{2})，End=({3},{4})。",
                       Object().Name(), start.q, start.r, end.q, end.r));
  }
  // Since partial paths are allowed, a status without any path is treated as an error and
  // described in full.
  if (!GameModule::HasPath(summary.Status)) {
    const auto hex = [](const char* name, HexCoord coord) {
      return engine::Format("{0}=({1},{2}) World={3}，", name, coord.q, coord.r, Text(HexCentre(coord)));
    };
    throw engine::InvalidOperation(
        engine::Format("HexPathfindingV1 移动路径结果异常，角色={0}，状态={1}，", Object().Name(), summary.Status) +
        hex("Start", start) + hex("End", end) +
        engine::Format("角色当前位置={0}，目标={1}，目标位置={2}。", Text(Object().Position()), target_->Name(),
                       Text(targetPositionSnapshot_)));
  }
  return summary;
}

// Between the unit's own place and the one from which it attacks.
void RoleHexMover::FitWaypoints(HexCoord start, HexPathStatus status) {
  const Vec3 position = Object().Position(), targetPosition = targetPositionSnapshot_;
  // Added before the test for an empty list, so a wall right beside the start tile still leaves a
  // waypoint.
  if (hasWallBlock_) waypoints_.push_back(WallApproach(position.y));
  if (waypoints_.empty()) {
    throw engine::InvalidOperation(
        engine::Format("HexPathfindingV1 移动没有生成路点，角色={0}，状态={1}。", Object().Name(), status));
  }

  const HexPathGraph& graph = HexPathRuntimeService::Instance().Service().Graph();
  const HexNode* startHex = graph.TryGetNode(start);
  // No way back to the centre of the tile that the unit stands on...
  if (startHex && (waypoints_.front() - startHex->WorldCenter).Ground().SquaredLength() <= 0.0001f)
    waypoints_.erase(waypoints_.begin());
  // ...but from near its rim the straight way to the next waypoint may lead round the side that the path crosses:
  // through a wall beside it, or over a tile from which another path leads back.
  if (!waypoints_.empty() && pathHexes_.size() > 1 &&
      (graph.CrossesWall(position, waypoints_.front(), moveCamp_) || LeavesPath(position, waypoints_.front()))) {
    // The middle between the centres of two neighbouring tiles is the middle of their common side,
    // so the unit leaves its tile where the path does.
    const HexNode* next = graph.TryGetNode(pathHexes_[1]);
    waypoints_.insert(waypoints_.begin(), (startHex->WorldCenter + next->WorldCenter) * 0.5f);
  }
  // The search ended on the unit's own tile, right beside the goal. With the centre removed
  // nothing is left to walk to, so the unit gets a point nearer to the target.
  if (waypoints_.empty() && startHex && status == HexPathStatus::Partial && pathHexes_.size() == 1) {
    waypoints_.push_back(CurrentHexApproach(*startHex, position, targetPosition));
  }
  // A path that ends at a wall stops there; a stretch towards the target would lead on past the
  // wall.
  if (!hasWallBlock_) {
    Vec3 last = waypoints_.empty() ? position : waypoints_.back(), point;
    last.y = position.y;
    // A shorter stretch would count as reached at once.
    if (TryBuildFinalApproach(last, targetPosition, point) &&
        (point - last).Ground().SquaredLength() > kWaypointReached * kWaypointReached) {
      waypoints_.push_back(point);
    }
  }
}

// Samples the straight line every 0.25 and leaves out both ends: for a distance of 1 it tests
// 0.25, 0.5 and 0.75.
bool RoleHexMover::LeavesPath(Vec3 from, Vec3 to) const {
  constexpr float kStep = 0.25f;
  const float distance = (to - from).Ground().Length();
  for (float passed = kStep; passed < distance; passed += kStep) {
    const HexCoord hex = HexCoordAt(Lerp(from, to, passed / distance));
    if (std::find(pathHexes_.begin(), pathHexes_.end(), hex) == pathHexes_.end()) return true;
  }
  return false;
}

Vec3 RoleHexMover::WallApproach(float height) const {
  const HexNode* from = HexPathRuntimeService::Instance().Service().Graph().TryGetNode(wallBlock_.From);
  const Vec3 wall = wallBlock_.WallPosition;
  if (!from) return {wall.x, height, wall.z};
  const float distance = (wall - from->WorldCenter).Ground().Length();
  // A quarter of the unit's radius away from the wall, but no more than 0.45 of the way to the
  // centre or 0.8 of the attack radius, so that the wall stays in reach.
  const float wanted =
      std::min(std::max(roleRadius_ * 0.25f, 0.05f), std::max(std::min(distance * 0.45f, attackRadius_ * 0.8f), 0.01f));
  // The wall may stand on the far tile's side of the edge. The unit stays on its own: from beyond, its next path would
  // begin behind the wall.
  const float offset = std::max(wanted, distance - 0.9f);
  return Towards(wall, from->WorldCenter, offset, height);
}

Vec3 RoleHexMover::CurrentHexApproach(const HexNode& hex, Vec3 position, Vec3 targetPosition) const {
  const float distance = (hex.WorldCenter - targetPosition).Ground().Length();
  const float wanted = std::max(distance - std::max(attackRadius_ * 0.85f, 0.05f), 0.05f);
  // Stays just short of half way, where a neighbouring target tile would begin. For a distance of
  // 1.7 and an attack radius of 1, 0.85 is wanted and 0.816 taken, measured from the tile's
  // centre.
  const float step = distance <= 0.01f ? 0 : std::min(wanted, std::max(distance * 0.48f, 0.05f));
  return Towards(hex.WorldCenter, targetPosition, step, position.y);
}

// A step towards the point where the unit can attack. Not through a wall: the target may have gone behind one since the
// path was made.
bool RoleHexMover::TryBuildFinalApproach(Vec3 from, Vec3 targetPosition, Vec3& point) const {
  const float distance = (from - targetPosition).Ground().Length();
  // Aims a little inside the attack radius, so that rounding doesn't leave the unit just out of
  // range. With radius 1 and distance 1.2 the step is 0.35 and ends at 0.85; from distance 2 it is
  // cut to 0.45.
  const float stop = std::max(std::min(attackRadius_, 0.05f), attackRadius_ * 0.85f);
  if (distance <= attackRadius_ || distance <= stop) return false;
  point = Towards(from, targetPosition, std::min(distance - stop, kLongestApproach), from.y);
  // The point is filled in even when a wall makes the answer false, so callers use it only after
  // true.
  return !HexPathRuntimeService::Instance().Service().Graph().CrossesWall(from, point, moveCamp_);
}

void RoleHexMover::SkipReachedWaypoints(Vec3 position) {
  while (RemainingWaypointCount() > 0 &&
         (waypoints_[waypointIndex_] - position).Ground().SquaredLength() <= kWaypointReached * kWaypointReached) {
    ++waypointIndex_;
  }
}

// Called from both Tick and Move, so a unit that uses up its waypoints between two Ticks can still
// get its next stretch.
bool RoleHexMover::PrepareCurrentWaypoint(Vec3 position, Vec3 targetPosition) {
  SkipReachedWaypoints(position);
  if (RemainingWaypointCount() > 0) return true;
  // At a wall the unit waits until the wall or the path has changed.
  if (!hasPath_ || hasWallBlock_) return false;
  Vec3 point;
  // If no further stretch is possible the path counts as used up, and the next Tick asks for a new
  // one. Otherwise the index already stands at the end of the list, just where the new point goes.
  hasPath_ = TryBuildFinalApproach(position, targetPosition, point);
  if (hasPath_) waypoints_.push_back(point);
  return hasPath_;
}

void RoleHexMover::MoveAll(float deltaTime) {
  for (RoleHexMover* mover : movers) {
    if (mover->Alive()) mover->Move(deltaTime);
  }
}

// Repeats the checks of Tick, because target and distance may have changed since. A speed of zero
// only means standing still here, while Tick throws.
void RoleHexMover::Move(float deltaTime) {
  const engine::SceneObject* target = target_.Get();
  if (!target) return Clear();
  if (speed_ <= 0) return;
  engine::SceneObject& unit = Object();
  const Vec3 position = unit.Position(), targetPosition = target->Position();
  if ((targetPosition - position).SquaredLength() <= attackRadius_ * attackRadius_) return Stop();
  if (!hasPath_ || !PrepareCurrentWaypoint(position, targetPosition)) return;

  const Vec3 waypoint{waypoints_[waypointIndex_].x, position.y, waypoints_[waypointIndex_].z};
  // A frame time of zero or less is replaced by a sixtieth of a second: speed 3 then gives a step
  // of 0.05.
  const float step = speed_ * (deltaTime > 0 ? deltaTime : 1 / 60.f);
  const float distance = (position - waypoint).Ground().Length();
  // Ends exactly on the waypoint instead of overshooting it; the rest of the step is not carried
  // over to the next one.
  const Vec3 reached = distance <= step ? waypoint : Towards(position, waypoint, step, position.y);
  unit.SetPosition(reached);
  // Within 0.01 of the waypoint there is hardly a direction left to look in, so the unit keeps its
  // rotation. Otherwise it turns by a share of 0.35 per call, whatever the frame time.
  if ((reached - waypoint).Ground().SquaredLength() > 0.0001f) {
    unit.SetRotation(engine::Nlerp(unit.Rotation(), engine::Quat::Look(waypoint - reached), 0.35f));
  }
}

int RoleHexMover::RemainingWaypointCount() const {
  // Without a path the answer is 0 even if old waypoints are still in the list, as after a change
  // of target.
  return hasPath_ ? std::max(static_cast<int>(waypoints_.size()) - waypointIndex_, 0) : 0;
}

void RoleHexMover::StoreWallBlock(const PathWallBlockInfo& wallBlock, HexCoord pathEnd, HexMoveCamp moveCamp,
                                  int graphVersion) {
  hasWallBlock_ = true;
  wallBlock_ = wallBlock;
  wallBlockPathEnd_ = pathEnd;
  wallBlockMoveCamp_ = moveCamp;
  wallBlockGraphVersion_ = graphVersion;
}

bool RoleHexMover::TryGetCurrentWallBlock(HexCoord targetEnd, HexMoveCamp moveCamp,
                                          PathWallBlockInfo& blockInfo) const {
  // Emptied first, so that a caller never keeps an older wall after a false answer.
  blockInfo = {};
  HexPathRuntimeService& runtime = HexPathRuntimeService::Instance();
  if (!hasPath_ || !hasWallBlock_ || wallBlockPathEnd_ != targetEnd || wallBlockMoveCamp_ != moveCamp) return false;
  // The version alone isn't enough: the wall is also checked directly, since it can cease to be
  // hostile before the graph has taken that in.
  if (wallBlockGraphVersion_ != runtime.GraphVersion() || !runtime.IsWallStillEnemy(wallBlock_.Wall, moveCamp))
    return false;
  blockInfo = wallBlock_;
  return true;
}

bool RoleHexMover::HasCurrentPathWithoutWallBlock(HexCoord targetEnd, HexMoveCamp moveCamp) const {
  return hasPath_ && !hasWallBlock_ && pathEnd_ == targetEnd && moveCamp_ == moveCamp &&
         pathGraphVersion_ == HexPathRuntimeService::Instance().GraphVersion();
}

// Keeps the target, the stored end tiles and the time of the next search; Clear resets those as
// well.
void RoleHexMover::ForgetPath() {
  waypoints_.clear();
  pathHexes_.clear();
  waypointIndex_ = 0;
  hasPath_ = false;
  ClearWallBlock();
  stalePathContinueUntil_ = 0;
  knownChangeSetVersion_ = -1;
}

void RoleHexMover::Stop() {
  // Runs on every call while the unit is in range, so it does nothing once the path is gone.
  if (hasPath_ || !waypoints_.empty()) ForgetPath();
}

// The target stays, so the next Tick out of range asks for a path from wherever the unit then
// stands.
void RoleHexMover::SyncPosition() {
  ForgetPath();
  pathGraphVersion_ = -1;
}

// Doesn't withdraw a waiting request; ExecuteScheduledRebuildPath copes with that by checking the
// target first.
void RoleHexMover::Clear() {
  target_ = nullptr;
  ForgetPath();
  pathStart_ = pathEnd_ = {};
  pathGraphVersion_ = -1;
  nextRepathTime_ = 0;
}

bool RoleHexMover::ClearPathAfterMissingTarget() {
  Clear();
  return false;
}

}  // namespace GameModule
