/*
 * Gathers requests into a count and runs the callback once for all of them, as soon as the
 * interval has passed; both a new request and the regular tick try it.
 */
#include "game/meta/loop/ThrottleTrigger.h"

#include "game/meta/loop/GameManager.h"

namespace Pipwork {

ThrottleTrigger::ThrottleTrigger(float throttleInterval, std::function<void()> onTriggerCallback)
    : _throttleInterval(throttleInterval), _onTriggerCallback(std::move(onTriggerCallback)) {
  constexpr float kTick = 0.1f;
  GameModule::GameManager::Instance().updateController.RegisterOneAction(kTick, this, &ThrottleTrigger::OnUpdate);
}

void ThrottleTrigger::OnUpdate(float seconds) {
  currentTriggerInterval += seconds;
  TryTrigger();
}

void ThrottleTrigger::RegisterOneTrigger() {
  ++_pendingTriggerCount;
  TryTrigger();
}

void ThrottleTrigger::ForceTrigger() {
  constexpr float kLongAgo = 99999;
  currentTriggerInterval = kLongAgo;
  RegisterOneTrigger();
}

void ThrottleTrigger::TryTrigger() {
  if (currentTriggerInterval < _throttleInterval || _pendingTriggerCount <= 0) return;
  // Both are reset before the callback, so that a request made within it stays pending for the
  // next interval and does not run the callback again at once.
  currentTriggerInterval = 0;
  _pendingTriggerCount = 0;
  _onTriggerCallback();
}

}  // namespace Pipwork
