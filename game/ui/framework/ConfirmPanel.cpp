#include "game/ui/framework/ConfirmPanel.h"

#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, ConfirmPanel);

namespace UIModule {

void ConfirmPanel::OnCreated() {
  SetTweenRoot(ObjectPopUp());
}

engine::Task<> ConfirmPanel::Show(PanelArgs args) {
  co_await ConfirmPanelComponents::Show(args);
  LabelTxtTitle()->SetText(args.Text(0));
  LabelContent()->SetText(args.Text(1));
  LabelDoneBtnText()->SetText(args.Text(2));
  const bool canCancel = args.Get<bool>(3);
  ButtonExtendBlack()->SetInteractable(canCancel);
  // The button to close it, and the hint that a tap does.
  for (auto* way : {ObjectCloseBtn(), ObjectText()}) {
    if (way) way->SetActive(canCancel);
  }
  onClick = args.Get<std::function<void(bool)>>(4);
  // As buttons of the styles "warning" and "confirm".
  using engine::Colour;
  const bool destroys = args.Get<bool>(5);
  ImageDoneBtn()->SetColour(Colour::Rgb(destroys ? 0xf0483e : 0x6fcf4a));
  ImageDoneBtn()->SetEdgeColour(Colour::Rgb(destroys ? 0x9c211c : 0x2f6b1f));
}

// A question is answered once, and not before it is seen. The answer may lead to the next one, which this panel then
// asks: that stays, because it has just begun to grow.
void ConfirmPanel::Answer(bool confirmed) {
  const auto click = IsPlayTween() ? nullptr : std::exchange(onClick, {});
  if (click) click(confirmed);
  Hide();
}

void ConfirmPanel::OnButtonExtendBlackClicked() {
  ConfirmPanelComponents::OnButtonExtendBlackClicked();
  Answer(false);
}

void ConfirmPanel::OnButtonExtendDoneBtnClicked() {
  ConfirmPanelComponents::OnButtonExtendDoneBtnClicked();
  Answer(true);
}

void ConfirmPanel::OnButtonExtendCloseBtnClicked() {
  ConfirmPanelComponents::OnButtonExtendCloseBtnClicked();
  Answer(false);
}

}  // namespace UIModule
