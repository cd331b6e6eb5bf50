/*
 * Measures raising one event to 200 listeners, against calling 200 plain functions that do the
 * same addition.
 */
#include "benches/Bench.h"
#include "engine/base/EventBus.h"

namespace engine {

BENCH(Events) {
  struct Listener : Tracked {
    void Hear(const EventArgument& argument) { heard += argument.Get(0); }
    int heard = 0;
  };
  std::vector<std::unique_ptr<Listener>> listeners(200);
  EventBus bus;
  std::vector<std::function<void(int)>> plain;
  for (auto& listener : listeners) {
    listener = std::make_unique<Listener>();
    bus.Listen("ResourceChanged", listener.get(), &Listener::Hear);
    // Captures a reference to the vector's element, which stays valid because the vector has its
    // full size from the start and never grows.
    plain.emplace_back([&listener](int value) { listener->heard += value; });
  }
  const double raised = bench::MedianMicros([&] { bus.Raise("ResourceChanged", 1); }, 100);
  const double called = bench::MedianMicros(
      [&] {
        for (const auto& function : plain) function(1);
      },
      100);
  return {{"event to 200 listeners", raised, "us", 10, called}};
}

}  // namespace engine
