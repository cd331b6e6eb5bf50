#pragma once

#include "engine/base/OrderedMap.h"
#include "game/core/startup/ManagerBase.h"
#include "game/ui/framework/PanelArgs.h"

namespace UIFramework {

class UIPanel;

// Makes, keeps and opens all panels. A panel is known by its asset path (StrConstants::PanelPaths, NewPanelPaths) and
// stays, hidden or shown, until the scene ends. Opening one closes no other.
class UIManager : public ToolModule::ManagerBase<UIManager> {
 public:
  engine::Task<> Init() override;
  bool initcomplete = false;

  // Opens the panel, and is over when its Show is; a panel that was open before opens inline. Fails when there is none
  // at this path.
  engine::Task<> ShowPanel(std::string panelPath, PanelArgs objects = {});
  // Makes the panel, hidden, if it was never opened.
  engine::Task<> HidePanel(std::string panelName);
  // Null when the layout has no panel.
  engine::Task<engine::Ref<UIPanel>> GetPanel(std::string panelPath);
  engine::Task<engine::Ref<UIPanel>> LoadPanel(std::string panelPath);
  // Whether it is seen, also below an inactive parent. Hands out the panel if it was ever opened; never makes one.
  bool IsPanelShowing(std::string_view panelPath, engine::Ref<UIPanel>* showingPanel = nullptr) const;
  bool IsHavePanel(std::string_view path) const { return !!Find(path); }

  // --- For what also runs where nothing is shown, or where a panel is not there yet.
  static bool CanShow(std::string_view panelPath);
  static bool IsShowing(std::string_view panelPath);
  static void HideIfShowing(std::string_view panelPath);

  // For panels that were made elsewhere.
  void AddPanel(std::string_view panelPath, UIPanel& uiPanel);
  void UnloadPanel(std::string_view panelName);

  // Makes the object a canvas that covers the screen.
  static void InitToCanvas(engine::SceneObject& object, int sortLayer);
  // An element by its path from the panels' root on, "NewUserResourcesPanel/UserResourceUICoin/IconImg". Null when
  // there is none.
  engine::SceneObject* FindRectTrans(std::string_view path) const;

  // "UIPanelsRoot".
  engine::Ref<engine::SceneObject> panelsParent;

 private:
  engine::Ref<UIPanel> Find(std::string_view path) const;

  engine::OrderedMap<std::string, engine::Ref<UIPanel>> _uiPanelsDict;
};

}  // namespace UIFramework
