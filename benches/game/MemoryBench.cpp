/*
 * Reads the memory in use twice in one run: after a march of 400 units has been stepped and drawn
 * offscreen, then after each named layout and each known picture has been drawn as well. The
 * second figure therefore contains whatever the first left in memory.
 */
#include "benches/Bench.h"
#include "engine/assets/Pictures.h"
#include "engine/base/Log.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/render/StagePainter.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Panels.h"
#include "game/devtools/UnitMarch.h"
#include "tests/game/board/BoardWorld.h"

// With the software driver, whose textures are the program's own memory. Exact when it is measured alone.
BENCH(Memory) {
  using namespace engine;
  const auto handler = Log::SetHandler([](auto...) {});
  std::vector<bench::Figure> figures;
  Panels::SetScreen(1080, 2220);
  auto graphics = Graphics::Offscreen(1080, 2220);
  // Stops at the first of these that fails, and then no figure is reported.
  if (graphics && kit::BoardWorld::Open() && GameModule::UnitMarch::Begin(400)) {
    DrawList list;
    const auto draw = [&](auto tell) {
      list.Clear();
      tell();
      (*graphics)->Begin({});
      (*graphics)->Draw(list);
      (*graphics)->End();
    };
    // 600 steps of a sixtieth are ten seconds of game time, each one drawn.
    for (int frame = 0; frame < 600; ++frame) {
      MainLoop::SteppedFrame(1 / 60.);
      draw([&] { StagePainter::PaintAll(list); });
    }
    figures.push_back({"a battle of 400 units", bench::Megabytes(), "MB", 300});

    for (const std::string& name : Layouts::Names()) {
      SceneObject* panel = Layouts::Make(name);
      Panels::Layout();
      draw([&] { Panels::Draw(list); });
      // Destroyed at once, so that the panels do not pile up and count together.
      DestroyNow(panel);
    }
    for (const std::string& key : UiSources::Shared().pictures->Keys().Known()) {
      // A key without a sprite is skipped.
      if (const Sprite sprite = UiSources::FindSprite(key)) {
        draw([&] { list.Draw(sprite, {0, 0, sprite.width, sprite.height}); });
      }
    }
    figures.push_back({"the same after all panels and pictures", bench::Megabytes(), "MB", 400});
  }
  GameModule::CoreGameManager::Gaming = false;
  Scene::Clear();
  Log::SetHandler(handler);
  return figures;
}
