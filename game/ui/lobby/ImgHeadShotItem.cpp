/*
 * Draws one portrait to choose and keeps its mark in step with the others. A tap sends the cell's
 * ID by event, and since each cell listens for it, the chosen one is marked and the former one
 * loses its mark, without a list of cells. InitIcon must set ID before UpdateEff compares with it.
 */
#include "game/ui/lobby/ImgHeadShotItem.h"

#include "game/backend/services/game/BFLeaderboardManager.h"
#include "game/backend/services/game/PlayerCustomizationManager.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/AvatarItem.h"

PANEL_CLASS(UIModule, ImgHeadShotItem);

namespace UIModule {

using StrConstants::UIEvents;

void ImgHeadShotItem::OnCreated() {
  EventManager::Instance().StartListening(UIEvents::OnImgHeadShotItemImgHeadShotItemClicked, this,
                                          &ImgHeadShotItem::UpdateEff);
}

void ImgHeadShotItem::InitIcon(std::string id) {
  ID = std::move(id);
  AvatarItemAvatarItem()->InitAvatarItem(ID, false);
}

void ImgHeadShotItem::UpdateEff(const std::string& chosen) {
  ObjectImgEff()->SetActive(chosen == ID);
}

void ImgHeadShotItem::OnButtonExtendImgHeadShotItemClicked() {
  EventManager::Instance().TriggerEvent(UIEvents::OnImgHeadShotItemImgHeadShotItemClicked, ID);
  GameModule::PlayerCustomizationManager::Instance().ChangeHeadShot(ID);
  GameModule::BFLeaderboardManager::Instance().UpdatePlayerProfile("", nullptr, nullptr);
}

}  // namespace UIModule
