/*
 * Checks that lockstep bodies and the engine's bodies move, report contacts and answer circle
 * queries through the same PhysicsWorld calls. Which of the two answers is a global switch, so the
 * lockstep test turns it on before making bodies and the fixture turns it back. Time passes only
 * through the frames that the tests run.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "engine/base/Clock.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "game/battle/pathfinding/physics/EnginePhysics.h"
#include "game/battle/pathfinding/physics/LockstepPhysics.h"

namespace {

using namespace Vantrel::Gameplay::Physics;
using namespace Vantrel::LockStep::Physics;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

class Physics : public testing::Test {
 protected:
  ~Physics() override {
    PhysicsWorld::UseEngine();
    engine::Scene::Clear();
  }
  SceneObject* At(Vec3 position) {
    SceneObject* object = SceneObject::Create("body");
    object->SetPosition(position);
    return object;
  }
  std::vector<IPhysicsCollider*> found_;
};

TEST_F(Physics, LockstepBodiesSlowDownPushAndTell) {
  PhysicsWorld::UseLSF();
  EXPECT_TRUE(PhysicsWorld::IsLSF());
  LSFPhysicsBody a, b;
  LSFPhysicsCollider first, second;
  a.Initialize(At({0, 0, 7}), .5f, 2);
  // Contact is judged in x and y: the bodies are 7 apart in z and still meet. With .5 each they
  // touch at a distance of 1, so a gap of .2 remains at first.
  b.Initialize(At({1.2f, 0, 0}), .5f, 1);
  first.Initialize(a, nullptr);
  second.Initialize(b, nullptr);
  int entered = 0, left = 0;
  first.OnContactEnter.Add([&](IPhysicsCollider* other) { entered += other == &second; });
  first.OnContactExit.Add([&](IPhysicsCollider* other) { left += other == &second; });

  a.AddForce({.005f, 0});
  engine::MainLoop::Frame(.04);
  EXPECT_EQ(a.Speed(), 0) << "too weak alone";
  a.SetVelocity({3, 0});
  engine::MainLoop::Frame(.1);
  EXPECT_NEAR(a.Velocity().x, 3 * std::pow(.91f, 3), .01f) << "three steps";
  // Long enough for the push to end; a contact that lasts must still be counted once.
  for (int frame = 0; frame < 60; ++frame) engine::MainLoop::Frame(1 / 60.);
  EXPECT_EQ(entered, 1);
  EXPECT_GT(b.Position().x, 1.25f);
  EXPECT_GE(b.Position().x - a.Position().x, .99f);

  EXPECT_EQ(PhysicsWorld::OverlapCircle(b.Position(), .1f, 0, found_), 1);
  EXPECT_EQ(found_[0], &second);
  // The third argument filters: 0 finds the body, 4 leaves it out.
  EXPECT_EQ(PhysicsWorld::OverlapCircle(b.Position(), .1f, 4, found_), 0);
  b.SetSimulated(false);
  EXPECT_EQ(PhysicsWorld::OverlapCircle(b.Position(), .1f, 0, found_), 0);
  // Queries drop the body at once; the exit is counted after a further frame.
  engine::MainLoop::Frame(.04);
  EXPECT_EQ(left, 1);
  // Switching back empties the list of bodies although both are still in scope.
  PhysicsWorld::UseEngine();
  EXPECT_TRUE(LSFPhysicsBody::AllBodies().empty());
}

TEST_F(Physics, TheEnginesBodiesAnswerTheSameWay) {
  const auto body = [&](Vec3 position, bool trigger) {
    auto* made = At(position)->Add<EnginePhysicsBody>();
    made->Initialize(2);
    made->Object().Add<EnginePhysicsCollider>()->Initialize(*made, .5f, trigger, 1, nullptr);
    return made;
  };
  EnginePhysicsBody* walker = body({0, 0, 7}, false);
  EnginePhysicsBody* area = body({3, 0, 0}, true);
  int entered = 0;
  area->Object().Get<EnginePhysicsCollider>()->OnContactEnter.Add([&] { ++entered; });
  EXPECT_EQ(walker->Mass(), 2);
  walker->SetVelocity({3, 0});
  // Nothing slows this body: 61 frames at speed 3 bring it to about 3.05, inside the trigger.
  for (int frame = 0; frame < 61; ++frame) engine::MainLoop::Frame(1 / 60.);
  EXPECT_NEAR(walker->Object().Position().x, 3, .1f);
  EXPECT_EQ(walker->Object().Position().z, 7);
  EXPECT_EQ(entered, 1);
  EXPECT_EQ(PhysicsWorld::OverlapCircle({3, 0}, 1, 1, found_), 1) << "the trigger is not found";
  engine::Destroy(&walker->Object());
  // The destroyed walker is looked for only after another frame has run.
  engine::MainLoop::Frame(1 / 60.);
  EXPECT_EQ(PhysicsWorld::OverlapCircle({3, 0}, 1, 1, found_), 0);
}

}  // namespace
