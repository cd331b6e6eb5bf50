/*
 * Feeds the queue of new cards once per tick and clears its flag when either panel reports that it
 * has closed, which lets the next card through.
 */
#include "game/meta/progression/GetNewCardPanelManager.h"

#include "game/core/constants/AssetPaths.h"
#include "game/core/startup/EventManager.h"

namespace GameModule {

std::string GetNewCardPanelManager::GetNewCardPanelPath() {
  using StrConstants::PanelPaths;
  return StrConstants::PathInArt(PanelPaths::GetNewCardPanel, PanelPaths::NewGetNewCardPanel);
}

engine::Task<> GetNewCardPanelManager::Init() {
  for (const char* shown : {"OnGetNewCardPanelChangeActive", "OnNewGetNewCardPanelChangeActive"}) {
    EventModule::EventManager::Instance().StartListening(shown, this, &GetNewCardPanelManager::GoldCardPanelBoolChange);
  }
  co_return;
}

void GetNewCardPanelManager::OnTick() {
  // Compared with the state after ShowNext, so the callbacks run in the tick that takes the last
  // card.
  const bool waits = !queue_.Empty();
  queue_.ShowNext(GetNewCardPanelPath());
  if (!waits || !queue_.Empty()) return;
  for (const auto& callback : std::exchange(callbacks_, {})) callback();
}

}  // namespace GameModule
