/*
 * Walks objects along points that the shared grid finds for them. Each frame the living followers
 * in the list plan when their time has come and take a step; after that, overlapping ones of the
 * same camp are pushed apart. The points are kept in reverse, the next corner at the back, so that
 * a reached one is dropped without moving the rest.
 */
#include "game/battle/pathfinding/grid/PathFollower.h"

#include <algorithm>
#include <limits>

#include "engine/base/Clock.h"
#include "game/battle/board/HexManager.h"
#include "game/battle/pathfinding/FlatLoop.h"
#include "game/battle/pathfinding/grid/PathGrid.h"

namespace GameModule {
namespace {

using engine::Vec3;

constexpr double kReplanSeconds = 1;
// Move halts within this distance and ReachedDestination measures with the same one, so a follower
// that halted at its last point also counts as arrived.
constexpr float kPointReached = 0.05f;

// Never freed: components may outlive whatever ends with the program.
FlatList<PathFollower>& followers = *new FlatList<PathFollower>;
engine::Ref<engine::SceneObject> loop;

Vec3 Flat(Vec3 v) {
  return {v.x, 0, v.z};
}

// Anywhere as long as there is no board.
bool MayStand(Vec3 place) {
  constexpr Vec3 kNowhere{1e9f, 0, 1e9f};
  return HexManager::TryGetHexAt(place) || HexManager::IsInsideOccupancyBounds(kNowhere);
}

}  // namespace

// The list holds plain pointers, so a follower must be out of it before its memory goes.
PathFollower::~PathFollower() {
  followers.Leave(*this);
}

void PathFollower::OnEnabled() {
  FrameLoop::Ensure(loop, "PathFollowers", &PathFollower::MoveAll);
  followers.Join(*this);
}

void PathFollower::OnDisabled() {
  followers.Leave(*this);
}

void PathFollower::SearchPath() {
  // Set before the checks, so that a follower without a destination asks again after a second and
  // not every frame. Returning early keeps the old path, whereas a search that finds no way leaves
  // none.
  nextSearch_ = engine::Clock::GameTime() + kReplanSeconds;
  const DestinationSetter* destination = Object().Get<DestinationSetter>();
  if (!canSearch || !destination || !destination->Enabled() || !destination->Next()) return;
  PathGrid& grid = PathGrid::Active();
  // The grid forgets the penalties with each search, so they are laid anew here. Its own is left
  // out, or a locked follower would pay for the tile it stands on.
  for (const PathFollower* other : followers) {
    if (other->avoidanceLocked && other != this) grid.ApplyOccupancyPenalty(other->Object().Position());
  }
  grid.FindPath(Object().Position(), destination->Next()->Position(), moveCamp, points_);
  std::reverse(points_.begin(), points_.end());
}

void PathFollower::Teleport(Vec3 position, bool clearPath) {
  Object().SetPosition(position);
  if (clearPath) ClearPath();
}

bool PathFollower::ReachedDestination() const {
  return points_.size() == 1 && (points_[0] - Object().Position()).Ground().Length() <= kPointReached;
}

Vec3 PathFollower::SteeringTarget() const {
  return HasPath() ? points_.back() : Object().Position();
}

bool PathFollower::GetRemainingPath(std::vector<Vec3>& points) const {
  points.assign(points_.rbegin(), points_.rend());
  return HasPath();
}

// Measured on the ground from corner to corner: standing at x = 0 with points left at 3 and 5, it
// is 3 + 2 = 5.
float PathFollower::RemainingDistance() const {
  if (!HasPath()) return std::numeric_limits<float>::infinity();
  float distance = 0;
  Vec3 from = Object().Position();
  for (auto point = points_.rbegin(); point != points_.rend(); from = *point++)
    distance += (*point - from).Ground().Length();
  return distance;
}

void PathFollower::MoveAll() {
  for (PathFollower* follower : followers) {
    if (follower->Alive()) follower->Move(engine::Clock::DeltaTime());
  }
  PushApart();
}

void PathFollower::Move(float seconds) {
  if (!canMove || isStopped || !simulateMovement) return;
  if (engine::Clock::GameTime() >= nextSearch_) SearchPath();
  const Vec3 position = Object().Position();
  // The last point is kept, so that it can be told that it was reached.
  while (points_.size() > 1 && (points_.back() - position).Ground().Length() <= kPointReached) points_.pop_back();
  if (!HasPath()) return;
  Vec3 way = Flat(points_.back() - position);
  // The step ends at the corner at the latest: speed 3 over 0.1 seconds gives 0.3, but with 0.2
  // left it goes 0.2.
  const float distance = way.Length(), step = std::min(maxSpeed * seconds, distance);
  if (distance <= kPointReached) return;
  way = way * (1 / distance);
  // Who was pushed to the edge first comes back from it.
  if (!MayStand(position + way * step) && MayStand(position)) {
    way = Flat(HexCentre(HexCoordAt(position)) - position).Normalised();
  }
  Object().SetPosition(position + way * step);
  Object().SetRotation(engine::Nlerp(Object().Rotation(), engine::Quat::Look(way), 0.35f));
}

void PathFollower::PushApart() {
  static std::vector<PathFollower*> avoiding;
  avoiding.clear();
  std::copy_if(followers.begin(), followers.end(), std::back_inserter(avoiding),
               [](const PathFollower* each) { return each->Alive() && each->enableLocalAvoidance; });
  for (std::size_t i = 0; i < avoiding.size(); ++i) {
    for (std::size_t j = i + 1; j < avoiding.size(); ++j) {
      PathFollower &a = *avoiding[i], &b = *avoiding[j];
      // Only their own.
      if (a.moveCamp != b.moveCamp) continue;
      const Vec3 offset = Flat(b.Object().Position() - a.Object().Position());
      const float overlap = a.radius + b.radius - offset.Length();
      if (overlap <= 0 || (a.avoidanceLocked && b.avoidanceLocked)) continue;
      // Two on the same spot have no direction between them; a fixed one still separates them.
      const Vec3 away = offset.Length() > 0.001f ? offset.Normalised() : Vec3{1, 0, 0};
      // Just one of the two is locked here, as pairs with both locked were skipped above. The
      // direction points from a to b, so it is turned round when a is the one to give way.
      if (a.avoidanceLocked || b.avoidanceLocked) {
        (a.avoidanceLocked ? b : a).GoRound(a.avoidanceLocked ? away : -away, overlap);
        continue;
      }
      // Each takes half: radii of 0.5 at a distance of 0.8 overlap by 0.2, so both move 0.1.
      a.Shove(away * (-overlap / 2));
      b.Shove(away * (overlap / 2));
    }
  }
}

// As far aside as it is pushed back. It keeps to one side, or it would be caught between two who stand, and tries the
// other one after a while.
void PathFollower::GoRound(Vec3 away, float overlap) {
  constexpr double kFree = 0.5, kPatience = 12;
  const double now = engine::Clock::GameTime();
  const Vec3 aside{-away.z, 0, away.x};
  // Half a second without a push makes the next one a new encounter, and the side is chosen afresh
  // towards the next corner. The last push starts at -1, so this also holds for a first one at
  // time 0.
  if (now - lastRound_ > kFree) {
    roundSince_ = now;
    side_ = (SteeringTarget() - Object().Position()).Ground().Dot(aside.Ground()) < 0 ? -1.f : 1.f;
  } else if (now - roundSince_ > kPatience) {
    roundSince_ = now;
    side_ = -side_;
  }
  lastRound_ = now;
  // One that is walking goes back and aside by the overlap each; one that is not only goes back.
  // Where that would leave the board it stays put and tries the other side at the next push.
  if (!Shove((canMove && HasPath() ? away + aside * side_ : away) * overlap)) side_ = -side_;
}

bool PathFollower::Shove(Vec3 way) {
  const Vec3 next = Object().Position() + way;
  if (!MayStand(next)) return false;
  Object().SetPosition(next);
  return true;
}

}  // namespace GameModule
