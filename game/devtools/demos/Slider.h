/*
 * Declares a slider whose presses and drags both go to Follow, which tells the listeners when the
 * number has changed.
 */
#pragma once

#include "engine/base/Callbacks.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/Pointer.h"

namespace GameModule {

// A number that is chosen on a track. The child "Fill" shows it.
class Slider : public engine::UiPart, public engine::PressHandler, public engine::DragHandler {
 public:
  float from = 0, to = 1;

  float Value() const { return value_; }
  // Tells no listener; from and to have to be set before it.
  void SetValue(float value);
  engine::Callbacks<float>& OnChange() { return onChange_; }

  // Draws the fill once for the value it starts with.
  void OnCreated() override { SetValue(value_); }
  void OnPointerDown(const engine::PointerEvent& pointer) override { Follow(pointer); }
  void OnDrag(const engine::PointerEvent& pointer) override { Follow(pointer); }
  bool HitAt(engine::Vec2 point) const override { return engine::Graphic::CanHit(Object(), point); }

 private:
  void Follow(const engine::PointerEvent& pointer);

  float value_ = 0;
  engine::Callbacks<float> onChange_;
};

}  // namespace GameModule
