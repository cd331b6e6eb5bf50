#pragma once

#include <string_view>

#include "engine/base/EventBus.h"
#include "game/core/startup/ManagerBase.h"

namespace EventModule {

using engine::EventArgument;

// The game's events, each known by its name (StrConstants::Events, UIEvents). A listener is an object and its method,
// StartListening(name, this, &ShopPanel::OnBuy), which is removed by naming it again, or a function, which is removed
// by the token that adding it gave. It takes nothing, an EventArgument or the value in it. Listeners of destroyed
// objects drop out by themselves.
class EventManager : public ToolModule::ManagerBase<EventManager> {
 public:
  // Called at every raise. Added twice, called twice.
  template <class... L>
  engine::CallbackToken StartListening(std::string_view eventName, L... listener) {
    return bus_.Listen(eventName, listener...);
  }
  template <class... L>
  void StopListening(std::string_view eventName, L... listener) {
    bus_.Remove(eventName, listener...);
  }
  // Called at the next raise only.
  template <class... L>
  engine::CallbackToken StartListeningOnce(std::string_view eventName, L... listener) {
    return bus_.ListenOnce(eventName, listener...);
  }
  template <class... L>
  void StopListeningOnce(std::string_view eventName, L... listener) {
    bus_.RemoveOnce(eventName, listener...);
  }

  // Calls the listeners at once: the lasting ones, then the one-time ones, each in the order in which they were added.
  // A failure ends the pass and reaches the caller.
  void TriggerEvent(std::string_view eventName, const EventArgument& argument = {}) { bus_.Raise(eventName, argument); }

  engine::Task<> Init() override;

 private:
  engine::EventBus bus_;
};

}  // namespace EventModule
