/*
 * Steers units round others that stand close in front of them. UpdateSpatialGrid lists the living
 * units by cell, and the obstacle and side tests look only at cells near the point in question.
 * ProcessForwardAvoidance gives a blocked unit a marker object beside it as a detour, and
 * UpdateAvoidanceTargets takes the detour away when its time is up. The cells date from the last
 * grid update, while distances are measured from current positions.
 */
#include "game/battle/pathfinding/PriorityCollisionManager.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "game/battle/effects/EntityBase.h"
#include "game/battle/pathfinding/BattleSpatialQueryService.h"
#include "game/battle/pathfinding/grid/PathFollower.h"

namespace GameModule {
namespace {

using engine::Vec2;

// Three by three cells cover at least 2 units to every side of a point, more than the distances
// tested here.
constexpr float kCellSize = 2;
constexpr float kForwardCheckDistance = 1.5f;
// CalculateAvoidanceDirection tests points one unit to the side, so this must stay 1 for the
// tested point to be the one walked to.
constexpr float kAvoidanceDistance = 1;
// Two units touch when their centres are this near.
constexpr float kTouchDistance = 1;
constexpr float kPointReached = 0.3f;
constexpr float kRedirectionSeconds = 1;

// Rounds down instead of towards zero: x = -0.5 belongs to cell -1. A plain cast would put it into
// cell 0 and make that cell twice as wide.
std::pair<int, int> CellAt(Vec2 position) {
  return {static_cast<int>(std::floor(position.x / kCellSize)), static_cast<int>(std::floor(position.y / kCellSize))};
}

// Needs both components on the unit. A null detour removes the current one, and the new search
// makes the follower take up the change at once.
void SetDetour(const EntityBase& role, engine::SceneObject* detour) {
  role.Object().Get<DestinationSetter>()->detour = detour;
  role.Object().Get<PathFollower>()->SearchPath();
}

}  // namespace

engine::Task<> PriorityCollisionManager::Init() {
  co_return;
}

void PriorityCollisionManager::UpdateSpatialGrid() {
  placed_.clear();
  for (const bool isEnemy : {false, true}) {
    BattleEntities& units = BattleSpatialQueryService::Instance().Registry().Roles(isEnemy);
    for (int index = 0; index < units.Count(); ++index) {
      EntityBase* unit = units.Get(index);
      if (unit && !unit->isDead) placed_.push_back({CellAt(unit->Object().Position().Ground()), unit});
    }
  }
  // Stable, so units of one cell keep the order in which they were listed, and equal distances are
  // decided the same way each time.
  std::stable_sort(placed_.begin(), placed_.end(), [](const Placed& a, const Placed& b) { return a.cell < b.cell; });
}

template <class F>
void PriorityCollisionManager::ForEachNeighbour(const EntityBase& role, Vec2 position, F&& visit) {
  const Cell middle = CellAt(position);
  for (const Placed& placed : placed_) {
    if (std::abs(placed.cell.first - middle.first) > 1 || std::abs(placed.cell.second - middle.second) > 1) continue;
    EntityBase* neighbour = placed.role.Get();
    if (neighbour && neighbour != &role && !neighbour->isDead) visit(*neighbour);
  }
}

EntityBase* PriorityCollisionManager::CheckForwardObstacle(const EntityBase& role, Vec2 position, Vec2 direction,
                                                           float checkDistance) {
  EntityBase* obstacle = nullptr;
  float nearest = kTouchDistance;
  ForEachNeighbour(role, position, [&](EntityBase& neighbour) {
    const Vec2 offset = neighbour.Object().Position().Ground() - position;
    // Only what lies within 60 degrees of the way.
    const float distance = offset.Length();
    // For the direction (1,0) a neighbour at offset (0.6,0.6) counts, with a dot product of 0.71;
    // one at (0.2,0.8) gives 0.24 and is passed by.
    if (distance > checkDistance || distance >= nearest || direction.Dot(offset.Normalised()) < 0.5f) return;
    nearest = distance;
    obstacle = &neighbour;
  });
  return obstacle;
}

bool PriorityCollisionManager::IsPositionSafe(const EntityBase& role, Vec2 position) {
  bool safe = true;
  ForEachNeighbour(role, position, [&](EntityBase& neighbour) {
    safe &= Distance(neighbour.Object().Position().Ground(), position) >= kTouchDistance;
  });
  return safe;
}

Vec2 PriorityCollisionManager::CalculateAvoidanceDirection(const EntityBase& role, const EntityBase& obstacle,
                                                           Vec2 position, Vec2 direction) {
  // Expects a direction of length 1. For (1,0), left is (0,1) and right is (0,-1).
  const Vec2 left{-direction.y, direction.x}, right = -left;
  const bool leftSafe = IsPositionSafe(role, position + left), rightSafe = IsPositionSafe(role, position + right);
  if (leftSafe != rightSafe) return leftSafe ? left : right;
  const Vec2 other = obstacle.Object().Position().Ground();
  // With the obstacle at (0.8,0.3) from the unit, left is 1.06 away from it and right 1.53, so
  // right is taken. A tie also goes right.
  return Distance(position + left, other) > Distance(position + right, other) ? left : right;
}

void PriorityCollisionManager::ProcessForwardAvoidance(EntityBase& role) {
  const auto* follower = role.Object().Get<PathFollower>();
  const auto* destination = role.Object().Get<DestinationSetter>();
  if (role.isDead || BattleSpatialQueryService::IsEnabled() || !follower || !follower->canMove || !destination) return;
  const Vec2 position = role.Object().Position().Ground();
  auto redirection = std::find_if(redirections_.begin(), redirections_.end(),
                                  [&](const Redirection& known) { return known.role == &role; });
  // Until the unit reaches its point nothing is tested, so it doesn't swing between sides. After
  // that a new obstacle moves the same marker and starts the time afresh.
  if (redirection != redirections_.end() && !redirection->arrived) {
    redirection->arrived = Distance(position, redirection->point) < kPointReached;
    if (!redirection->arrived) return;
  }
  const engine::SceneObject* target = destination->target.Get();
  if (!target) return;
  const Vec2 direction = (target->Position().Ground() - position).Normalised();
  const EntityBase* obstacle =
      direction.Length() < 0.01f ? nullptr : CheckForwardObstacle(role, position, direction, kForwardCheckDistance);
  if (!obstacle) return;

  const Vec2 point = position + CalculateAvoidanceDirection(role, *obstacle, position, direction) * kAvoidanceDistance;
  if (redirection == redirections_.end()) {
    engine::SceneObject* marker =
        engine::SceneObject::Create(engine::Format("TempAvoidanceTarget_{0}", role.Object().Id()));
    redirection = redirections_.insert(redirection, {&role, marker});
  }
  redirection->point = point;
  redirection->secondsLeft = kRedirectionSeconds;
  redirection->arrived = false;
  // The ground plane's y is the world's z; the marker keeps the unit's height.
  redirection->marker->SetPosition({point.x, role.Object().Position().y, point.y});
  SetDetour(role, redirection->marker.Get());
}

void PriorityCollisionManager::UpdateAvoidanceTargets() {
  // Each entry is tested exactly once in a call, so its time runs down once. The detour is taken
  // off before the marker is destroyed, so the unit isn't left heading for an object that is gone.
  std::erase_if(redirections_, [](Redirection& redirection) {
    EntityBase* role = redirection.role.Get();
    redirection.secondsLeft -= engine::Clock::DeltaTime();
    if (role && !role->isDead && redirection.secondsLeft > 0) return false;
    if (role) SetDetour(*role, nullptr);
    if (redirection.marker) engine::Destroy(redirection.marker.Get());
    return true;
  });
}

}  // namespace GameModule
