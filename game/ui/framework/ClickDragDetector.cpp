/*
 * Follows one pointer from press to release and raises either a click or a drag's start and end.
 * _pointerId holds the finger in charge, and events of others are ignored until it lifts. Once
 * _isDragging is set it stays so until the next press, so moving back to the start doesn't make a
 * click.
 */
#include "game/ui/framework/ClickDragDetector.h"

#include <cmath>

#include "engine/ui/Image.h"

namespace UIModule {

using engine::PointerEvent;

void ClickDragDetector::OnCreated() {
  if (auto* image = Object().Get<engine::Image>()) image->SetHitTarget(true);
}

void ClickDragDetector::ClearAllListeners() {
  for (auto* listeners : {&onClick, &onDragStart, &onDragEnd}) listeners->Clear();
}

float ClickDragDetector::Distance(const PointerEvent& pointer) const {
  return std::hypot(pointer.pixel.x - _pointerDownPosition.x, pointer.pixel.y - _pointerDownPosition.y);
}

void ClickDragDetector::OnPointerDown(const PointerEvent& pointer) {
  if (_pointerId != kNone) return;
  _pointerId = pointer.id;
  _pointerDownPosition = pointer.pixel;
  _isDragging = false;
}

void ClickDragDetector::OnDrag(const PointerEvent& pointer) {
  if (pointer.id != _pointerId || _isDragging || Distance(pointer) <= maxClickDistance) return;
  _isDragging = true;
  onDragStart();
}

void ClickDragDetector::OnPointerUp(const PointerEvent& pointer) {
  if (pointer.id != _pointerId) return;
  // Freed before the callbacks run, so that they find the detector ready for a new press.
  _pointerId = kNone;
  if (_isDragging) {
    onDragEnd();
  } else if (ActiveAndEnabled() && Distance(pointer) <= maxClickDistance) {
    onClick();
  }
}

}  // namespace UIModule
