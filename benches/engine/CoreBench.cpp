/*
 * Measures what the engine's frame costs with idle objects, ticking components, waiting tasks and
 * tweens. The time of a frame in the empty scene is taken first and subtracted from the later
 * ones, so each figure shows only what was added.
 */
#include "benches/Bench.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"

namespace {

using namespace engine;

class Ticker : public Component {
 public:
  void OnTick() override { ++count_; }

 private:
  int count_ = 0;
};

Task<int> Immediate(int value) {
  co_return value;
}
// Takes a pointer, so that the condition is read anew at each check; the flag must outlive the
// task.
Task<> Waiting(const bool* go) {
  co_await Until([go] { return *go; });
}

double FrameMicros() {
  return bench::MedianMicros([] { MainLoop::Frame(0.016); }, 50);
}

}  // namespace

BENCH(EngineCore) {
  std::vector<bench::Figure> figures;
  const double empty = FrameMicros();

  for (int i = 0; i < 10000; ++i) SceneObject::Create("idle");
  figures.push_back({"frame with 10,000 idle objects", FrameMicros() - empty, "us", 1});
  for (int i = 0; i < 2000; ++i) SceneObject::Create("ticking")->Add<Ticker>();
  // One frame outside the timing, so that the first tick of the new components is not measured.
  MainLoop::Frame(0.016);
  std::vector<std::function<void()>> plain(2000, [n = 0]() mutable { bench::Keep(++n); });
  const double calls = bench::MedianMicros(
      [&] {
        for (auto& call : plain) call();
      },
      50);
  figures.push_back({"2,000 ticking components", FrameMicros() - empty, "us", 200, calls});
  Scene::Clear();

  const double task = bench::MedianMicros(
      [] {
        auto task = Immediate(3);
        bench::Keep(task.Take());
      },
      10000);
  figures.push_back({"task that never waits", task * 1000, "ns", 100});

  const bool go = false;
  std::vector<Task<>> tasks;
  // `go` stays false, so all tasks are still waiting in every measured frame.
  for (int i = 0; i < 1000; ++i) tasks.push_back(Waiting(&go));
  figures.push_back({"1,000 tasks waiting on conditions", FrameMicros() - empty, "us", 50});
  tasks.clear();

  // The huge duration keeps the tweens from ending while they are measured.
  for (int i = 0; i < 1000; ++i) MoveTo(SceneObject::Create("moving"), {100, 0, 0}, 1e6f);
  MainLoop::Frame(0.016);
  figures.push_back({"1,000 running tweens", FrameMicros() - empty, "us", 100});
  Tween::Clear();
  Scene::Clear();
  return figures;
}
