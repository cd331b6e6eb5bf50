#pragma once

#include "engine/base/Callbacks.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace engine {

// Something to press. Any graphic on the object or below it that is a hit target can be touched.
class Button : public UiPart, public PressHandler, public ClickHandler {
 public:
  Callbacks<>& OnClick() { return onClick_; }
  // Neither pressed nor clicked while false.
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable) { interactable_ = interactable; }
  // Its own switch, and those of all groups around it.
  bool CanPress() const;

  void OnPointerDown(const PointerEvent& pointer) override {}
  void OnPointerUp(const PointerEvent& pointer) override {}
  void OnPointerExit(const PointerEvent& pointer) override {}
  void OnPointerClick(const PointerEvent& pointer) override;

  // The whole element can be touched.
  bool HitAt(Vec2 point) const override { return Graphic::CanHit(Object(), point); }

 private:
  Callbacks<> onClick_;
  bool interactable_ = true;
};

}  // namespace engine
