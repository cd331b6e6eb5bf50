/*
 * Asks the player a question and hands the answer to a callback. Show fills the panel from five
 * arguments in fixed places, and the three button handlers end in Answer, with true for the done
 * button and false for the other two.
 */
#include "game/ui/framework/NewConfirmPanel.h"

#include "engine/ui/Label.h"
#include "engine/ui/PartType.h"
#include "game/ui/framework/ButtonExtend.h"

PANEL_CLASS(UIModule, NewConfirmPanel);

namespace UIModule {

void NewConfirmPanel::OnCreated() {
  SetTweenRoot(ObjectPopUp());
}

engine::Task<> NewConfirmPanel::Show(PanelArgs args) {
  co_await NewConfirmPanelComponents::Show(args);
  LabelTxtTitle()->SetText(args.Text(0));
  LabelContent()->SetText(args.Text(1));
  LabelDoneBtnText()->SetText(args.Text(2));
  const bool canCancel = args.Get<bool>(3);
  // Nothing at place 3 reads as false, which leaves only the done button to answer with.
  ButtonExtendBlack()->SetInteractable(canCancel);
  ObjectCloseBtn()->SetActive(canCancel);
  onClick = args.Get<std::function<void(bool)>>(4);
  answering_.Reset();
}

void NewConfirmPanel::Answer(bool confirmed) {
  // Copied, because the answer may lead to the next question, which this panel then asks.
  answering_.Run([confirmed, click = onClick] {
    // Empty when nothing stood at place 4; calling an empty std::function would throw.
    if (click) click(confirmed);
  });
  Hide();
}

void NewConfirmPanel::OnButtonExtendBlackClicked() {
  NewConfirmPanelComponents::OnButtonExtendBlackClicked();
  Answer(false);
}

void NewConfirmPanel::OnButtonExtendDoneBtnClicked() {
  NewConfirmPanelComponents::OnButtonExtendDoneBtnClicked();
  Answer(true);
}

void NewConfirmPanel::OnButtonExtendCloseBtnClicked() {
  NewConfirmPanelComponents::OnButtonExtendCloseBtnClicked();
  Answer(false);
}

}  // namespace UIModule
