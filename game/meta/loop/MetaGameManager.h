#pragma once

#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"
#include "game/ui/framework/PanelArgs.h"

namespace UIFramework {
class IMetaSwitchPanel;
class UIPanel;
}  // namespace UIFramework

namespace GameModule {

// The lobby: five tabs, one of which is shown. Each tab's page is shown and hidden by events that the table of tabs
// names; the manager to whom the page belongs hears them and asks for its page here.
class MetaGameManager : public ToolModule::ManagerBase<MetaGameManager> {
 public:
  // Starts what the lobby stands on. Fails when one of them does.
  engine::Task<> Init() override;

  // The tab that is shown; empty while there is none.
  const std::string& CurrentId() const { return _currentMetaId; }
  bool CurrentIdIsMainTower() const;
  // The asset path of the panel that holds the tabs.
  std::string CurrentMetaSwitchPanelPath;

  // Opens the lobby on a tab, counted from the left.
  void ShowMetaSwitchPanel(int lastPanelIndex);
  void HideMetaSwitchPanel();
  // Goes to a tab; an empty id leaves the present one. A tap on the tab that is shown does something in its page.
  void ShowMetaPanel(std::string metaId, bool isClickBtn);
  void HideCurrentMetaPanel() { ShowMetaPanel("", false); }

  // The pages are known by the events that show and hide them.
  void ShowCurrentMetaChildPanel(std::string_view showEvent, UIFramework::PanelArgs args);
  void HideCurrentMetaChildPanel(std::string_view hideEvent);
  // Null when there is none.
  UIFramework::UIPanel* TryGetCurrentMetaChildPanel(std::string_view showOrHideEvent) const;

 protected:
  std::string _currentMetaId;

 private:
  engine::Task<> Open(int lastPanelIndex);
  UIFramework::IMetaSwitchPanel* Shell() const;

  engine::Ref<UIFramework::UIPanel> _metaSwitchPanel;
};

}  // namespace GameModule
