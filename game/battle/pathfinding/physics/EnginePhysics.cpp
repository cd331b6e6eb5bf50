/*
 * Puts bodies and circle colliders into one shared Box2D world and steps it at a fixed rate from
 * the frame loop. Touches with a trigger are noted during a step and told to both colliders after
 * it. Late in the frame a pushed body moves its object, while a kinematic one follows it. A body
 * must be initialized before its other methods and before a collider is attached to it.
 */
#include "game/battle/pathfinding/physics/EnginePhysics.h"

#include <box2d/box2d.h>

#include "engine/base/Clock.h"
#include "game/battle/pathfinding/FlatLoop.h"

namespace Vantrel::Gameplay::Physics {
namespace {

using Core::Physics::PhysicsSimulationConfig;
using engine::Vec2;

b2Vec2 Flat(Vec2 v) {
  return {v.x, v.y};
}
Vec2 Flat(b2Vec2 v) {
  return {v.x, v.y};
}

// Goes back from a fixture to the collider that put its own address there in Initialize.
EnginePhysicsCollider* ColliderOf(b2Fixture* fixture) {
  return reinterpret_cast<EnginePhysicsCollider*>(fixture->GetUserData().pointer);
}

// The one flat world, without gravity.
class Simulation final : b2ContactListener {
 public:
  static Simulation& Shared() {
    static Simulation simulation;
    return simulation;
  }

  b2World world{b2Vec2(0, 0)};

  void Advance(float seconds) {
    constexpr float step = 0.02f;
    // What is left of a frame is carried over to the next: 0.05 seconds make two steps of 0.02 and
    // leave 0.01.
    for (time_ += seconds; time_ >= step; time_ -= step) {
      world.Step(step, 8, 3);
      // The world is closed while it steps: those who are told may want to change it.
      const auto contacts = std::move(contacts_);
      // Emptied before anyone is told, since a listener that destroys a touching body ends its
      // contacts at once; those are noted for the batch after the next step.
      contacts_.clear();
      for (const Contact& contact : contacts) {
        // A listener told earlier in this batch may have destroyed either collider. The same is
        // asked again before the second one is told.
        if (!contact.a || !contact.b) continue;
        Tell(*contact.a, *contact.b, contact.entered);
        if (contact.a && contact.b) Tell(*contact.b, *contact.a, contact.entered);
      }
    }
  }

 private:
  struct Contact {
    engine::Ref<EnginePhysicsCollider> a, b;
    bool entered;
  };

  Simulation() { world.SetContactListener(this); }

  static void Tell(EnginePhysicsCollider& collider, EnginePhysicsCollider& other, bool entered) {
    (entered ? collider.OnContactEnter : collider.OnContactExit)(&other);
  }
  void BeginContact(b2Contact* contact) override { Note(contact, true); }
  void EndContact(b2Contact* contact) override { Note(contact, false); }
  void Note(b2Contact* contact, bool entered) {
    // Two solid colliders are left to the solver; only a touch with a trigger is reported.
    if (!contact->GetFixtureA()->IsSensor() && !contact->GetFixtureB()->IsSensor()) return;
    contacts_.push_back({ColliderOf(contact->GetFixtureA()), ColliderOf(contact->GetFixtureB()), entered});
  }

  std::vector<Contact> contacts_;
  float time_ = 0;
};

engine::Ref<engine::SceneObject> loop;

}  // namespace

EnginePhysicsBody::~EnginePhysicsBody() {
  if (!rb_) return;
  // Destroying the body frees its fixtures, so the colliders must let go of theirs first, or their
  // destructors would destroy them a second time.
  for (b2Fixture* fixture = rb_->GetFixtureList(); fixture; fixture = fixture->GetNext()) {
    ColliderOf(fixture)->col_ = nullptr;
  }
  Simulation::Shared().world.DestroyBody(rb_);
}

void EnginePhysicsBody::Initialize(float mass) {
  GameModule::FrameLoop::Ensure(loop, "FlatPhysics", [] { Simulation::Shared().Advance(engine::Clock::DeltaTime()); });
  b2BodyDef definition;
  definition.type = b2_dynamicBody;
  definition.fixedRotation = true;
  definition.position = Flat(PhysicsSimulationConfig::Mapper().WorldPositionToSim(Object().Position()));
  // A second call keeps the body and where it is, and only renews the mass.
  if (!rb_) rb_ = Simulation::Shared().world.CreateBody(&definition);
  mass_ = mass;
  ApplyMass();
}

// The mass is set by hand because the fixtures have no density to derive it from. No rotational
// inertia is needed, as the body never turns.
void EnginePhysicsBody::ApplyMass() {
  const b2MassData data{mass_, b2Vec2(0, 0), 0};
  rb_->SetMassData(&data);
}

Vec2 EnginePhysicsBody::Position() const {
  return Flat(rb_->GetPosition());
}
void EnginePhysicsBody::SetPosition(Vec2 position) {
  rb_->SetTransform(Flat(position), 0);
}
Vec2 EnginePhysicsBody::Velocity() const {
  return Flat(rb_->GetLinearVelocity());
}
void EnginePhysicsBody::SetVelocity(Vec2 velocity) {
  rb_->SetLinearVelocity(Flat(velocity));
}
float EnginePhysicsBody::Mass() const {
  return mass_;
}
bool EnginePhysicsBody::IsSimulated() const {
  return rb_->IsEnabled();
}
void EnginePhysicsBody::SetSimulated(bool simulated) {
  rb_->SetEnabled(simulated);
}
bool EnginePhysicsBody::IsKinematic() const {
  return rb_->GetType() == b2_kinematicBody;
}
void EnginePhysicsBody::SetKinematic(bool kinematic) {
  rb_->SetType(kinematic ? b2_kinematicBody : b2_dynamicBody);
  // Changing the type makes Box2D work out the mass from the fixtures again, so the own one has to
  // be put back.
  if (!kinematic) ApplyMass();
}
void EnginePhysicsBody::AddForce(Vec2 force) {
  // Wakes the body as well, since a sleeping one would ignore the force.
  rb_->ApplyForceToCenter(Flat(force), true);
}

// The simulation has only two axes, so the object's present position is handed in when the
// simulated one is turned back into a world position. A body that is not simulated leaves its
// object alone.
void EnginePhysicsBody::OnLateTick() {
  if (!rb_ || !rb_->IsEnabled()) return;
  // Who is not pushed is led by the object.
  if (IsKinematic()) return SetPosition(PhysicsSimulationConfig::Mapper().WorldPositionToSim(Object().Position()));
  Object().SetPosition(PhysicsSimulationConfig::Mapper().SimPositionToWorld(Position(), Object().Position()));
}

EnginePhysicsCollider::~EnginePhysicsCollider() {
  // Without a fixture when the body went first and took it along.
  if (col_) col_->GetBody()->DestroyFixture(col_);
}

void EnginePhysicsCollider::Initialize(EnginePhysicsBody& body, float radius, bool isTrigger, int layer,
                                       IUnitComponent* owner) {
  b2CircleShape circle;
  circle.m_radius = radius;
  b2FixtureDef definition;
  definition.shape = &circle;
  definition.isSensor = isTrigger;
  // The fixture keeps this address, so the collider has to stay where it is in memory for as long
  // as the fixture exists.
  definition.userData.pointer = reinterpret_cast<std::uintptr_t>(this);
  if (col_) col_->GetBody()->DestroyFixture(col_);
  // No density, so that the body keeps its mass.
  col_ = body.rb_->CreateFixture(&definition);
  owner_ = owner;
  layer_ = layer;
}

float EnginePhysicsCollider::Radius() const {
  return col_ ? col_->GetShape()->m_radius : 0;
}

void EnginePhysicsCollider::SetEnabled(bool enabled) {
  enabled_ = enabled;
  if (!col_) return;
  b2Filter filter;
  // With an empty mask it touches nothing, yet the fixture stays and can be switched on again.
  if (!enabled) filter.maskBits = 0;
  col_->SetFilterData(filter);
}

// The world first finds fixtures by their bounding boxes, then the shapes are tested. Around the
// origin with radius 1, a collider of radius 0.1 at (0.9, 0.9) is in the box but about 1.27 away,
// more than 1.1, and is dropped.
int EnginePhysicsWorld::OverlapCircle(Vec2 center, float radius, int layerBits,
                                      std::vector<IPhysicsCollider*>& results) {
  results.clear();
  struct Query final : b2QueryCallback {
    b2CircleShape circle;
    int layerBits = 0;
    std::vector<IPhysicsCollider*>* results = nullptr;
    bool ReportFixture(b2Fixture* fixture) override {
      EnginePhysicsCollider* collider = ColliderOf(fixture);
      // The circle already has its centre in world coordinates, so it is tested without a shift.
      const b2Transform here(b2Vec2(0, 0), b2Rot(0));
      // Box2D does not apply the collision filter to such queries, so a disabled collider has to
      // be sorted out here. The layer is itself a bit and not an index: layer 4 matches the bits
      // 6, layer 1 does not.
      if (!fixture->IsSensor() && collider->IsEnabled() && (collider->Layer() & layerBits) &&
          b2TestOverlap(&circle, 0, fixture->GetShape(), 0, here, fixture->GetBody()->GetTransform())) {
        results->push_back(collider);
      }
      // Goes on to the next fixture; false would end the query at the first.
      return true;
    }
  } query;
  query.circle.m_p = Flat(center);
  query.circle.m_radius = radius;
  query.layerBits = layerBits;
  query.results = &results;
  const b2Vec2 reach(radius, radius);
  Simulation::Shared().world.QueryAABB(&query, {Flat(center) - reach, Flat(center) + reach});
  return static_cast<int>(results.size());
}

}  // namespace Vantrel::Gameplay::Physics
