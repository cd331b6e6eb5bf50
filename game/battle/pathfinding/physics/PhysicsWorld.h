// Circles that push each other, behind interfaces with two interchangeable back ends: the engine's flat physics, and a
// lockstep simulation in fixed point that gives the same result on every machine. The battle itself needs neither.
#pragma once

#include <vector>

#include "engine/base/Callbacks.h"
#include "engine/base/Vec.h"

namespace Vantrel::Core::Physics {

// Which two axes of the world the flat simulation covers.
enum class SimulationPlane { XY, XZ };

struct SimulationPlaneMapper {
  SimulationPlane Plane = SimulationPlane::XY;

  engine::Vec2 WorldPositionToSim(engine::Vec3 world) const {
    return {world.x, Plane == SimulationPlane::XY ? world.y : world.z};
  }
  engine::Vec2 WorldDirectionToSim(engine::Vec3 world) const { return WorldPositionToSim(world); }
  // The third axis keeps the value of the second point.
  engine::Vec3 SimPositionToWorld(engine::Vec2 sim, engine::Vec3 worldPreserved) const {
    if (Plane == SimulationPlane::XY) return {sim.x, sim.y, worldPreserved.z};
    return {sim.x, worldPreserved.y, sim.y};
  }
  engine::Vec3 SimDirectionToWorld(engine::Vec2 sim) const { return SimPositionToWorld(sim, {}); }
};

struct PhysicsSimulationConfig {
  static inline SimulationPlane Plane = SimulationPlane::XY;
  static SimulationPlaneMapper Mapper() { return {Plane}; }
};

}  // namespace Vantrel::Core::Physics

namespace Vantrel::Gameplay::Physics {

class IUnitComponent {
 public:
  virtual ~IUnitComponent() = default;
  virtual int UnitInstanceId() const = 0;
};

class IPhysicsBody {
 public:
  virtual ~IPhysicsBody() = default;
  virtual engine::Vec2 Position() const = 0;
  virtual void SetPosition(engine::Vec2 position) = 0;
  virtual engine::Vec2 Velocity() const = 0;
  virtual void SetVelocity(engine::Vec2 velocity) = 0;
  float Speed() const { return Velocity().Length(); }
  virtual float Mass() const = 0;
  virtual bool IsSimulated() const = 0;
  virtual void SetSimulated(bool simulated) = 0;
  // Moved by its scene object instead of moving it.
  virtual bool IsKinematic() const = 0;
  virtual void SetKinematic(bool kinematic) = 0;
  virtual void AddForce(engine::Vec2 force) = 0;
};

class IPhysicsCollider {
 public:
  virtual ~IPhysicsCollider() = default;
  virtual float Radius() const = 0;
  virtual bool IsEnabled() const = 0;
  virtual void SetEnabled(bool enabled) = 0;
  virtual IUnitComponent* OwnerUnit() const = 0;

  // With the other collider.
  engine::Callbacks<IPhysicsCollider*> OnContactEnter, OnContactExit;
};

class IPhysicsWorld {
 public:
  virtual ~IPhysicsWorld() = default;
  // Empties the list, fills it with the colliders that touch the circle and returns their number.
  virtual int OverlapCircle(engine::Vec2 center, float radius, int layerBits,
                            std::vector<IPhysicsCollider*>& results) = 0;
};

// The world in use: the engine's until another is chosen.
class PhysicsWorld {
 public:
  static IPhysicsWorld& Current();
  static bool IsLSF();
  static void UseEngine();
  static void UseLSF();
  static int OverlapCircle(engine::Vec2 center, float radius, int layerBits, std::vector<IPhysicsCollider*>& results) {
    return Current().OverlapCircle(center, radius, layerBits, results);
  }
};

}  // namespace Vantrel::Gameplay::Physics
