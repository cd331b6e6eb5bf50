#include "game/meta/loop/GameManager.h"

#include "engine/base/Clock.h"

namespace GameModule {

engine::Task<> GameManager::Init() {
  InitComplete = true;
  std::exchange(onInitComplete_, {})();
  co_return;
}

void GameManager::ShowConfirmPanel(std::string titleStr, std::string contentStr, std::string buttonTextStr,
                                   bool canCancelPanel, std::function<void(bool)> onClick) {
  if (onClick) onClick(true);
}

void GameManager::OnTick() {
  if (InitComplete) updateController.ToUpdate(engine::Clock::DeltaTime());
}

}  // namespace GameModule
