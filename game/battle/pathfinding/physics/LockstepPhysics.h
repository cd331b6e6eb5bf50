#pragma once

#include <cstdint>

#include "engine/scene/SceneObject.h"
#include "game/battle/pathfinding/physics/PhysicsWorld.h"

namespace Vantrel::LockStep::Physics {

using Gameplay::Physics::IPhysicsCollider;
using Gameplay::Physics::IUnitComponent;

class LSFPhysicsCollider;

// A number with 16 fractional bits.
using Fixed = std::int64_t;

// A circle of the lockstep simulation that moves its scene object.
class LSFPhysicsBody final : public Gameplay::Physics::IPhysicsBody {
 public:
  ~LSFPhysicsBody() override { Dispose(); }

  static const std::vector<LSFPhysicsBody*>& AllBodies();

  void Initialize(engine::SceneObject* transform, float radius, float mass);
  void Dispose();

  engine::Vec2 Position() const override;
  void SetPosition(engine::Vec2 position) override;
  engine::Vec2 Velocity() const override;
  void SetVelocity(engine::Vec2 velocity) override;
  float Mass() const override { return mass_; }
  bool IsSimulated() const override { return active_; }
  // Takes up the simulation again where the scene object stands then.
  void SetSimulated(bool simulated) override;
  bool IsKinematic() const override { return immovable_; }
  void SetKinematic(bool kinematic) override { immovable_ = kinematic; }
  void AddForce(engine::Vec2 force) override { pendingForce_ += force; }

  float Radius() const;

 private:
  friend class LSFPhysicsCollider;
  friend class LSFPhysicsWorld;
  friend class LSFSimulationRunner;

  void ApplyPendingForce();
  void SyncVisual();

  engine::Ref<engine::SceneObject> transform_;
  LSFPhysicsCollider* collider_ = nullptr;
  Fixed x_ = 0, y_ = 0, velocityX_ = 0, velocityY_ = 0, radius_ = 0;
  int layer_ = 0;
  float mass_ = 1;
  engine::Vec2 pendingForce_;
  bool active_ = true, immovable_ = false;
  // Those it touched in the last step.
  std::vector<LSFPhysicsBody*> contacts_;
};

class LSFPhysicsCollider final : public IPhysicsCollider {
 public:
  ~LSFPhysicsCollider() override { Dispose(); }

  // Takes the place of the body's former collider.
  void Initialize(LSFPhysicsBody& physicsBody, IUnitComponent* owner);
  void Dispose();

  float Radius() const override { return body_ ? body_->Radius() : 0; }
  bool IsEnabled() const override { return body_ && body_->IsSimulated(); }
  void SetEnabled(bool enabled) override {
    if (body_) body_->SetSimulated(enabled);
  }
  IUnitComponent* OwnerUnit() const override { return owner_; }

 private:
  friend class LSFPhysicsBody;

  LSFPhysicsBody* body_ = nullptr;
  IUnitComponent* owner_ = nullptr;
};

class LSFPhysicsWorld final : public Gameplay::Physics::IPhysicsWorld {
 public:
  // All layers for no bits.
  int OverlapCircle(engine::Vec2 center, float radius, int layerBits, std::vector<IPhysicsCollider*>& results) override;
};

// Steps the simulation 32 times a second, whatever the frame rate.
class LSFSimulationRunner final : public engine::Component {
 public:
  void Initialize();
  // Forgets all bodies.
  void Shutdown();

  void OnTick() override;
  void OnDestroyed() override { Shutdown(); }

 private:
  void Step();

  float accumulator_ = 0;
  bool initialized_ = false;
};

}  // namespace Vantrel::LockStep::Physics
