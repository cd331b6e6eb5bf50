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
  // A new canvas takes the screen's size only when it is laid out.
  const float width = canvas->IsRoot() ? engine::Panels::ScreenSize().x : _canvas->RectSize().x;
  _edgeX = (width - Object().RectSize().x - Diff) * 0.5f;
  Cling();
}

engine::Vec2 DraggableButton::GetNearestEdgePosition(engine::Vec2 currentPosition) const {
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
  if (const auto point = engine::Panels::PixelToLocal(*_canvas, pointer.pixel)) Object().SetRectPosition(*point);
}

void DraggableButton::OnEndDrag(const PointerEvent& pointer) {
  Cling();
  SetClickable(true);
}

}  // namespace UIModule
