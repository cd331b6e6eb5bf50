#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "tests/game/talents/TalentKit.h"

// The talents of 400 units in one frame in which all of them tick and one in ten strikes. Each has two, and a quarter
// of these come round again or look round all the time.
BENCH(Talents) {
  using namespace kit;
  const auto handler = engine::Log::SetHandler([](auto...) {});
  std::vector<bench::Figure> figures;
  if (BoardWorld::Open()) {
    TalentWorld world;
    const char* periodic[] = {"300321", "300411", "300611", "300421"};
    std::vector<RoleBehaviour*> units;
    for (int i = 0; i < 400; ++i) {
      const engine::Vec3 place{static_cast<float>(i % 20) * 0.5f - 5, 0, static_cast<float>(i / 20) * 0.6f - 6};
      units.push_back(world.With({"10001", i % 2 == 0 ? periodic[i / 2 % 4] : "20001"}, "1002", place));
    }
    const auto frame = [&] {
      engine::Clock::Advance(1 / 60.);
      for (std::size_t i = 0; i < units.size(); ++i) {
        CombatEvent tick{.type = CombatEventType::OnTick, .deltaTime = 1 / 60.f};
        if (units[i]->talents->HearsTicks()) units[i]->talents->Publish(tick);
        if (i % 10 != 0) continue;
        CombatEvent blow{.type = CombatEventType::BeforeAttack, .target = &world.PostOf(true), .damage = 100};
        units[i]->talents->Publish(blow);
        blow.type = CombatEventType::AfterAttack;
        units[i]->talents->Publish(blow);
      }
    };
    for (int i = 0; i < 600; ++i) frame();
    const double micros = bench::MedianMicros(frame, 10);
    const long before = bench::Allocations();
    for (int i = 0; i < 100; ++i) frame();
    const auto allocations = static_cast<double>(bench::Allocations() - before);
    figures = {{"400 units with two talents each: a frame", micros / 1000, "ms", 0.3},
               {"400 units with two talents each: allocations in 100 frames", allocations, "", 0}};
  }
  engine::Log::SetHandler(handler);
  return figures;
}
