#pragma once

#include <string>

#include "engine/base/Ref.h"
#include "engine/task/Task.h"

namespace engine {

class SceneObject;
struct SceneState;

// A piece of behaviour of a scene object, which owns it. Member coroutines end with the component.
//
// The hooks below are public so that overriding one is all it takes: a component that does not override OnTick is never
// asked in a frame. Hooks are called through the most derived override; a derived override calls its base's where the
// base has one.
class Component : public Tracked {
 public:
  SceneObject& Object() const { return *object_; }
  // False only while its own constructor runs.
  bool Attached() const { return object_ != nullptr; }

  bool Enabled() const { return enabled_; }
  void SetEnabled(bool enabled);
  // Enabled, and its object active in the tree.
  bool ActiveAndEnabled() const;

  // Once, inline when it is added; postponed while its object is inactive.
  virtual void OnCreated() {}
  // Just before OnCreated: for bases whose share must not depend on overrides of OnCreated calling theirs.
  virtual void Prepare() {}
  virtual void OnEnabled() {}
  // Once, before its first frame.
  virtual void OnStarted() {}
  virtual void OnTick() {}
  // After all movement: cameras, shadows, bars.
  virtual void OnLateTick() {}
  virtual void OnDisabled() {}
  // Not when the program ends.
  virtual void OnDestroyed() {}

  // The class's own name, without its namespace.
  std::string TypeName() const;

 protected:
  Component() = default;

 private:
  friend class SceneObject;
  friend class Scene;
  friend struct SceneState;
  friend void Destroy(Component*);

  void UpdateActive();

  SceneObject* object_ = nullptr;
  int tickPlace_ = -1, lateTickPlace_ = -1;
  bool enabled_ = true, created_ = false, running_ = false, started_ = false;
  bool ticks_ = false, lateTicks_ = false, starts_ = false;
};

}  // namespace engine
