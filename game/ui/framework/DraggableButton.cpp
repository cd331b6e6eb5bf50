/*
 * Moves the button with the finger in the canvas's coordinates and, on release, sets it to the
 * left or right edge at the height it has. OnStarted finds the canvas and works out _edgeX;
 * without a canvas the button stays where it is.
 */
#include "game/ui/framework/DraggableButton.h"

#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Panels.h"

namespace UIModule {

using engine::PointerEvent;

void DraggableButton::OnStarted() {
  constexpr float Diff = 10;
  const auto* canvas = Object().GetAbove<engine::Canvas>();
  if (!canvas) return;
  _canvas = &canvas->Object();
  // A new panel has its sizes only then.
  engine::Panels::Layout();
  // The farthest the middle may go: a canvas 1080 wide and a button of 120 give (1080 - 120 - 10)
  // / 2 = 475, so a centred button ends 5 short of the edge.
  _edgeX = (_canvas->RectSize().x - Object().RectSize().x - Diff) * 0.5f;
  Cling();
}

void DraggableButton::Cling() {
  const engine::Vec3 place = _canvas->ToLocal(Object().Position());
  MoveTo(GetNearestEdgePosition({place.x, place.y}));
}

engine::Vec2 DraggableButton::GetNearestEdgePosition(engine::Vec2 currentPosition) const {
  // Exactly in the middle goes left.
  return {currentPosition.x > 0 ? _edgeX : -_edgeX, currentPosition.y};
}

void DraggableButton::SetClickable(bool clickable) const {
  if (auto* button = Object().Get<engine::Button>()) button->SetInteractable(clickable);
}

void DraggableButton::OnBeginDrag(const PointerEvent& pointer) {
  SetClickable(false);
}

void DraggableButton::OnDrag(const PointerEvent& pointer) {
  if (!_canvas) return;
  if (const auto point = engine::Panels::PixelToLocal(*_canvas, pointer.pixel)) MoveTo(*point);
}

void DraggableButton::OnEndDrag(const PointerEvent& pointer) {
  if (_canvas) Cling();
  SetClickable(true);
}

}  // namespace UIModule
