/*
 * Raises the event that sets off the rewards' flight, provided that the lobby's manager already
 * exists, its isAnimation is set and it has a rewardCofig.
 */
#include "game/meta/loop/PanelPopHandleManager.h"

#include "game/core/startup/EventManager.h"
#include "game/meta/loop/GameReadyManager.h"
#include "game/ui/bindings/UIEvents.h"

namespace GameModule {

void PanelPopHandleManager::PanelPopPlay() {
  const GameReadyManager* lobby = GameReadyManager::Existing();
  if (!lobby || !lobby->isAnimation || !lobby->rewardCofig) return;
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::UIEvents::OnClimbRankPanelBtnCloseClicked);
}

}  // namespace GameModule
