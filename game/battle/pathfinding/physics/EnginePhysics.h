/*
 * Puts bodies, circle colliders and overlap queries on top of Box2D, the engine's flat physics,
 * behind the same interfaces that the lockstep simulation implements. A body refers to a b2Body
 * and a collider to a b2Fixture, and both pointers start as null. The two classes are friends, so
 * that each can reach the other's handle. A collider is set up with a body that must already
 * exist, since Initialize takes it by reference.
 */
#pragma once

#include "engine/scene/SceneObject.h"
#include "game/battle/pathfinding/physics/PhysicsWorld.h"

class b2Body;
class b2Fixture;

namespace Vantrel::Gameplay::Physics {

// A body of the engine's flat physics that moves its scene object.
class EnginePhysicsBody final : public engine::Component, public IPhysicsBody {
 public:
  ~EnginePhysicsBody() override;

  void Initialize(float mass);

  engine::Vec2 Position() const override;
  void SetPosition(engine::Vec2 position) override;
  engine::Vec2 Velocity() const override;
  void SetVelocity(engine::Vec2 velocity) override;
  float Mass() const override;
  bool IsSimulated() const override;
  void SetSimulated(bool simulated) override;
  bool IsKinematic() const override;
  void SetKinematic(bool kinematic) override;
  void AddForce(engine::Vec2 force) override;

  void OnLateTick() override;

 private:
  void ApplyMass();
  friend class EnginePhysicsCollider;
  b2Body* rb_ = nullptr;
  float mass_ = 0;
};

// A circle on such a body. A trigger pushes nobody and is not found by queries.
class EnginePhysicsCollider final : public engine::Component, public IPhysicsCollider {
 public:
  ~EnginePhysicsCollider() override;

  void Initialize(EnginePhysicsBody& body, float radius, bool isTrigger, int layer, IUnitComponent* owner);

  float Radius() const override;
  // Answers from the collider's own flag, so it has an answer even while there is no fixture.
  bool IsEnabled() const override { return enabled_; }
  void SetEnabled(bool enabled) override;
  IUnitComponent* OwnerUnit() const override { return owner_; }
  int Layer() const { return layer_; }

 private:
  friend class EnginePhysicsBody;
  b2Fixture* col_ = nullptr;
  IUnitComponent* owner_ = nullptr;
  int layer_ = 0;
  bool enabled_ = true;
};

class EnginePhysicsWorld final : public IPhysicsWorld {
 public:
  int OverlapCircle(engine::Vec2 center, float radius, int layerBits, std::vector<IPhysicsCollider*>& results) override;
};

}  // namespace Vantrel::Gameplay::Physics
