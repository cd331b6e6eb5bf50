#pragma once

#include <string>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace UIFramework {
class UIPanel;
}

namespace GameModule {

// The lobby and its tabs. There is none yet.
class MetaGameManager : public ToolModule::ManagerBase<MetaGameManager> {
 public:
  // Starts what the lobby stands on. Fails when one of them does.
  engine::Task<> Init() override;

  void ShowMetaSwitchPanel(int lastPanelIndex) {}
  void HideMetaSwitchPanel() {}
  void HideCurrentMetaPanel() {}
  // The tab that is shown; empty while there is none.
  const std::string& CurrentId() const { return _currentMetaId; }
  // The asset path of the panel that holds the tabs.
  std::string CurrentMetaSwitchPanelPath;
  // The page that an event shows or hides; null when there is none.
  UIFramework::UIPanel* TryGetCurrentMetaChildPanel(std::string_view showOrHideEvent) const { return nullptr; }

 protected:
  std::string _currentMetaId;
};

}  // namespace GameModule
