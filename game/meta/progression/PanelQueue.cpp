/*
 * Hands waiting entries to their panel, one at a time.
 */
#include "game/meta/progression/PanelQueue.h"

#include "game/ui/framework/UIManager.h"

namespace GameModule {

bool PanelQueue::ShowNext(const std::string& panelPath) {
  if (isPanelAniIng || waiting_.empty()) return false;
  UIFramework::PanelArgs args = std::move(waiting_.front());
  waiting_.pop_front();
  if (!UIFramework::UIManager::CanShow(panelPath)) return false;
  // Set before the panel is asked for, so that a call made while it still opens returns false.
  isPanelAniIng = true;
  UIFramework::UIManager::Instance().ShowPanel(panelPath, std::move(args)).Forget();
  return true;
}

}  // namespace GameModule
