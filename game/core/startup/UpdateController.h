#pragma once

#include "engine/base/Callbacks.h"
#include "engine/base/OrderedMap.h"

namespace CoreModule {

// Callbacks that want to be called every so many seconds of game time. Those whose intervals come to the same tenth of
// a second share one timer, with the interval of the first of them.
class UpdateController {
 public:
  // A method that takes the elapsed seconds or nothing.
  template <class O, class M>
  void RegisterOneAction(float interval, O* object, M method) {
    Bucket(interval).action.Add(object, method);
  }
  // Takes back the last added one of them; the interval must come to the same tenth.
  template <class O, class M>
  void UnRegisterOneAction(float interval, O* object, M method) {
    if (UpdateInfo* info = updateInfoDic_.Find(Key(interval))) info->action.Remove(object, method);
  }

  // Once per frame. A failing callback, or one that begins a new timer, ends the pass for this frame; the failure is
  // logged, and the timer fires again in the next frame.
  void ToUpdate(float deltaTime);

  // For timers that begin from now on.
  bool showLog = false;

 private:
  struct UpdateInfo {
    float updateInterval = 0, lastUpdateTimer = 0;
    bool isShowLog = false;
    engine::Callbacks<float> action;
  };
  static int Key(float interval);
  UpdateInfo& Bucket(float interval);

  engine::OrderedMap<int, UpdateInfo> updateInfoDic_;
};

}  // namespace CoreModule
