// Over the hex paths.
#include "game/battle/units/UnitDriver.h"

#include "engine/base/Clock.h"
#include "engine/base/Errors.h"
#include "engine/base/Format.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/battle/pathfinding/RoleHexMover.h"
#include "game/battle/units/FollowerDriver.h"
#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

using engine::SceneObject;
using engine::Vec3;

namespace {

// Passed to the mover with each Walk, together with the scatterSeed that Forget takes from the
// unit's instance id.
constexpr float kScatter = 0.18f;
// Limits on how many nodes one search may visit. Both kinds of search also allow a partial path,
// so reaching the limit need not mean that there is no answer.
constexpr int kMostNodesForWay = 768, kMostNodesForWall = 512;
constexpr double kWayRemembered = 0.15;

HexMoveCamp CampOf(const RoleBehaviour& unit) {
  return unit.isEnemy ? HexMoveCamp::Enemy : HexMoveCamp::Player;
}

// Moves one unit along hexes through its RoleHexMover, and keeps the last answer about the length
// of its way and about the wall in it, so that questions repeated from frame to frame don't each
// cost a search.
class HexDriver final : public UnitDriver {
 public:
  // The mover is a component of the unit's own object and one already there is used again. The
  // driver holds only references, so it must not outlive the unit.
  explicit HexDriver(RoleBehaviour& unit) : unit_(unit), mover_(*unit.Object().GetOrAdd<RoleHexMover>()) {}

  void SetEnabled(bool enabled) override { mover_.SetEnabled(enabled); }
  // Only stopping does anything here. To go on, it is enough that Walk is called again, since that
  // sets the target and ticks the mover.
  void SetCanMove(bool can) override {
    if (!can) mover_.Stop();
  }
  void SetSpeed(float) override {}
  void SetLocalAvoidance(Avoidance) override {}
  void Sync(bool) override { mover_.SyncPosition(); }
  void Forget() override {
    mover_.Clear();
    mover_.scatterSeed = unit_._instanceID;
    way_ = {};
    wall_ = {};
  }

  void Walk(SceneObject& target, float reach, float speed, float radius) override {
    mover_.SetAttackTarget(&target, CampOf(unit_), reach, speed, radius, kScatter);
    mover_.Tick();
  }

  // The length is the sum of the straight legs from the unit through the waypoints: with points 3
  // and 7 ahead on one line it is 3 + 4 = 7. As partial paths are allowed, the last point may lie
  // short of the target.
  float WayTo(SceneObject& target) override {
    HexPathRuntimeService& paths = HexPathRuntimeService::Instance();
    const double now = engine::Clock::GameTime();
    const Question question = Ask(target);
    // A step within the same hex doesn't change the question, so the length may be up to
    // kWayRemembered old. A new hex at either end or a new graph version asks again at once.
    if (way_.question == question && now <= way_.until) return way_.length;
    HexPathRequest request{question.start, question.end, question.camp};
    request.SearchOptions.allowPartialPath = true;
    request.SearchOptions.maxSearchNodeCount = kMostNodesForWay;
    HexPathSummary summary;
    // One buffer for all drivers, so that it keeps its capacity between searches. Its points hold
    // only until the next search, which is why just the length is stored.
    static std::vector<Vec3> points;
    if (!paths.TryFindPathAndFillWaypointsNoAlloc(request, {.generateWaypoints = true}, points, summary)) {
      Fail("HexPathfindingV1 计算目标距离时服务未准备好，角色={0}。");
    }
    if (points.empty()) Fail("HexPathfindingV1 计算目标距离时没有路点，角色={0}。");
    float length = 0;
    Vec3 from = unit_.Place();
    for (const Vec3 point : points) {
      length += Distance(from, point);
      from = point;
    }
    way_ = {question, now + kWayRemembered, length};
    return length;
  }

  // The mover's current path is asked first, since it costs no search. Only if that path tells
  // neither of a wall nor of a free way does the driver search for itself.
  StoneWallBehaviour* WallInTheWay(SceneObject& target, float reach) override {
    const Question question = Ask(target);
    PathWallBlockInfo block;
    if (!mover_.TryGetCurrentWallBlock(question.end, question.camp, block)) {
      if (mover_.HasCurrentPathWithoutWallBlock(question.end, question.camp)) return nullptr;
      // Unlike the length, this answer has no time limit. It holds until the question changes or
      // the wall it names turns out to be no obstacle any more.
      if (wall_.question != question) {
        HexPathRequest request{question.start, question.end, question.camp};
        request.SearchOptions.allowPartialPath = true;
        request.SearchOptions.maxSearchNodeCount = kMostNodesForWall;
        request.SearchOptions.suppressPathOutput = true;
        HexPathSummary summary;
        // Too much was asked in this frame: next time.
        if (!HexPathRuntimeService::Instance().TryFindPathSummary(request, summary)) return nullptr;
        wall_ = {question, summary.Status == HexPathStatus::BlockedByWall, summary.WallBlock};
      }
      if (!wall_.blocked) return nullptr;
      block = wall_.block;
    }
    const HexBehaviour* hex = HexManager::GetHexBehaviour(block.Wall.Hex);
    StoneWallBehaviour* wall = hex ? hex->Wall(block.Wall.Side) : nullptr;
    // The block may be older than the board: the wall may have fallen or be on the unit's own
    // side. Dropping the answer and syncing the mover makes the next call look afresh.
    if (!wall || !wall->IsStanding() || wall->isEnemy == unit_.isEnemy) {
      wall_ = {};
      mover_.SyncPosition();
      return nullptr;
    }
    return HexWallBlockResolver::IsWallInAttackRange(block.WallPosition, unit_.Place(), reach) ? wall : nullptr;
  }

 private:
  // The key of both remembered answers. A field added here takes part in the comparison by itself.
  struct Question {
    HexCoord start, end;
    HexMoveCamp camp = HexMoveCamp::Player;
    int graphVersion = -1;
    bool operator==(const Question&) const = default;
  };

  Question Ask(SceneObject& target) {
    HexPathRuntimeService& paths = HexPathRuntimeService::Instance();
    Question question{.camp = CampOf(unit_), .graphVersion = paths.GraphVersion()};
    // A unit or target that is on no hex is an error and throws, so callers must ask only while
    // both stand on the board.
    if (!paths.TryResolveHex(unit_.Place(), question.start)) {
      Fail("HexPathfindingV1 无法解析角色当前所在格，角色={0}。");
    }
    if (!paths.TryResolveHex(target.Position(), question.end)) {
      Fail("HexPathfindingV1 无法解析目标所在格，角色={0}。");
    }
    return question;
  }

  [[noreturn]] void Fail(const char* why) {
    throw engine::InvalidOperation(engine::Format(why, unit_.Object().Name()));
  }

  RoleBehaviour& unit_;
  RoleHexMover& mover_;
  struct {
    Question question;
    double until = 0;
    float length = 0;
  } way_;
  struct {
    Question question;
    bool blocked = false;
    PathWallBlockInfo block;
  } wall_;
};

}  // namespace

std::unique_ptr<UnitDriver> UnitDriver::For(RoleBehaviour& unit) {
  if (!HexPathRuntimeService::IsEnabled()) return MakeFollowerDriver(unit);
  return std::make_unique<HexDriver>(unit);
}

}  // namespace GameModule
