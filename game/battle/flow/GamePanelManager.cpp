/*
 * Passes calls from the battle to one screen panel that is fetched once in Init. Init needs a
 * finished UIManager: without one it leaves early, so neither the panel nor the game-over listener
 * exists and the other calls do nothing.
 */
#include "game/battle/flow/GamePanelManager.h"

#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/ui/framework/UIManager.h"
#include "game/ui/framework/UIPanel.h"

namespace GameModule {

using StrConstants::PanelPaths;

std::string GamePanelManager::CurrentGamePanelPath() {
  return StrConstants::PathInArt(PanelPaths::GamePanel, PanelPaths::NewGamePanel);
}

engine::Task<> GamePanelManager::Init() {
  UIFramework::UIManager* screens = UIFramework::UIManager::Existing();
  if (!screens || !screens->initcomplete) co_return;
  _gamePanel = co_await screens->GetPanel(CurrentGamePanelPath());
  EventModule::EventManager::Instance().StartListening(StrConstants::Events::OnGameOver, this, &GamePanelManager::Hide);
}

void GamePanelManager::ShowGamePanel(std::shared_ptr<DataModule::RankItemData> info, const std::string& proId) {
  // The show is started but not awaited, so the caller goes on at once. A second call while the
  // panel is up keeps the first opponent's data.
  if (_gamePanel && !_gamePanel->IsShowing()) _gamePanel->Show({std::move(info), proId}).Forget();
}

void GamePanelManager::UpdateInfo(int coins, const std::string& time) {
  if (_gamePanel) _gamePanel->UpdateInfo({coins, time});
}

void GamePanelManager::DoAni() {
  if (_gamePanel) _gamePanel->InvokeMethod("DoAni", {});
}

void GamePanelManager::Hide() {
  if (_gamePanel && _gamePanel->IsShowing()) _gamePanel->Hide();
}

}  // namespace GameModule
