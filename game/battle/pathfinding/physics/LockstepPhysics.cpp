/*
 * Moves circles in fixed-point numbers and pushes overlapping ones apart, in steps of 1/32 second.
 * Initialize enters a body in one list shared by the whole program and Dispose takes it out; steps
 * and overlap queries work from that list. For each step the runner applies forces and drag, then
 * moves and separates the bodies, then reports changed contacts. After the steps of a tick it
 * matches bodies and scene objects. Pairs are handled in list order, so the order in which bodies
 * are initialized can affect the result.
 */
#include "game/battle/pathfinding/physics/LockstepPhysics.h"

#include <algorithm>

#include "engine/base/Clock.h"

namespace Vantrel::LockStep::Physics {
namespace {

using Core::Physics::PhysicsSimulationConfig;
using engine::Vec2;

constexpr float kOne = 65536;
constexpr int kFractionBits = 16;
constexpr float kStep = 0.03125f;
constexpr int kStepShift = 5;
// What a body left alone keeps of its speed in a step.
constexpr Fixed kDragFactor = 59637;

Fixed ToFixed(float value) {
  return static_cast<Fixed>(value * kOne);
}
float ToFloat(Fixed value) {
  return static_cast<float>(value) / kOne;
}

std::vector<LSFPhysicsBody*>& Bodies() {
  static std::vector<LSFPhysicsBody*> bodies = [] {
    std::vector<LSFPhysicsBody*> list;
    list.reserve(128);
    return list;
  }();
  return bodies;
}

// A product of two fixed-point numbers has 32 fractional bits, so the plain root of a square has
// 16 again: 3 is 196608, and the root of its square is 196608.
Fixed Root(Fixed square) {
  return static_cast<Fixed>(std::sqrt(static_cast<double>(square)));
}

}  // namespace

const std::vector<LSFPhysicsBody*>& LSFPhysicsBody::AllBodies() {
  return Bodies();
}

void LSFPhysicsBody::Initialize(engine::SceneObject* transform, float radius, float mass) {
  // Starting again must not list the body twice. This also cuts off its collider, so the collider
  // has to be initialized after the body.
  Dispose();
  transform_ = transform;
  radius_ = ToFixed(radius);
  mass_ = mass;
  pendingForce_ = {};
  velocityX_ = velocityY_ = 0;
  active_ = true;
  SetPosition(PhysicsSimulationConfig::Mapper().WorldPositionToSim(transform->Position()));
  Bodies().push_back(this);
}

void LSFPhysicsBody::Dispose() {
  std::erase(Bodies(), this);
  // Partners drop this body without an exit callback; otherwise they would keep a pointer to a
  // body that may be gone.
  for (LSFPhysicsBody* other : contacts_) std::erase(other->contacts_, this);
  contacts_.clear();
  if (collider_) collider_->body_ = nullptr;
  collider_ = nullptr;
}

Vec2 LSFPhysicsBody::Position() const {
  return {ToFloat(x_), ToFloat(y_)};
}
void LSFPhysicsBody::SetPosition(Vec2 position) {
  x_ = ToFixed(position.x);
  y_ = ToFixed(position.y);
}
Vec2 LSFPhysicsBody::Velocity() const {
  return {ToFloat(velocityX_), ToFloat(velocityY_)};
}
void LSFPhysicsBody::SetVelocity(Vec2 velocity) {
  velocityX_ = ToFixed(velocity.x);
  velocityY_ = ToFixed(velocity.y);
}
float LSFPhysicsBody::Radius() const {
  return ToFloat(radius_);
}

void LSFPhysicsBody::SetSimulated(bool simulated) {
  if (simulated && !active_ && transform_) {
    SetPosition(PhysicsSimulationConfig::Mapper().WorldPositionToSim(transform_->Position()));
    SetVelocity({});
  }
  active_ = simulated;
}

void LSFPhysicsBody::ApplyPendingForce() {
  if (!active_) return;
  // Too weak a force waits until others have added to it.
  if (pendingForce_.SquaredLength() >= 0.0001f) {
    // With a force of 64 and a mass of 2 the speed grows by 64 / 2 / 32 = 1, which the drag below
    // cuts to about 0.91.
    velocityX_ += ToFixed(pendingForce_.x / mass_ * kStep);
    velocityY_ += ToFixed(pendingForce_.y / mass_ * kStep);
    pendingForce_ = {};
  }
  velocityX_ = velocityX_ * kDragFactor >> kFractionBits;
  velocityY_ = velocityY_ * kDragFactor >> kFractionBits;
}

void LSFPhysicsBody::SyncVisual() {
  if (!transform_ || !active_) return;
  const auto mapper = PhysicsSimulationConfig::Mapper();
  const engine::Vec3 world = transform_->Position();
  if (immovable_) {
    SetPosition(mapper.WorldPositionToSim(world));
  } else {
    transform_->SetPosition(mapper.SimPositionToWorld(Position(), world));
  }
}

void LSFPhysicsCollider::Initialize(LSFPhysicsBody& physicsBody, IUnitComponent* owner) {
  Dispose();
  // The former collider must lose its pointer, or its Dispose would later clear the new collider
  // from the body.
  if (physicsBody.collider_) physicsBody.collider_->body_ = nullptr;
  physicsBody.collider_ = this;
  body_ = &physicsBody;
  owner_ = owner;
}

void LSFPhysicsCollider::Dispose() {
  if (body_) body_->collider_ = nullptr;
  body_ = nullptr;
}

int LSFPhysicsWorld::OverlapCircle(Vec2 center, float radius, int layerBits, std::vector<IPhysicsCollider*>& results) {
  results.clear();
  const Fixed x = ToFixed(center.x), y = ToFixed(center.y), reach = ToFixed(radius);
  for (const LSFPhysicsBody* body : Bodies()) {
    if (!body->active_ || !body->collider_ || (layerBits && !(body->layer_ & layerBits))) continue;
    const Fixed dx = body->x_ - x, dy = body->y_ - y, touch = reach + body->radius_;
    // Comparing squares needs no root. A circle that just meets the rim counts here, while Step
    // asks for a real overlap.
    if (dx * dx + dy * dy <= touch * touch) results.push_back(body->collider_);
  }
  return static_cast<int>(results.size());
}

void LSFSimulationRunner::Initialize() {
  if (initialized_) return;
  initialized_ = true;
  accumulator_ = 0;
}

void LSFSimulationRunner::Shutdown() {
  if (!initialized_) return;
  initialized_ = false;
  while (!Bodies().empty()) Bodies().back()->Dispose();
}

void LSFSimulationRunner::OnTick() {
  if (!initialized_) return;
  // A frame of 0.07 seconds runs two steps and keeps 0.0075 for the next.
  for (accumulator_ += engine::Clock::DeltaTime(); accumulator_ >= kStep; accumulator_ -= kStep) {
    for (LSFPhysicsBody* body : Bodies()) body->ApplyPendingForce();
    Step();
  }
  for (LSFPhysicsBody* body : Bodies()) body->SyncVisual();
}

void LSFSimulationRunner::Step() {
  // Contact callbacks may make or end bodies, so they come last and work on a copy.
  struct Contact {
    LSFPhysicsBody *a, *b;
    bool entered;
  };
  std::vector<Contact> changed;
  for (LSFPhysicsBody* body : Bodies()) {
    if (!body->active_ || body->immovable_) continue;
    body->x_ += body->velocityX_ >> kStepShift;
    body->y_ += body->velocityY_ >> kStepShift;
  }
  for (std::size_t i = 0; i < Bodies().size(); ++i) {
    for (std::size_t j = i + 1; j < Bodies().size(); ++j) {
      LSFPhysicsBody &a = *Bodies()[i], &b = *Bodies()[j];
      const Fixed dx = b.x_ - a.x_, dy = b.y_ - a.y_, touch = a.radius_ + b.radius_;
      const bool touching = a.active_ && b.active_ && dx * dx + dy * dy < touch * touch;
      const bool touched = std::find(a.contacts_.begin(), a.contacts_.end(), &b) != a.contacts_.end();
      // Noted before the pair may be skipped, so two immovable bodies still report their contact
      // though neither is pushed.
      if (touching != touched) changed.push_back({&a, &b, touching});
      if (!touching || (a.immovable_ && b.immovable_)) continue;
      // Each gives way by half, or the one that can by all.
      const Fixed distance = Root(dx * dx + dy * dy), overlap = touch - distance;
      // Radii of 0.5 and a distance of 0.75 overlap by 0.25, so each moves 0.125. Equal centres
      // give no direction, so the push goes along x.
      const Fixed pushX = distance ? dx * overlap / distance : overlap, pushY = distance ? dy * overlap / distance : 0;
      const int share = a.immovable_ || b.immovable_ ? 1 : 2;
      if (!a.immovable_) a.x_ -= pushX / share, a.y_ -= pushY / share;
      if (!b.immovable_) b.x_ += pushX / share, b.y_ += pushY / share;
    }
  }
  for (const Contact& contact : changed) {
    // Both lists are brought up to date before the first callback, because a callback may dispose
    // a body, and Dispose finds its partners through these lists.
    for (const auto& [body, other] : {std::pair(contact.a, contact.b), std::pair(contact.b, contact.a)}) {
      if (contact.entered) {
        body->contacts_.push_back(other);
      } else {
        std::erase(body->contacts_, other);
      }
    }
  }
  const auto lives = [](LSFPhysicsBody* body) {
    return std::find(Bodies().begin(), Bodies().end(), body) != Bodies().end();
  };
  for (const Contact& contact : changed) {
    for (const auto& [body, other] : {std::pair(contact.a, contact.b), std::pair(contact.b, contact.a)}) {
      // An earlier callback may have ended either body, so the address is looked up before
      // anything is read through it.
      if (!lives(body) || !lives(other) || !body->collider_ || !other->collider_) continue;
      (contact.entered ? body->collider_->OnContactEnter : body->collider_->OnContactExit)(other->collider_);
    }
  }
}

}  // namespace Vantrel::LockStep::Physics
