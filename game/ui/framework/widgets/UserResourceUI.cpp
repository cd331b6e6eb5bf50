/*
 * Shows one balance as a text and moves it when an amount arrives. DoAni squashes the element,
 * reads the shown text back as the starting number and hands start and end to ScrollNumber, which
 * counts between them in _tween. The label is therefore the only store of the balance here, and
 * end_ holds the text that a running count is heading for. A tap raises JumpToPrimaryResBuy with
 * resId.
 */
#include "game/ui/framework/widgets/UserResourceUI.h"

#include "engine/base/Log.h"
#include "engine/tween/SceneTweens.h"
#include "game/ui/framework/PanelCode.h"

namespace UIModule {

using engine::Ease;

void UserResourceUI::OnCreated() {
  oriScale = Object().LocalScale().x;
  // A running count would otherwise write over the balance that this event brings.
  EventManager::Instance().StartListening(Events::UpdateResourcesUI, this, &UserResourceUI::KillTween);
}

void UserResourceUI::UpdateInfo(const PanelArgs& args) {
  LabelValueText()->SetText(args.Text(0));
}

void UserResourceUI::ChangeScaleToOri() {
  engine::Tween::KillTarget(&Object());
  Object().SetLocalScale(oriScale);
}

void UserResourceUI::DoAni(std::string_view num, float aniTIme) {
  ChangeScaleToOri();
  constexpr float kStep = 0.05f, kWide = 1.05f, kNarrow = 0.95f;
  // The element's own: it ends when the next one begins, or that would end in a wrong shape.
  engine::Sequence::Make(&Object())
      .Append(engine::ScaleXTo(&Object(), kWide * oriScale, kStep).SetEase(Ease::OutElastic))
      .Join(engine::ScaleYTo(&Object(), kNarrow * oriScale, kStep).SetEase(Ease::OutBounce))
      .Append(engine::ScaleXTo(&Object(), kNarrow * oriScale, kStep).SetEase(Ease::OutElastic))
      .Join(engine::ScaleYTo(&Object(), kWide * oriScale, kStep).SetEase(Ease::OutBounce))
      .SetLoops(2, engine::TweenLoop::Yoyo);

  // An interrupted count jumps to its end first: with 100 on its way to 150, another 30 then
  // counts from 150 to 180, and nothing is lost.
  if (_tween.IsActive()) LabelValueText()->SetText(end_);
  _tween.Kill();
  std::string shown = LabelValueText()->GetText(), unit;
  const char last = shown.empty() ? '0' : shown.back();
  if (last < '0' || last > '9') {
    unit = last;
    shown.pop_back();
  }
  // What counts in billions doesn't move for what arrives here.
  const int size = unit.empty() ? 1 : unit == "K" ? 1000 : unit == "M" ? 1000000 : 0;
  // Whole units only: 2500 added to "1234K" counts to 1236K, and 999 leaves the number as it is.
  if (size) ScrollNumber(ToInt(shown), ToInt(shown) + ToInt(num) / size, aniTIme, unit);
}

void UserResourceUI::ScrollNumber(int fromVal, int toVal, float dur, std::string unit) {
  _tween.Kill();
  end_ = std::to_string(toVal) + unit;
  const auto show = [this, unit](float value) {
    LabelValueText()->SetText(std::to_string(static_cast<int>(value)) + unit);
  };
  _tween = engine::Tween::Value(static_cast<float>(fromVal), static_cast<float>(toVal), dur, show, this);
  // A float holds whole numbers exactly only up to 16777216, so the end is written from the exact
  // text.
  _tween.OnComplete([this] { LabelValueText()->SetText(end_); });
}

void UserResourceUI::OnButtonExtendUserResourceUIClicked() {
  UserResourceUIComponents::OnButtonExtendUserResourceUIClicked();
  if (resId.empty()) {
    engine::Log::Error("resId is null");
    return;
  }
  ChangeScaleToOri();
  EventManager::Instance().TriggerEvent(Events::JumpToPrimaryResBuy, resId);
}

}  // namespace UIModule
