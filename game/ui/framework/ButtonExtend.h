#pragma once

#include "engine/base/Callbacks.h"
#include "engine/platform/Desktop.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Button.h"

namespace UIModule::UIAnim {

// The game's button: it gives way under the finger, sounds and pulses. The click comes on release, from the base.
class ButtonExtend : public engine::Button {
 public:
  bool isCloseAnim = false, isCloseSfx = false;
  engine::Haptic clickVibrateLevel = engine::Haptic::LightImpact;

  std::function<void()> OnPointerDownAction, OnPointerUpAction;

  // Grey does not keep it from being pressed.
  void SetGrayState(bool isGray) { SetGrayState(isGray ? 0.9f : 0.f); }
  void SetGrayState(float grayAmount);
  void ClearGrayState();
  // To be called after the button was scaled by code.
  void RefreshClickScaleBase();
  // After everything else, a click hides the panel that the button is in.
  bool hidesPanel = false;
  // Escape presses it, as it does those that hide their panel.
  bool isWayBack = false;
  // An invisible area behind the button that keeps its size while the button gives way. Before it is created.
  void SetClickArea(bool wanted) { _enableClickAreaImage = wanted; }

  void OnCreated() override;
  void OnPointerDown(const engine::PointerEvent& pointer) override;
  void OnPointerUp(const engine::PointerEvent& pointer) override;
  void OnPointerExit(const engine::PointerEvent& pointer) override;
  void OnPointerClick(const engine::PointerEvent& pointer) override;
  // While it gives way, its place at rest still counts: a finger near the edge would miss it otherwise.
  bool HitAt(engine::Vec2 point) const override;

 private:
  void EndPress();

  bool _isPointerDown = false, _enableClickAreaImage = false;
  engine::Tween _clickTweener, _clickAreaTweener;
  engine::Ref<engine::SceneObject> _clickAreaImage;
  float _beginScale = 1, _beginClickAreaScale = 1;
};

}  // namespace UIModule::UIAnim
