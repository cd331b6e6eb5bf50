/*
 * Measures laying out and drawing a full screen of interface elements, and making one cell.
 * Without the assets or an offscreen graphics context it returns no figures.
 */
#include "BuildPaths.h"
#include "benches/Bench.h"
#include "engine/render/DrawList.h"
#include "engine/render/Graphics.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiSources.h"

using namespace engine;

// A full screen: rows of reward cells between bars and buttons, some 300 elements.
BENCH(Panels) {
  const auto opened = UiSources::Open(BF_BUILD_DIR "/assets");
  auto graphics = Graphics::Offscreen(1080, 2220);
  if (!opened || !graphics) return {};
  Panels::SetScreen(1080, 2220);
  SceneObject* panel = SceneObject::Create("Panel");
  panel->SetRect({});
  Layouts::ApplyStyle(*panel, "panel");
  Layouts::ApplyStyle(*panel, "grid");
  for (int i = 0; i < 30; ++i) Layouts::Make("NewRewardItemUI", panel);
  Panels::Layout();

  DrawList list;
  // The layout just before has settled everything, so these calls find nothing changed.
  const double still = bench::MedianMicros([] { Panels::Layout(); }, 100);
  const double changed = bench::MedianMicros([&] {
    // Without this mark the layout would count as unchanged, as in the measurement before.
    SceneObject::MarkPanelChanged();
    Panels::Layout();
    list.Clear();
    Panels::Draw(list);
  });
  (*graphics)->Begin({});
  (*graphics)->Draw(list);
  (*graphics)->End();
  // The list holds one screen only, because each round cleared it before drawing.
  const int calls = (*graphics)->Frame().drawCalls;
  // Destroying the cell and ending the frame are part of this time; they keep cells from piling up
  // over the rounds.
  const double make = bench::MedianMicros([&] {
    DestroyNow(Layouts::Make("NewRewardItemUI", panel));
    Scene::EndFrame();
  });
  DestroyNow(panel);
  Scene::EndFrame();
  return {{"driver calls of a screen of 300 elements", static_cast<double>(calls), "calls", 12},
          {"the same screen, nothing moving", still, "us", 2},
          {"the same screen, laid out and told anew", changed, "us", 400},
          {"making a reward cell", make, "us", 100}};
}
