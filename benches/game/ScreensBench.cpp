/*
 * Times how long panels take to open for the first time and to be shown again, and what a frame
 * costs with none opened and with all of them closed. The first pass opens each layout name
 * through the manager, lays out and draws it, and keeps the panels that have a canvas; they stay
 * active until that pass is over. The second pass hides and shows each kept panel on its own.
 */
#include <chrono>

#include "BuildPaths.h"
#include "benches/Bench.h"
#include "engine/base/Log.h"
#include "engine/render/DrawList.h"
#include "engine/scene/MainLoop.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiSources.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

using namespace engine;
using UIFramework::UIManager;

// The object counts too: one with two children, one of which has a child of its own, gives 4.
static int ElementsOf(const SceneObject& object) {
  int count = 1;
  for (const SceneObject* child : object.Children()) count += ElementsOf(*child);
  return count;
}

// All panels that there are, opened through their manager.
BENCH(Screens) {
  using Time = std::chrono::steady_clock;
  if (!UiSources::Open(BF_BUILD_DIR "/assets")) return {};
  const auto before = Log::SetHandler([](auto...) {});
  Panels::SetScreen(1080, 2220);
  UIManager& manager = UIManager::Instance();
  manager.Init().Forget();
  const auto frame = [] {
    MainLoop::SteppedFrame(1.0 / 60);
    Panels::Layout();
  };
  // Taken before a panel has been opened, to stand beside the figure with closed panels.
  const double alone = bench::MedianMicros(frame, 1000);

  DrawList list;
  std::vector<Ref<UIFramework::UIPanel>> panels;
  double opening = 0;
  int elements = 0;
  for (const std::string& name : Layouts::Names()) {
    // Neither its layout nor its letters are known yet.
    const auto begin = Time::now();
    manager.ShowPanel(name).Forget();
    Panels::Layout();
    list.Clear();
    Panels::Draw(list);
    const double took = std::chrono::duration<double, std::milli>(Time::now() - begin).count();
    Ref<UIFramework::UIPanel> panel;
    if (!manager.IsPanelShowing(name, &panel)) continue;
    // Cells are no screens.
    if (!panel->Canvas()) {
      panel->Object().SetActive(false);
      continue;
    }
    // Time and elements grow together, past both checks, so the quotient covers the same panels:
    // 30 ms over 600 elements gives 5 ms for 100.
    opening += took;
    elements += ElementsOf(panel->Object());
    panels.push_back(panel);
  }
  for (const auto& panel : panels) panel->Object().SetActive(false);
  const double closed = bench::MedianMicros(frame, 1000);

  double showing = 0;
  for (const auto& panel : panels) {
    const std::string name = panel->Object().Name();
    const double one = bench::MedianMicros([&] {
      // Hidden inside the measured step, so that each repetition starts from a closed panel.
      panel->Object().SetActive(false);
      manager.ShowPanel(name).Forget();
      Panels::Layout();
    });
    showing = std::max(showing, one);
  }
  Log::SetHandler(before);
  return {{"first opening of a panel of 100 elements", opening / elements * 100, "ms", 15},
          {"showing a panel again, the slowest", showing, "us", 200},
          {"a frame with " + std::to_string(panels.size()) + " closed panels", closed, "us", 1, alone}};
}
