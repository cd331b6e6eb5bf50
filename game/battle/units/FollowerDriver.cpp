/*
 * Moves a unit over the grid by steering the path follower and destination setter on its object.
 * Forget readies both for a new life, Walk picks the target and asks for a path, and WayTo and
 * WallInTheWay read what is left of that path. Whether units collide is fixed per battle and
 * affects both their radius and their avoidance.
 */
#include "game/battle/units/FollowerDriver.h"

#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/board/HexSides.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/flow/BattleModes.h"
#include "game/battle/flow/BattleRegistry.h"
#include "game/battle/flow/PerBattle.h"
#include "game/battle/pathfinding/grid/PathFollower.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/battle/units/TargetDiagnostics.h"

namespace GameModule {

using engine::SceneObject;
using engine::Vec3;

namespace {

// Followers are slower than the tables say.
constexpr float kSpeed = 0.8f;
// Points of the way that are looked at, for the tiles between them.
constexpr float kSample = 0.3f;
// The target has gone this far before the way is planned anew out of turn.
constexpr float kTargetMoved = 0.1f;

// As the battle began.
struct Collision {
  bool isOn = BattleModes::UnitCollision;
};
PerBattle<Collision> collision;

class FollowerDriver final : public UnitDriver {
 public:
  explicit FollowerDriver(RoleBehaviour& unit)
      : unit_(unit),
        follower_(*unit.Object().GetOrAdd<PathFollower>()),
        destination_(*unit.Object().GetOrAdd<DestinationSetter>()) {
    // In a crowd only every other newcomer looks out for others.
    auto& registry = BattleRegistry::Instance();
    const int units = registry.Roles(false).Count() + registry.Roles(true).Count();
    // Up to 20 units each newcomer may avoid; from 21 to 1500 only those that find an odd total,
    // so 22 gives no and 23 yes; from 1501 none.
    mayAvoid_ = units < 1501 && (units < 21 || units % 2 == 1);
  }

  void SetEnabled(bool enabled) override {
    follower_.SetEnabled(enabled);
    destination_.SetEnabled(enabled);
    // With the target gone, the first Walk after switching on again is sure to plan a new path.
    if (!enabled) destination_.target = nullptr;
  }
  void SetCanMove(bool can) override {
    follower_.canMove = can;
    follower_.isStopped = !can;
  }
  void SetSpeed(float speed) override { follower_.maxSpeed = speed * kSpeed; }
  void SetLocalAvoidance(Avoidance avoidance) override {
    // Where units collide, a standing one keeps avoidance on and locked. Where they don't,
    // standing turns it off, and moving units depend on mayAvoid_.
    follower_.avoidanceLocked = collision->isOn && avoidance == Avoidance::Standing;
    follower_.enableLocalAvoidance =
        follower_.avoidanceLocked || (avoidance == Avoidance::On && (mayAvoid_ || collision->isOn));
  }
  void Sync(bool clearPath) override { follower_.Teleport(unit_.Place(), clearPath); }
  void Forget() override {
    follower_.radius = collision->isOn ? 0.5f : 0.25f;
    follower_.moveCamp = unit_.isEnemy ? HexMoveCamp::Enemy : HexMoveCamp::Player;
    follower_.ClearPath();
    destination_.target = destination_.detour = nullptr;
    diagnostics_.BeginLife();
  }
  void Watch() override { diagnostics_.Check(); }

  void Walk(SceneObject& target, float, float, float) override {
    follower_.moveCamp = unit_.isEnemy ? HexMoveCamp::Enemy : HexMoveCamp::Player;
    // Measured from where the target was at the last planning, so slow drift adds up: at 0.04 a
    // call, the third call reaches 0.12 and plans anew.
    const bool moved = Distance(target.Position(), plannedFor_) > kTargetMoved;
    if (destination_.target == &target && follower_.HasPath() && !moved) return;
    destination_.target = &target;
    plannedFor_ = target.Position();
    follower_.SearchPath();
  }

  float WayTo(SceneObject& target) override {
    const Vec3 place = unit_.Place();
    // Without a path, the straight line has to do as an estimate.
    if (!follower_.GetRemainingPath(points_)) return Distance(place, target.Position());
    float length = 0;
    Vec3 from = place;
    for (const Vec3 point : points_) {
      length += Distance(from, point);
      from = point;
    }
    const float tail = Distance(from, target.Position());
    // A path may end just short of the target. With 4 along the points, a gap of 0.3 still gives
    // 4, but one of 0.8 gives 4.8.
    return tail > 0.5f ? length + tail : length;
  }

  StoneWallBehaviour* WallInTheWay(SceneObject&, float reach) override {
    if (!follower_.GetRemainingPath(points_)) return nullptr;
    const HexBehaviour* last = HexManager::TryGetHexAt(unit_.Place());
    Vec3 from = unit_.Place();
    for (const Vec3 point : points_) {
      // A stretch of 1 gives four steps of 0.25. At least one step is taken, so two points in the
      // same place don't lead to a division by zero.
      const int steps = std::max(1, static_cast<int>(std::ceil(Distance(from, point) / kSample)));
      for (int i = 1; i <= steps; ++i) {
        const HexBehaviour* hex = HexManager::TryGetHexAt(Lerp(from, point, static_cast<float>(i) / steps));
        // Samples off the grid or on the same tile are no crossing, and last stays as it was.
        if (!hex || hex == last) continue;
        StoneWallBehaviour* wall = last ? WallBetween(*last, *hex) : nullptr;
        last = hex;
        if (!wall) continue;
        // Only the first hostile wall along the way counts. If it is out of reach the answer is
        // none, even if a later one is nearer as the crow flies.
        return (wall->Place() - unit_.Place()).Ground().Length() <= reach ? wall : nullptr;
      }
      from = point;
    }
    return nullptr;
  }

 private:
  // One that stands and belongs to the other side; none between tiles that don't touch.
  StoneWallBehaviour* WallBetween(const HexBehaviour& from, const HexBehaviour& to) const {
    const auto hostile = [this](StoneWallBehaviour* wall) {
      return wall && wall->IsStanding() && wall->isEnemy != unit_.isEnemy ? wall : nullptr;
    };
    for (const WallType side : HexSides::Columns) {
      if (from.Neighbour(side) != &to) continue;
      StoneWallBehaviour* wall = hostile(from.Wall(side));
      // The wall on a shared edge may be held by either tile, so the neighbour is asked for its
      // opposite side too.
      return wall ? wall : hostile(to.Wall(Opposite(side)));
    }
    return nullptr;
  }

  RoleBehaviour& unit_;
  PathFollower& follower_;
  DestinationSetter& destination_;
  // Must stay below the three references: members are initialised in the order of their
  // declaration, and this one takes them.
  TargetDiagnostics diagnostics_{unit_, follower_, destination_};
  std::vector<Vec3> points_;
  Vec3 plannedFor_;
  bool mayAvoid_ = true;
};

}  // namespace

std::unique_ptr<UnitDriver> MakeFollowerDriver(RoleBehaviour& unit) {
  return std::make_unique<FollowerDriver>(unit);
}

}  // namespace GameModule
