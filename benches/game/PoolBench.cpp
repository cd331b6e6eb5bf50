/*
 * Times taking an object from the pool and giving it back, and subtracts the same switching done
 * by hand on one object.
 */
#include "benches/Bench.h"
#include "engine/scene/Scene.h"
#include "game/presentation/ObjPoolManager.h"

// The baseline is what the object itself costs: switched on, scaled back, switched off.
BENCH(Pools) {
  using engine::SceneObject;
  auto& pools = AssetsModule::ObjPoolManager::Instance();
  const auto arrow = std::make_shared<engine::SceneTemplate>(engine::SceneTemplate::Of("Arrow", [](SceneObject&) {}));
  std::vector<SceneObject*> out;
  // These fifty stay out during the timing; the first of them also serves for the baseline.
  for (int i = 0; i < 50; ++i) out.push_back(pools.GetFromPool(arrow));

  constexpr int kCalls = 2000;
  const double pooled = bench::MedianMicros([&] { pools.Recycle(pools.GetFromPool(arrow)); }, kCalls);
  SceneObject* own = out.front();
  const double plain = bench::MedianMicros(
      [&] {
        own->SetActive(true);
        own->SetActive(false);
        own->SetLocalScale(1);
      },
      kCalls);
  engine::Scene::Clear();
  // With 1.0 pooled and 0.8 plain, 0.2 is reported.
  return {{"taking a pooled object and returning it, beyond its own work", pooled - plain, "us", 0.3, plain}};
}
