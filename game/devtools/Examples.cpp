#include "game/devtools/Examples.h"

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/platform/Program.h"
#include "engine/render/Graphics.h"
#include "engine/scene/MainLoop.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiSources.h"
#include "engine/ui/Viewer.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/Keys.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/PanelConfig.h"
#include "game/data/time/TimeManager.h"
#include "game/devtools/ExamplePlayer.h"
#include "game/meta/loop/GameManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using engine::SceneObject;
using UIFramework::UIManager;
using UIFramework::UIPanel;

const Example* Examples::Of(std::string_view layout) {
  if (const Example* own = Find(layout)) return own;
  return layout.starts_with("New") ? Find(layout.substr(3)) : nullptr;
}

engine::Result<> ExampleGame::Begin() {
  if (auto loaded = ExamplePlayer::Load(); !loaded) return loaded;
  UIManager::Instance().Init().Forget();
  auto& time = TimeModule::TimeManager::Instance();
  time.IsNetworkConnected = true;
  // It is a Friday before noon, in a week long ago.
  time.ClearOffsetHours();
  time.AddOffsetHours(4 * 24 + 11);
  time.CreateTimer(StrConstants::TimerKeys::TimeToZeroKey, engine::TimeSpan::Hours(12.4), true, false);
  time.CreateTimer(StrConstants::TimerKeys::TimeToWeekKey, engine::TimeSpan::Hours(60.4), true, false);
  GameManager::Instance().Init().Forget();
  Pass(1);
  // The lobby runs on, but is not seen behind what is shown.
  for (SceneObject* panel : UIManager::Instance().panelsParent->Children()) panel->SetActive(false);
  return {};
}

void ExampleGame::UseArt(bool newest) {
  SDKModule::ABTestManager::UseFile(engine::Program::ShippedFolder() +
                                    (newest ? "/flags/newest.json" : "/flags/first.json"));
}

// Twins tell by their names for which art they are made; what has none is shown in both.
static bool IsMadeFor(const std::string& layout, bool newest) {
  constexpr const char *kNew = "_NewUI", *kOld = "_OldUI";
  const auto names = engine::Layouts::Names();
  const auto hasTwin = [&](const std::string& twin) {
    return std::ranges::any_of(names, [&](const std::string& name) { return name.starts_with(twin); });
  };
  if (layout.starts_with("New") || layout.find(kNew) != layout.npos || hasTwin(layout + kOld)) return newest;
  const std::string family = layout.substr(0, layout.find('_'));
  const bool isOld = layout.find(kOld) != layout.npos || engine::Layouts::Has("New" + layout) || hasTwin(family + kNew);
  return !newest || !isOld;
}

void ExampleGame::UseArtOf(const std::string& name) {
  auto& flags = SDKModule::ABTestManager::Instance();
  const Example* example = Examples::Of(name);
  const auto isShown = [&] {
    flags.Init().Forget();
    return IsMadeFor(name.substr(0, name.find('/')), flags.ArtVisualV1IsBTest()) &&
           (!example || !example->isMet || example->isMet());
  };
  if (isShown()) return;
  for (const bool newest : {true, false}) {
    UseArt(newest);
    if (isShown()) return;
  }
  // The old art of something newer.
  UseArt(true);
  flags.UseArt(false);
}

// What several panels have in common, or a part that takes its size from its place: never shown by itself.
static bool IsShell(const std::string& name) {
  SceneObject* model = engine::Layouts::Make(name, nullptr, false);
  const engine::UiRect* place = model ? model->Rect() : nullptr;
  const bool isShell = place && place->anchorMin != place->anchorMax && !model->Get<engine::BoundComponent>();
  engine::DestroyNow(model);
  return isShell;
}

std::vector<std::string> ExampleGame::All() {
  const bool newest = SDKModule::ABTestManager::Instance().ArtVisualV1IsBTest();
  std::vector<std::string> names = engine::Layouts::Names();
  std::erase_if(names, [&](const std::string& name) {
    const Example* example = Examples::Of(name);
    if (example && example->isMet && !example->isMet()) return true;
    return (newest ? engine::Layouts::Has("New" + name) : name.starts_with("New")) || IsShell(name);
  });
  for (const auto& [name, example] : Examples::All()) {
    if (name.find('/') == name.npos || (example.isMet && !example.isMet())) continue;
    const bool twin = newest && engine::Layouts::Has("New" + name.substr(0, name.find('/')));
    names.push_back(twin ? "New" + name : name);
  }
  return names;
}

bool ExampleGame::IsQuestionMark(const engine::Sprite& sprite) {
  for (const char* mark : {"icon/uncertainty", "flat/uncertainty"}) {
    const engine::Sprite known = engine::UiSources::FindSprite(mark);
    if (sprite && sprite.texture == known.texture && sprite.x == known.x && sprite.y == known.y) return true;
  }
  return false;
}

void ExampleGame::Pass(double seconds, double step) {
  for (double passed = 0; passed < seconds; passed += step) engine::MainLoop::SteppedFrame(step);
}

// What is shown at present: a cell's stage, or a panel.
static engine::Ref<SceneObject> stage;
static engine::Ref<UIPanel> opened;
// Pages of the lobby are always there: nothing opens or closes them.
static bool isPage = false;

// A cell has no canvas of its own, so it gets one to stand in.
static SceneObject* ShowCell(const std::string& layout, const Example* example) {
  stage = SceneObject::Create("Stage");
  UIManager::InitToCanvas(*stage, 0);
  SceneObject* cell = engine::Layouts::Make(layout, stage.Get());
  // Those that hang in a corner elsewhere would be cut there.
  if (engine::UiRect place = *cell->Rect(); place.anchorMin == place.anchorMax) {
    place.anchorMin = place.anchorMax = {0.5f, 0.5f};
    place.position = {};
    cell->SetRect(place);
  }
  for (auto* part : cell->AllBelow<engine::BoundComponent>()) part->Unfold();
  if (example && example->fill) example->fill(*cell);
  return cell;
}

SceneObject* ExampleGame::Open(const std::string& name) {
  const Example* example = Examples::Of(name);
  const std::string layout = name.substr(0, name.find('/'));
  SceneObject* model = engine::Layouts::Make(layout, nullptr, false);
  if (!model) return nullptr;
  // What the game makes by itself has no row among the panels, and stands as its layout has it.
  const auto& rows = DataModule::DataManager::GlobalInfo->panelConfigs;
  const auto row = std::ranges::find(rows, layout, &DataModule::PanelConfig::panelName);
  const bool isWhole = model->Get<UIPanel>() && model->Get<engine::Canvas>(), isPanel = isWhole && row != rows.end();
  if (isWhole && !isPanel) engine::Log::Info(layout + " has no row in PanelConfig: its class is not shown.");
  engine::DestroyNow(model);
  if (!isPanel) return ShowCell(layout, example);
  UIManager& panels = UIManager::Instance();
  const bool opens = example && example->arguments;
  panels.ShowPanel(layout, opens ? example->arguments() : UIFramework::PanelArgs()).Forget();
  panels.IsPanelShowing(layout, &opened);
  if (!opened) return nullptr;
  constexpr int kPages = 10;
  isPage = row->group == 0 && row->layer == kPages;
  if (isPage) opened->Object().SetActive(true);
  // Some load something first.
  if (!opened->Object().ActiveSelf()) Pass(0.2, 0.05);
  if (!opened->Object().ActiveSelf()) return nullptr;
  if (example && example->fill) {
    Pass(0.1);
    example->fill(opened->Object());
  }
  return &opened->Object();
}

// What opened beside it, such as an offer or the bar of resources, would lie over whatever is shown next.
static void CloseOthers() {
  for (const engine::Ref<SceneObject> each : UIManager::Instance().panelsParent->Children()) {
    if (!each || !each->ActiveSelf()) continue;
    auto* panel = each->Get<UIPanel>();
    if (panel && panel->IsShowing()) panel->Hide();
    if (each) each->SetActive(false);
  }
}

bool ExampleGame::Close() {
  engine::DestroyNow(stage.Get());
  const engine::Ref<UIPanel> panel = std::exchange(opened, {});
  if (panel) panel->Hide();
  if (panel) Pass(0.5, 0.05);
  const bool stays = !isPage && panel && panel->IsShowing();
  CloseOthers();
  return !stays;
}

engine::Result<engine::Picture> ExampleGame::View(const std::string& layout, int width, int height) {
  const auto graphics = engine::Graphics::Offscreen(width, height);
  if (!graphics) return engine::Failure{graphics.Error()};
  engine::Panels::SetScreen(width, height);
  const engine::Ref<SceneObject> shown = Open(layout);
  if (!shown) return engine::Failure{layout + " cannot be opened."};
  Pass(1, 0.05);
  // Some are gone by then.
  engine::Picture picture = shown ? engine::TakePictureOf(**graphics, *shown) : engine::TakePicture(**graphics);
  Close();
  return picture;
}

}  // namespace GameModule
