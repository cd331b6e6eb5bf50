/*
 * Takes one message from popping up to leaving. Show resets everything an earlier use left behind,
 * OnTick starts the shrinking after a second, and Leave hands the tip back to its panel.
 */
#include "game/ui/framework/TipPopUI.h"

#include "engine/base/Clock.h"
#include "engine/tween/SceneTweens.h"
#include "engine/ui/Label.h"
#include "game/ui/framework/TipPanel.h"

namespace UIModule {

void TipPopUI::OnCreated() {
  _originPos = Object().RectPosition();
}

void TipPopUI::Show(std::string_view str, TipPanel& panel) {
  _tipPanel = &panel;
  _timer = 0;
  active = true;
  Object().SetActive(true);
  Object().SetLocalScale(0);
  Object().SetRectPosition(_originPos);
  goalY_ = _originPos.y;
  Object().GetBelow<engine::Label>()->SetText(str);
  engine::ScaleTo(&Object(), 1, 0.2f).SetEase(engine::Ease::OutBack);
}

void TipPopUI::UpdatePos() {
  constexpr float kStep = 200;
  // Counts from the last goal, not from the current position, so a move cut short loses nothing:
  // two quick tips lead to +200, then +400.
  goalY_ += kStep;
  _tween.Kill();
  _tween = engine::MoveRectYTo(&Object(), goalY_, 0.1f);
}

void TipPopUI::OnTick() {
  if (!active) return;
  _timer += engine::Clock::DeltaTime();
  if (_timer <= 1) return;
  // Cleared first, or the next tick would start another shrinking.
  active = false;
  engine::ScaleTo(&Object(), 0, 0.2f).SetOwner(this).OnComplete([this] { Leave(); });
}

void TipPopUI::Leave() {
  _tween.Kill();
  Object().SetActive(false);
  Object().SetRectPosition(_originPos);
  if (_tipPanel) _tipPanel->Recycle(*this);
}

}  // namespace UIModule
