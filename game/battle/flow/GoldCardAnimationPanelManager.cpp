/*
 * Queues legendary cards during a battle and shows a panel for them one at a time. AddQuene fills
 * the queue, OnTick drains it, and an event reports whether a panel is playing.
 */
#include "game/battle/flow/GoldCardAnimationPanelManager.h"

#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/AssetPaths.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/ui/framework/AudioManager.h"

namespace GameModule {

using StrConstants::Events;
using StrConstants::PanelPaths;

std::string GoldCardAnimationPanelManager::GetGoldCardAnimationPanelPath() {
  return StrConstants::PathInArt(PanelPaths::GoldCardAnimationPanel, PanelPaths::NewGoldCardAnimationPanel);
}

engine::Task<> GoldCardAnimationPanelManager::Init() {
  auto& events = EventModule::EventManager::Instance();
  events.StartListening(Events::GoldCardPanelBoolChange, this, &GoldCardAnimationPanelManager::GoldCardPanelBoolChange);
  events.StartListening(Events::OnGameOver, this, &GoldCardAnimationPanelManager::OnGameOver);
  co_return;
}

void GoldCardAnimationPanelManager::OnTick() {
  // The result of ShowNext decides on the sound, so a tick that brings up no panel stays silent.
  // Outside a battle the queue is not even asked.
  if (!CoreGameManager::Gaming || queue_.Empty() || !queue_.ShowNext(GetGoldCardAnimationPanelPath())) return;
  AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::RareSummon1);
}

}  // namespace GameModule
