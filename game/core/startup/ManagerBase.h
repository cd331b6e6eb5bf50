// The bases of the long-lived services that are part of the scene.
#pragma once

#include "engine/base/ClassName.h"
#include "engine/scene/SceneObject.h"
#include "engine/task/Task.h"
#include "game/core/startup/Services.h"

namespace ToolModule {

// The one live component of a class, wherever it stands in the scene.
template <class T>
class SceneSingleton : public engine::Component {
 public:
  // None when there is none; never creates one.
  static T* Existing() {
    if (T* known = instance_.Get()) return known;
    for (SceneSingleton* each : all_) {
      if (each->Alive() && each->Attached() && each->Object().ActiveInTree()) {
        instance_ = static_cast<T*>(each);
        return instance_.Get();
      }
    }
    return nullptr;
  }

 protected:
  SceneSingleton() { all_.push_back(this); }
  ~SceneSingleton() override { std::erase(all_, this); }

  // On an object of its own, named after the class.
  static T& CreateOnNewObject() {
    engine::SceneObject* object = engine::SceneObject::Create(std::string(engine::SimpleName(engine::ClassName<T>())));
    instance_ = object->template Add<T>();
    return *instance_;
  }
  // Named so that every class of the family is enrolled, whether or not anybody asks for it by name.
  virtual const ServiceEnrolment& Enrolment() const { return enrolment_; }

 private:
  static inline engine::Ref<T> instance_;
  static inline std::vector<SceneSingleton*> all_;
  static inline const ServiceEnrolment enrolment_{typeid(T)};
};

// Its object is the one that holds the managers, if it is active: the game's launcher.
class ManagersRoot : public engine::Component {};
void ParentUnderLauncher(engine::SceneObject& manager);

// The base of a manager X is ManagerBase<X>. It lives as long as the launcher; after a reload of the scene the first
// use makes a new one. What outlives the scene holds no reference to it across a wait.
template <class T>
class ManagerBase : public SceneSingleton<T> {
 public:
  // Made on first use. A manager that the scene itself carries is used where it is.
  static T& Instance() {
    if (T* existing = ManagerBase::Existing()) return *existing;
    T& made = ManagerBase::CreateOnNewObject();
    ParentUnderLauncher(made.Object());
    return made;
  }

  // Done when the manager is ready. The start-up calls it.
  virtual engine::Task<> Init() = 0;

  // A component on a new object of its own below this manager's.
  template <class U>
  U* CreateSubController() {
    return engine::SceneObject::Create(std::string(engine::SimpleName(engine::ClassName<U>())), &this->Object())
        ->template Add<U>();
  }
};

}  // namespace ToolModule

namespace Wayfinch::Demo {

// Stands at the scene's root and is ready at once.
template <class T>
class ManagerBase : public ToolModule::SceneSingleton<T> {
 public:
  static T& Instance() {
    T* existing = ManagerBase::Existing();
    return existing ? *existing : ManagerBase::CreateOnNewObject();
  }
  virtual void Init() = 0;
};

}  // namespace Wayfinch::Demo
