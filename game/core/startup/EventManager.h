#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callback.h"
#include "engine/base/OrderedMap.h"
#include "game/core/startup/EventArgument.h"
#include "game/core/startup/ManagerBase.h"

namespace EventModule {

// An object and its method: EventListener(this, &ShopPanel::OnBuy). The method takes nothing, the event's argument, or
// the value in it; it may be a task.
using EventListener = engine::Callback<const EventArgument&>;

// The game's events, each known by its name (StrConstants::Events, UIEvents).
class EventManager : public ToolModule::ManagerBase<EventManager> {
 public:
  // Called at every raise until stopped by an equal listener or until its object ends. Added twice, called twice.
  void StartListening(std::string_view eventName, EventListener listener);
  void StopListening(std::string_view eventName, const EventListener& listener);
  // Called at the next raise only.
  void StartListeningOnce(std::string_view eventName, EventListener listener);
  void StopListeningOnce(std::string_view eventName, const EventListener& listener);
  template <class O, class M>
  void StartListening(std::string_view eventName, O* object, M method) {
    StartListening(eventName, EventListener(object, method));
  }
  template <class O, class M>
  void StopListening(std::string_view eventName, O* object, M method) {
    StopListening(eventName, EventListener(object, method));
  }
  template <class O, class M>
  void StartListeningOnce(std::string_view eventName, O* object, M method) {
    StartListeningOnce(eventName, EventListener(object, method));
  }
  template <class O, class M>
  void StopListeningOnce(std::string_view eventName, O* object, M method) {
    StopListeningOnce(eventName, EventListener(object, method));
  }

  // Calls the listeners at once: the lasting ones, then the one-time ones, each in the order in which they were added.
  // A failure ends the pass and reaches the caller.
  void TriggerEvent(std::string_view eventName, const EventArgument& argument = {});

  engine::Task<> Init() override;

 private:
  using Listeners = engine::CallbackList<const EventArgument&>;
  engine::OrderedMap<std::string, Listeners> lasting_, once_;
};

}  // namespace EventModule
