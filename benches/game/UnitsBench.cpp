#include <algorithm>
#include <array>

#include "benches/Bench.h"
#include "engine/base/Dice.h"
#include "engine/base/Log.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/StagePainter.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Panels.h"
#include "game/battle/effects/FloatingTextLayer.h"
#include "game/battle/effects/FloatingTextManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/units/RoleBehaviour.h"
#include "game/devtools/UnitMarch.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "tests/game/board/BoardWorld.h"

namespace {

// What flies over their heads in the thick of a fight.
void AddTexts(std::vector<bench::Figure>& figures) {
  using namespace GameModule;
  constexpr std::size_t kBars = 300, kNumbers = 100;
  FloatingTextManager& texts = FloatingTextManager::Instance();
  if (!texts.Object().Get<FloatingTextLayer>()) texts.Init().Forget();
  texts.CleanAllDamageText();
  for (engine::SceneObject* root : engine::Scene::Roots()) {
    for (const RoleBehaviour* unit : root->AllBelow<RoleBehaviour>()) {
      if (texts.Bars().size() < kBars) texts.UpdateHp(*unit, 50, 100);
      if (texts.Numbers().size() < kNumbers) texts.ShowDamageText(*unit, 35);
    }
  }
  engine::MainLoop::SteppedFrame(0.2);
  engine::DrawList list;
  const auto paint = [&] {
    list.Clear();
    texts.Object().Get<FloatingTextLayer>()->Paint(list, CameraManager::Instance().MainCamera()->View());
  };
  const double painting = bench::MedianMicros(paint, 5) / 1000;
  const long before = bench::Allocations();
  paint();
  const long allocations = bench::Allocations() - before;
  figures.push_back({"300 bars and 100 numbers: telling them", painting, "ms", 0.3});
  figures.push_back({"300 bars and 100 numbers: allocations", double(allocations), "", 0});
}

}  // namespace

// 400 units on a real board: they walk, play their movements, and have shadows and bars. The goals are for the units;
// the whole frame counts here, with their paths, the board and its walls.
BENCH(Units) {
  using namespace engine;
  const auto handler = Log::SetHandler([](auto...) {});
  std::vector<bench::Figure> figures;
  Dice::Shared().Seed(1);
  Panels::SetScreen(1080, 2220);
  auto graphics = Graphics::Offscreen(1080, 2220);
  if (graphics && kit::BoardWorld::Open() && GameModule::UnitMarch::Begin(400)) {
    DrawList list;
    const auto paint = [&] {
      list.Clear();
      StagePainter::PaintAll(list);
    };
    const auto draw = [&] {
      (*graphics)->Begin({});
      (*graphics)->Draw(list);
      (*graphics)->End();
    };
    // Until the walls in their way have fallen, and all movements have been seen.
    for (int frame = 0; frame < 900; ++frame) {
      MainLoop::SteppedFrame(1 / 60.);
      paint();
      if (frame % 10 == 0) draw();
    }
    const double painting = bench::MedianMicros(paint, 5) / 1000;
    const double frame = bench::MedianMicros([&] { MainLoop::SteppedFrame(1 / 60.), paint(); }, 5) / 1000;
    long allocations = 0;
    // Half of the frames have no more: where a wall falls, its dust takes two.
    std::array<int, 100> calls{};
    for (int& drawn : calls) {
      // The driver's own allocations are not counted.
      draw();
      drawn = (*graphics)->Frame().drawCalls;
      const long before = bench::Allocations();
      MainLoop::SteppedFrame(1 / 60.), paint();
      allocations += bench::Allocations() - before;
    }
    std::ranges::nth_element(calls, calls.begin() + 50);
    figures = {{"400 units: a whole frame but for the driver", frame, "ms", 1.5},
               {"400 units: telling the picture alone", painting, "ms", 1.5},
               {"400 units: calls", double(calls[50]), "calls", 8},
               {"400 units: allocations in 100 frames", double(allocations), "", 0}};
    AddTexts(figures);
  }
  GameModule::CoreGameManager::Gaming = false;
  Scene::Clear();
  Log::SetHandler(handler);
  return figures;
}
