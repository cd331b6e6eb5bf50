#pragma once

#include <vector>

#include "engine/base/Callbacks.h"
#include "engine/scene/Component.h"

namespace Zandor::Nakama::Utils {

// Calls methods later or in every frame, by the clock that neither pauses nor slows down.
class NakamaTimer : public engine::Component {
 public:
  template <class T>
  void DelayedCallback(double seconds, T* object, void (T::*method)()) {
    Add(DueIn(seconds), false).Add(object, method);
  }
  template <class T>
  void UpdateCallback(T* object, void (T::*method)()) {
    Add(0, true).Add(object, method);
  }
  // Takes back every call of this method on this object.
  template <class T>
  void CancelCallback(T* object, void (T::*method)()) {
    std::erase_if(callbacks_, [&](NakamaDelayedCallback& each) { return each.Callback.Remove(object, method); });
  }

  void OnTick() override;

 private:
  struct NakamaDelayedCallback {
    double CallbackTime;
    bool Periodic;
    engine::Callbacks<> Callback;
    int id;
  };

  static double DueIn(double seconds);
  engine::Callbacks<>& Add(double time, bool periodic);

  std::vector<NakamaDelayedCallback> callbacks_;
  int lastId_ = 0;
};

}  // namespace Zandor::Nakama::Utils
