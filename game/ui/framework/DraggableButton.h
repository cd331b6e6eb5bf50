#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"

namespace UIModule {

// A button that can be dragged about and then clings to the nearer side of the screen.
class DraggableButton : public engine::Component, public engine::DragHandler {
 public:
  engine::Vec2 GetNearestEdgePosition(engine::Vec2 currentPosition) const;

  void OnStarted() override;
  void OnBeginDrag(const engine::PointerEvent& pointer) override;
  void OnDrag(const engine::PointerEvent& pointer) override;
  void OnEndDrag(const engine::PointerEvent& pointer) override;

 private:
  // From the canvas's middle, wherever the button is anchored.
  void MoveTo(engine::Vec2 place) { Object().SetPosition(_canvas->ToWorld({place.x, place.y, 0})); }
  void Cling();
  // The end of a drag is no click.
  void SetClickable(bool clickable) const;

  engine::Ref<engine::SceneObject> _canvas;
  float _edgeX = 0;
};

}  // namespace UIModule
