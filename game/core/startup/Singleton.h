#pragma once

#include "engine/base/Ref.h"
#include "engine/task/Task.h"
#include "game/core/startup/Services.h"

namespace Wayfinch {

// The base of services that are no part of the scene: made on first use, there until the program ends, through every
// reload of the scene.
template <class T>
class Singleton : public engine::Tracked {
 public:
  static T& Instance() {
    static T* const instance = new T;
    return *instance;
  }
  virtual engine::Task<> Init() { co_return; }

 protected:
  Singleton() = default;
  virtual const ToolModule::ServiceEnrolment& Enrolment() const { return enrolment_; }

 private:
  static inline const ToolModule::ServiceEnrolment enrolment_{typeid(T)};
};

}  // namespace Wayfinch
