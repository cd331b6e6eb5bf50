/*
 * A press shrinks the button by a tenth with a tween that is kept, and letting go or sliding off
 * plays that same tween backwards until it ends itself. OnPointerDown sets _isPointerDown and
 * EndPress, shared by release and exit, clears it, so one press gets one ending. All scales are
 * measured from _beginScale, read at creation and again in RefreshClickScaleBase, and HitAt uses
 * it while a tween is active.
 */
#include "game/ui/framework/ButtonExtend.h"

#include "engine/tween/SceneTweens.h"
#include "engine/ui/Image.h"
#include "game/core/constants/AssetPaths.h"
#include "game/ui/framework/AudioManager.h"
#include "game/ui/framework/UIEffectTools.h"
#include "game/ui/framework/UIPanel.h"

namespace UIModule::UIAnim {

using engine::PointerEvent;
using engine::SceneObject;
using engine::Tween;
using ToolModule::UIEffectTools;

namespace {

constexpr float kGivesWay = 0.1f, kSeconds = 0.1f;

// Runs to the scale, and can be played back.
Tween Press(SceneObject* object, float from, float to) {
  // Starts from the resting scale, so a press that cuts off a running play-back doesn't begin
  // half-way.
  object->SetLocalScale(from);
  return engine::ScaleTo(object, to, kSeconds).SetEase(engine::Ease::Linear).Keep();
}

void PlayBack(Tween& tween) {
  if (!tween.IsActive()) return;
  // A kept tween stays active after it has finished, which HitAt would take for a running press.
  // It therefore kills itself once it is back at its start.
  tween.OnRewind([running = tween]() mutable { running.Kill(); });
  tween.PlayBackwards();
}

}  // namespace

void ButtonExtend::OnCreated() {
  _beginScale = Object().LocalScale().x;
  if (!_enableClickAreaImage) return;
  SceneObject* area = SceneObject::Create("ClickAreaImage", &Object());
  area->SetAsFirstSibling();
  area->SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {}});
  auto* image = area->Add<engine::Image>();
  image->SetAlpha(0);
  image->SetHitTarget(engine::Graphic::MayHit(Object()));
  _clickAreaImage = area;
}

void ButtonExtend::RefreshClickScaleBase() {
  _beginScale = Object().LocalScale().x;
  if (_clickAreaImage) _beginClickAreaScale = _clickAreaImage->LocalScale().x;
}

void ButtonExtend::OnPointerDown(const PointerEvent& pointer) {
  Button::OnPointerDown(pointer);
  if (!CanPress()) return;
  // The dark behind a popup stays where it is.
  if (!isCloseAnim && !Object().Across()) {
    _clickTweener.Kill();
    _clickAreaTweener.Kill();
    const float pressed = _beginScale - kGivesWay;
    _clickTweener = Press(&Object(), _beginScale, pressed);
    // A child's scale multiplies with its parent's, so the area grows by what the button loses:
    // from 1 to 0.9 it goes to 1 / 0.9 = 1.11. At a resting scale of 0.1 or less there is nothing
    // to divide by.
    if (_clickAreaImage && pressed > 0) {
      _clickAreaTweener =
          Press(_clickAreaImage.Get(), _beginClickAreaScale, _beginClickAreaScale * _beginScale / pressed);
    }
  }
  _isPointerDown = true;
  if (OnPointerDownAction) OnPointerDownAction();
  engine::Desktop::Shared().playHaptic(clickVibrateLevel);
  if (!isCloseSfx) GameModule::AudioManager::Instance().PlaySFX(StrConstants::AudioClipPath::ButtonClick);
}

void ButtonExtend::OnPointerUp(const PointerEvent& pointer) {
  Button::OnPointerUp(pointer);
  EndPress();
}

void ButtonExtend::OnPointerExit(const PointerEvent& pointer) {
  Button::OnPointerExit(pointer);
  EndPress();
}

void ButtonExtend::OnPointerClick(const PointerEvent& pointer) {
  if (!CanPress()) return;
  Button::OnPointerClick(pointer);
  auto* panel = hidesPanel ? Object().GetAbove<UIFramework::UIPanel>() : nullptr;
  if (panel) panel->Hide();
}

bool ButtonExtend::HitAt(engine::Vec2 point) const {
  const bool givesWay = _clickTweener.IsActive() && _beginScale > 0;
  return Button::HitAt(givesWay ? point * (Object().LocalScale().x / _beginScale) : point);
}

void ButtonExtend::EndPress() {
  // A finger that slides off and then lifts comes here twice; the second time does nothing.
  if (!_isPointerDown) return;
  if (OnPointerUpAction) OnPointerUpAction();
  _isPointerDown = false;
  if (isCloseAnim) return;
  PlayBack(_clickTweener);
  PlayBack(_clickAreaTweener);
}

void ButtonExtend::SetGrayState(float grayAmount) {
  UIEffectTools::SetGrayStateChildren(&Object(), grayAmount);
}

void ButtonExtend::ClearGrayState() {
  UIEffectTools::ClearGrayState(&Object());
}

}  // namespace UIModule::UIAnim
