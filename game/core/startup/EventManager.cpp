#include "game/core/startup/EventManager.h"

namespace EventModule {

std::string EventArgument::Mismatch(const std::type_info& wanted) const {
  return "an event's argument is " + (Empty() ? "missing" : "a " + engine::PlainTypeName(value_.type())) +
         ", its listener takes a " + engine::PlainTypeName(wanted);
}

void EventManager::StartListening(std::string_view eventName, EventListener listener) {
  lasting_[eventName].Add(std::move(listener));
}

void EventManager::StopListening(std::string_view eventName, const EventListener& listener) {
  if (Listeners* listeners = lasting_.Find(eventName)) listeners->Remove(listener);
}

void EventManager::StartListeningOnce(std::string_view eventName, EventListener listener) {
  once_[eventName].Add(std::move(listener));
}

void EventManager::StopListeningOnce(std::string_view eventName, const EventListener& listener) {
  if (Listeners* listeners = once_.Find(eventName)) listeners->Remove(listener);
}

void EventManager::TriggerEvent(std::string_view eventName, const EventArgument& argument) {
  if (Listeners* listeners = lasting_.Find(eventName)) (*listeners)(argument);
  if (Listeners* listeners = once_.Find(eventName)) std::exchange(*listeners, {})(argument);
}

engine::Task<> EventManager::Init() {
  co_return;
}

}  // namespace EventModule
