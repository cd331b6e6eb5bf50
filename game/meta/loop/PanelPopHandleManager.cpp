#include "game/meta/loop/PanelPopHandleManager.h"

#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"

namespace GameModule {

void PanelPopHandleManager::PanelPopPlay() {
  EventModule::EventManager::Instance().TriggerEvent(StrConstants::OtherUIEvents::OnClimbRankPanelBtnCloseClicked);
}

}  // namespace GameModule
