#pragma once

#include "engine/base/Callbacks.h"
#include "engine/scene/Component.h"
#include "engine/ui/Pointer.h"

namespace UIModule {

// Tells a tap from a drag. Listens to one finger at a time.
class ClickDragDetector : public engine::Component, public engine::PressHandler, public engine::DragHandler {
 public:
  // In pixels: released nearer than this it is a click, moved further it is a drag.
  float maxClickDistance = 10;
  engine::Callbacks<> onClick, onDragStart, onDragEnd;

  void ClearAllListeners();

  void OnCreated() override;
  void OnPointerDown(const engine::PointerEvent& pointer) override;
  void OnPointerUp(const engine::PointerEvent& pointer) override;
  void OnDrag(const engine::PointerEvent& pointer) override;

 private:
  static constexpr int kNone = -1;
  float Distance(const engine::PointerEvent& pointer) const;

  engine::Vec2 _pointerDownPosition;
  bool _isDragging = false;
  int _pointerId = kNone;
};

}  // namespace UIModule
