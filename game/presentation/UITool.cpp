/*
 * Converts places between the world, the screen's pixels and the units of a canvas or element. A
 * world point seen by the camera goes through pixels to the canvas, while a point of the panels'
 * space needs only the element's own transform. No state is kept, so each result holds just for
 * the present camera, screen and layout.
 */
#include "game/presentation/UITool.h"

#include "engine/input/Input.h"
#include "engine/ui/EventSystem.h"
#include "engine/ui/Panels.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"

namespace ToolModule::UITool {

using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

Vec2 WorldToUgui(Vec3 position, const SceneObject& canvasRectTransform) {
  const GameModule::SceneCamera* camera = GameModule::CameraManager::Instance().MainCamera();
  // Without a main camera the answer is zero, which is also the canvas's middle.
  if (!camera) return {};
  const Vec3 pixel = camera->WorldToScreenPoint(position);
  return ScreenToUgui({pixel.x, pixel.y}, canvasRectTransform);
}

Vec2 ScreenToUgui(Vec2 screenPoint, const SceneObject& canvasRectTransform) {
  const Vec2 screen = engine::Panels::ScreenPixels();
  Vec2 canvas = canvasRectTransform.RectSize();
  // One that has just been made has no size before the next layout.
  if (canvas == Vec2{}) canvas = engine::Panels::ScreenSize();
  // On a screen of 1000 by 500 pixels and a canvas of 2000 by 1000, pixel (750, 250) gives (0.25 *
  // 2000, 0), so (500, 0).
  return {(screenPoint.x / screen.x - 0.5f) * canvas.x, (screenPoint.y / screen.y - 0.5f) * canvas.y};
}

float ScreenRatio() {
  const Vec2 screen = engine::Panels::ScreenPixels();
  return screen.y / screen.x;
}

Vec2 WorldToCanvas(Vec3 position, const SceneObject& canvas) {
  const Vec3 local = canvas.ToLocal(position);
  return {local.x, local.y};
}

Vec2 GetAnchoredPositionIgnoringAnchor(Vec2 targetPosition, const SceneObject& element) {
  const SceneObject* parent = element.Parent();
  // An element without a parent or a rectangle has no anchors to reckon with, so the place comes
  // back as it was.
  if (!parent || !parent->Rect() || !element.Rect()) return targetPosition;
  const Vec2 anchor = (element.Rect()->anchorMin + element.Rect()->anchorMax) * 0.5f, size = parent->Room().Size();
  // With both anchors at (0, 0) in a parent of 200 by 100, the middle (0, 0) becomes (100, 50).
  return {targetPosition.x + (0.5f - anchor.x) * size.x, targetPosition.y + (0.5f - anchor.y) * size.y};
}

bool IsPointerOver() {
  const auto& touches = engine::Input::Touches();
  return !touches.empty() && engine::EventSystem::IsOverPanel(touches.front().finger);
}

}  // namespace ToolModule::UITool
