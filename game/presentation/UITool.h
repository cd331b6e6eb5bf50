#pragma once

#include "engine/scene/SceneObject.h"

// Where things of the world and of panels lie for each other.
namespace ToolModule::UITool {

// A point of the world, as seen by the main camera, from the canvas's middle.
engine::Vec2 WorldToUgui(engine::Vec3 position, const engine::SceneObject& canvasRectTransform);
// A pixel, counted from the lower left corner.
engine::Vec2 ScreenToUgui(engine::Vec2 screenPoint, const engine::SceneObject& canvasRectTransform);
// Height by width.
float ScreenRatio();
// A point of the panels' own space, seen from an element.
engine::Vec2 WorldToCanvas(engine::Vec3 position, const engine::SceneObject& canvas);
// Where one element lies for another.
inline engine::Vec2 CalPositionAt(const engine::SceneObject& from, const engine::SceneObject& at) {
  return WorldToCanvas(from.Position(), at);
}
// Turns a place that counts from the parent's middle into one that counts from the element's own anchors.
engine::Vec2 GetAnchoredPositionIgnoringAnchor(engine::Vec2 targetPosition, const engine::SceneObject& element);
// Whether the first finger is on a panel.
bool IsPointerOver();

}  // namespace ToolModule::UITool
