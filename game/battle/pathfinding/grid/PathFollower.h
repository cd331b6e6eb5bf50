#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/pathfinding/HexPathBoard.h"

namespace GameModule {

// Points the follower beside it at an object, as long as it is enabled.
class DestinationSetter final : public engine::Component {
 public:
  engine::Ref<engine::SceneObject> target;
  // Where it goes first, for as long as it is set.
  engine::Ref<engine::SceneObject> detour;

  engine::SceneObject* Next() const { return detour ? detour.Get() : target.Get(); }
};

// Walks its object along the grid; the mover of the older movement. It plans anew every second and whenever it is told.
class PathFollower final : public engine::Component {
 public:
  ~PathFollower() override;

  HexMoveCamp moveCamp = HexMoveCamp::Player;
  float maxSpeed = 1;
  float radius = 0.5f;
  bool canSearch = true;
  bool canMove = true;
  bool isStopped = false;
  bool simulateMovement = true;
  // Followers that avoid each other are pushed apart; a locked one stays, and the others go round it.
  bool enableLocalAvoidance = false;
  bool avoidanceLocked = false;

  void SearchPath();
  void ClearPath() { points_.clear(); }
  void Teleport(engine::Vec3 position, bool clearPath);

  bool HasPath() const { return !points_.empty(); }
  bool ReachedDestination() const;
  // The next corner; the own position without a path.
  engine::Vec3 SteeringTarget() const;
  // Fills the list with the points that are left. False without any.
  bool GetRemainingPath(std::vector<engine::Vec3>& points) const;
  // Infinite without a path.
  float RemainingDistance() const;

  void OnEnabled() override;
  void OnDisabled() override;
  int place = -1;

 private:
  static void MoveAll();
  void Move(float seconds);
  static void PushApart();
  void GoRound(engine::Vec3 away, float overlap);
  // Not off the board: false where that ends.
  bool Shove(engine::Vec3 way);

  // The next one stands last.
  std::vector<engine::Vec3> points_;
  double nextSearch_ = 0;
  // On which side it goes round somebody, since when, and when it last did.
  float side_ = 1;
  double roundSince_ = 0, lastRound_ = -1;
};

}  // namespace GameModule
