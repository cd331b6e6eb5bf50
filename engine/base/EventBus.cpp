#include "engine/base/EventBus.h"

namespace engine {

void EventBus::Raise(std::string_view event, const EventArgument& argument) {
  // A copy shares its entries; the map itself may change while they run.
  if (const Listeners* found = always_.Find(event)) {
    const Listeners listeners = *found;
    listeners(argument);
  }
  if (Listeners* found = once_.Find(event); found && !found->Empty()) {
    const Listeners listeners = std::exchange(*found, Listeners());
    listeners(argument);
  }
}

}  // namespace engine
