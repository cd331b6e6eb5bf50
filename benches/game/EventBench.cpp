/*
 * Measures what one event to 200 listeners costs, with direct calls of the same 200 methods
 * through std::function as the baseline.
 */
#include "benches/Bench.h"
#include "engine/scene/Scene.h"
#include "game/core/startup/EventManager.h"

namespace {

class Counter : public engine::Component {
 public:
  void Count(bool) { ++count_; }

 private:
  int count_ = 0;
};

}  // namespace

BENCH(Events) {
  auto& bus = EventModule::EventManager::Instance();
  std::vector<std::function<void(bool)>> plain;
  for (int i = 0; i < 200; ++i) {
    auto* counter = engine::SceneObject::Create()->Add<Counter>();
    bus.StartListening("CoinChange", counter, &Counter::Count);
    plain.push_back([counter](bool on) { counter->Count(on); });
  }
  const double raised = bench::MedianMicros([&] { bus.TriggerEvent("CoinChange", true); }, 200);
  const double baseline = bench::MedianMicros(
      [&] {
        for (const auto& each : plain) each(true);
      },
      200);
  // The plain calls hold bare pointers to the components, so the scene is cleared only after both
  // measurements.
  engine::Scene::Clear();
  return {{"an event to 200 listeners", raised, "us", 10, baseline}};
}
