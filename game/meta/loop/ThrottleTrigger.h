#pragma once

#include <functional>

#include "engine/base/Ref.h"

namespace Pipwork {

// Runs something that is asked for often, such as counting red dots anew, at most every so many seconds. What is asked
// for meanwhile is done once, when the time has passed.
class ThrottleTrigger : public engine::Tracked {
 public:
  ThrottleTrigger(float throttleInterval, std::function<void()> onTriggerCallback);

  void RegisterOneTrigger();
  // At once, whatever ran last.
  void ForceTrigger();
  // Forgets what was asked for.
  void UnRegisterTrigger() { _pendingTriggerCount = 0; }
  int PendingTriggerCount() const { return _pendingTriggerCount; }
  // As if it had been asked for so many times.
  void SetPendingTriggerCount(int count) {
    _pendingTriggerCount = count;
    TryTrigger();
  }

 private:
  void OnUpdate(float seconds);
  void TryTrigger();

  float _throttleInterval, currentTriggerInterval = 0;
  int _pendingTriggerCount = 0;
  std::function<void()> _onTriggerCallback;
};

}  // namespace Pipwork
