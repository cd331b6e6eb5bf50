/*
 * Keeps one pointer for the whole program to the back end in use. It starts at the engine's world.
 * Choosing the lockstep simulation creates its runner if there is none and starts it, while going
 * back to the engine shuts the runner down, which disposes the listed bodies.
 */
#include "game/battle/pathfinding/physics/PhysicsWorld.h"

#include "engine/scene/Scene.h"
#include "game/battle/pathfinding/physics/EnginePhysics.h"
#include "game/battle/pathfinding/physics/LockstepPhysics.h"

namespace Vantrel::Gameplay::Physics {
namespace {

using LockStep::Physics::LSFPhysicsWorld;
using LockStep::Physics::LSFSimulationRunner;

EnginePhysicsWorld engineWorld;
LSFPhysicsWorld lockstepWorld;
IPhysicsWorld* current = &engineWorld;
engine::Ref<LSFSimulationRunner> runner;

}  // namespace

IPhysicsWorld& PhysicsWorld::Current() {
  return *current;
}

bool PhysicsWorld::IsLSF() {
  return current == &lockstepWorld;
}

void PhysicsWorld::UseEngine() {
  if (runner) runner->Shutdown();
  runner = nullptr;
  current = &engineWorld;
}

void PhysicsWorld::UseLSF() {
  current = &lockstepWorld;
  if (!runner) {
    engine::SceneObject* object = engine::SceneObject::Create("LSFSimulationRunner");
    engine::Scene::Survive(*object);
    runner = object->Add<LSFSimulationRunner>();
  }
  // A second call in a row changes nothing, since a runner that has started ignores Initialize.
  runner->Initialize();
}

}  // namespace Vantrel::Gameplay::Physics
