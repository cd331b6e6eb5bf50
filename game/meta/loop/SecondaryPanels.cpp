/*
 * Clears the lobby of the panels opened over it: it first collects those that stay, then hides or
 * closes each other active panel under the common parent.
 */
#include "game/meta/loop/SecondaryPanels.h"

#include <algorithm>

#include "game/core/constants/AssetPaths.h"
#include "game/meta/loop/MetaGameManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/CloseAtOnce.h"
#include "game/ui/framework/CollectTweenManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using StrConstants::PanelPaths;
using UIFramework::UIPanel;

void HideAllSecondaryPanelsExceptMetaSwitch() {
  const auto& panels = UIFramework::UIManager::Instance();
  if (!panels.panelsParent) return;
  const std::string& lobby = MetaGameManager::Instance().CurrentMetaSwitchPanelPath;
  std::vector<engine::Ref<UIPanel>> staying;
  // The lobby's path is empty until MetaGameManager::Init has chosen one; the standard path stands
  // in until then.
  for (const std::string& path :
       {lobby.empty() ? std::string(PanelPaths::MetaSwitchPanel) : lobby,
        UserResourcesManager::UserResourcesPanelPath(), std::string(PanelPaths::PropDetailsPanel),
        std::string(PanelPaths::CheatPanel), std::string(PanelPaths::FloatingTextPanel),
        ToolModule::CollectTweenManager::CurrentCollectTweenPanelPath()}) {
    // Each path adds an entry, whether its panel shows or not. An entry left null does no harm, as
    // the search below looks for a panel that is not null.
    panels.IsPanelShowing(path, &staying.emplace_back());
  }
  // Goes through a copy, because closing a panel may change the parent's children during the loop.
  // For the same reason each child is asked whether it is still alive.
  for (engine::SceneObject* child :
       std::vector(panels.panelsParent->Children().begin(), panels.panelsParent->Children().end())) {
    auto* panel = child->Alive() && child->ActiveInTree() ? child->Get<UIPanel>() : nullptr;
    if (panel && std::find(staying.begin(), staying.end(), panel) == staying.end()) HideOrCloseAtOnce(*panel);
  }
}

}  // namespace GameModule
