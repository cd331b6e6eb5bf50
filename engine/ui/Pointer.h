// What components do that answer to touches: they derive from these beside Component or UiPart. A touch goes to the
// topmost graphic under it, and from there up to the first object whose components handle it.
#pragma once

#include "engine/base/Vec.h"

namespace engine {

class Canvas;
class SceneObject;

struct PointerEvent {
  // The finger; 0 for the mouse.
  int id = 0;
  // Pixels from the lower left corner, and how far it has moved since the last event.
  Vec2 pixel, delta;
  Vec2 pressPixel;
  // In the space that panels stand in.
  Vec3 world;
  // What was hit when it was pressed.
  SceneObject* element = nullptr;
  Canvas* canvas = nullptr;
};

struct PressHandler {
  virtual void OnPointerDown(const PointerEvent& pointer) {}
  // Wherever it is released, after it was pressed here; also when this has been hidden meanwhile.
  virtual void OnPointerUp(const PointerEvent& pointer) {}
  // It has left while pressed.
  virtual void OnPointerExit(const PointerEvent& pointer) {}

 protected:
  ~PressHandler() = default;
};

struct ClickHandler {
  // Released where it was pressed, without a drag that another object handles.
  virtual void OnPointerClick(const PointerEvent& pointer) = 0;

 protected:
  ~ClickHandler() = default;
};

struct DragHandler {
  virtual void OnBeginDrag(const PointerEvent& pointer) {}
  virtual void OnDrag(const PointerEvent& pointer) = 0;
  // Also when this has been hidden meanwhile.
  virtual void OnEndDrag(const PointerEvent& pointer) {}

 protected:
  ~DragHandler() = default;
};

struct WheelHandler {
  // In units, as far as the content should move.
  // False when it can't move that way: somebody above may.
  virtual bool OnWheel(const PointerEvent& pointer, Vec2 amount) = 0;

 protected:
  ~WheelHandler() = default;
};

}  // namespace engine
