/*
 * Makes panels from their layouts, keeps them by path and opens or hides them. ShowPanel and
 * HidePanel both go through GetPanel, which turns to LoadPanel for a path it does not know; new
 * panels are put below the root that Init creates. A panel's row in the PanelConfig table is found
 * by name and decides its sorting order and whether tutorials are held back. The static queries
 * answer false as long as there is no manager.
 */
#include "game/ui/framework/UIManager.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Layouts.h"
#include "game/data/DataManager.h"
#include "game/data/tables/GlobalInfo.h"
#include "game/data/tables/PanelConfig.h"
#include "game/ui/framework/BackKey.h"
#include "game/ui/framework/CloseAtOnce.h"
#include "game/ui/framework/UIPanel.h"

namespace UIFramework {

using engine::Ref;
using engine::SceneObject;

namespace {

// "Prefabs/UI/Panels/RewardedVideoPanel.prefab" becomes "RewardedVideoPanel". Without a slash,
// npos + 1 wraps to 0 and the whole text is kept; without a dot, nothing is cut off the end.
std::string_view FileName(std::string_view path) {
  path = path.substr(path.rfind('/') + 1);
  return path.substr(0, path.rfind('.'));
}

// Null before the tables are there, and for a name without a row. The result points into
// GlobalInfo's own rows and must not outlive them.
const DataModule::PanelConfig* ConfigOf(std::string_view panelName) {
  const auto& info = DataModule::DataManager::GlobalInfo;
  if (!info) return nullptr;
  for (const DataModule::PanelConfig& row : info->panelConfigs) {
    if (row.panelName == panelName) return &row;
  }
  return nullptr;
}

}  // namespace

engine::Task<> UIManager::Init() {
  panelsParent = SceneObject::Create("UIPanelsRoot");
  panelsParent->Add<BackKey>();
  initcomplete = true;
  co_return;
}

engine::Task<> UIManager::ShowPanel(std::string panelPath, PanelArgs objects) {
  // From before it is made until it holds them back itself.
  HeldTutorials held;
  const std::string_view name = FileName(panelPath);
  if (const auto* config = ConfigOf(name); config && config->blockTutorialTrigger) held.Hold(std::string(name));
  const Ref<UIPanel> panel = co_await GetPanel(panelPath);
  if (!panel) throw engine::ArgumentError("no panel at " + panelPath);
  // Awaited only at the end, because a Show can last as long as its panel is open, as the rewarded
  // video's countdown does, and the tutorials have to be handed over before that.
  engine::Task<> show = panel->Show(std::move(objects));
  // An open panel lets them go when it is hidden.
  if (panel->panelConfig && panel->IsShowing() && !panel->IsShrinking()) held.Leave();
  co_await show;
}

engine::Task<> UIManager::HidePanel(std::string panelName) {
  if (const Ref<UIPanel> panel = co_await GetPanel(std::move(panelName))) panel->Hide();
}

engine::Task<Ref<UIPanel>> UIManager::GetPanel(std::string panelPath) {
  if (const Ref<UIPanel> known = Find(panelPath)) co_return known;
  co_return co_await LoadPanel(std::move(panelPath));
}

engine::Task<Ref<UIPanel>> UIManager::LoadPanel(std::string panelPath) {
  // Asked again because LoadPanel can also be called directly, and a second copy would take the
  // first one's place in the dictionary.
  if (const Ref<UIPanel> known = Find(panelPath)) co_return known;
  if (!engine::Layouts::Has(panelPath)) throw engine::ArgumentError("no layout for " + panelPath);
  SceneObject* object = engine::Layouts::Make(panelPath, panelsParent.Get());
  auto* panel = object ? object->Get<UIPanel>() : nullptr;
  if (!panel) {
    engine::Log::Error("UIManager.GetPanel()==> " + panelPath + "预制体上,没有挂载对应的Panel脚本");
    engine::Destroy(object);
    co_return nullptr;
  }
  // Comes before the row is looked up, so a panel without a canvas or a row is known all the same.
  AddPanel(panelPath, *panel);
  if (auto* canvas = panel->Canvas()) {
    panel->panelConfig = ConfigOf(object->Name());
    if (const auto* config = panel->panelConfig) {
      // The group outweighs the layer: layer 5 of group 2 gets 2005, above layer 900 of group 1
      // with 1900. This holds while layers stay below 1000.
      canvas->SetOrder(config->layer + config->group * 1000);
    } else {
      engine::Log::Error("这个页面没有在PanelConfig表中配置，必须要配置=>" + panelPath);
    }
  }
  co_return panel;
}

// Switched off, so that it is not seen before its Show. An entry with the same path is replaced.
void UIManager::AddPanel(std::string_view panelPath, UIPanel& uiPanel) {
  uiPanel.Object().SetActive(false);
  _uiPanelsDict[panelPath] = &uiPanel;
}

void UIManager::UnloadPanel(std::string_view panelName) {
  if (const Ref<UIPanel> panel = Find(panelName)) engine::Destroy(&panel->Object());
  _uiPanelsDict.Remove(panelName);
}

// Null for an unknown path, and also for a panel destroyed since, which is why GetPanel then makes
// a new one.
Ref<UIPanel> UIManager::Find(std::string_view path) const {
  const Ref<UIPanel>* panel = _uiPanelsDict.Find(path);
  return panel ? *panel : nullptr;
}

bool UIManager::CanShow(std::string_view panelPath) {
  const UIManager* screens = Existing();
  return screens && screens->initcomplete && engine::Layouts::Has(panelPath);
}

bool UIManager::IsShowing(std::string_view panelPath) {
  const UIManager* screens = Existing();
  return screens && screens->IsPanelShowing(panelPath);
}

void UIManager::HideIfShowing(std::string_view panelPath) {
  // Existing cannot be null here, since IsShowing has just said yes.
  if (IsShowing(panelPath)) HideOrCloseAtOnce(*Existing()->Find(panelPath));
}

bool UIManager::IsPanelShowing(std::string_view panelPath, Ref<UIPanel>* showingPanel) const {
  const Ref<UIPanel> panel = Find(panelPath);
  if (showingPanel) *showingPanel = panel;
  return panel && panel->Object().ActiveInTree();
}

void UIManager::InitToCanvas(SceneObject& object, int sortLayer) {
  engine::Canvas::Cover(object, sortLayer);
}

SceneObject* UIManager::FindRectTrans(std::string_view path) const {
  SceneObject* found = panelsParent ? panelsParent->Find(path) : nullptr;
  // An element that has no Rect counts as not found.
  return found && found->Rect() ? found : nullptr;
}

}  // namespace UIFramework
