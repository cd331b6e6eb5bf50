/*
 * Shows one card or artifact on offer and, when tapped, sends its id with the event that Choice
 * lists for its rarity; a rarity without an entry sends nothing.
 */
#include "game/ui/offers/BtnChooseCard.h"

#include "game/ui/framework/PanelCode.h"
#include "game/ui/offers/Choice.h"

PANEL_CLASS(UIModule, BtnChooseCard);

namespace UIModule {

void BtnChooseCard::Init(const std::string& id, int count, DataModule::RareLevel rare, bool isCard) {
  id_ = id;
  _rareLevel = rare;
  Choice::Show(Object(), id, count, isCard);
}

void BtnChooseCard::OnButtonExtendBtnChooseCardClicked() {
  BtnChooseCardComponents::OnButtonExtendBtnChooseCardClicked();
  if (const Choice* choice = Choice::Of(_rareLevel)) EventManager::Instance().TriggerEvent(choice->event, id_);
}

}  // namespace UIModule
