/*
 * Answers what lies under a pixel and turns places into pixels or panel units. The questions about
 * touches all rest on Panels::HitsAt, while the conversions go from the world through a camera to
 * pixels, and from there into the units of an element. Nothing is kept between calls.
 */
#include "game/presentation/KDMKit.h"

#include "engine/base/Errors.h"
#include "engine/ui/Panels.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"

using engine::Panels;
using engine::SceneObject;
using engine::Vec2;

namespace KDMTool {

bool KDMKit::IsPointerOverUIObject(Vec2 screenPosition) {
  return !Panels::HitsAt(screenPosition).empty();
}

bool KDMKit::IsPointerOverUIObject(Vec2 screenPosition, std::vector<SceneObject*>& pointOverUI) {
  // What the caller's list held is dropped, so it comes back empty when nothing was hit.
  pointOverUI.clear();
  for (const auto& hit : Panels::HitsAt(screenPosition)) pointOverUI.push_back(hit.element);
  return !pointOverUI.empty();
}

Vec2 KDMKit::WorldToScreenPosition(engine::Vec3 position, const GameModule::SceneCamera* camera) {
  if (!camera) camera = GameModule::CameraManager::Instance().MainCamera();
  if (!camera) throw engine::InvalidOperation("there is no camera");
  const engine::Vec3 pixel = camera->WorldToScreenPoint(position);
  return {pixel.x, pixel.y};
}

Vec2 KDMKit::ScreenToGuiPosition(Vec2 screenPoint, const SceneObject* element) {
  const engine::Vec3 world = Panels::PixelToWorld(screenPoint);
  // Without an element the panels' own world units are the answer.
  const engine::Vec3 local = element ? element->ToLocal(world) : world;
  return {local.x, local.y};
}

DeviceInfo::DeviceDPIType DeviceInfo::CurrentDeviceDpi() {
  // Height by width: 1080 by 1920 gives 1.78 and Normal, 1080 by 2340 gives 2.17 and SuperNarrow,
  // 1536 by 2048 gives 1.33 and Wide.
  const Vec2 pixels = Panels::ScreenPixels();
  const float shape = pixels.y / pixels.x;
  if (shape < 1.4f) return DeviceDPIType::Wide;
  if (shape > 2.2f) return DeviceDPIType::SuperSuperNarrow;
  if (shape > 2.12f && shape < 2.2f) return DeviceDPIType::SuperNarrow;
  if (shape > 1.8f && shape < 2.12f) return DeviceDPIType::Narrow;
  return DeviceDPIType::Normal;
}

}  // namespace KDMTool

namespace UtilsModule {

SceneObject* RaycastUtil::UIRaycast(Vec2 screenPos) {
  const auto hits = Panels::HitsAt(screenPos);
  return hits.empty() ? nullptr : hits.front().element;
}

bool RaycastUtil::UIRaycastEmoji(Vec2 screenPos) {
  // Just the topmost element counts: one tagged "Emoji" that lies under another gives false.
  const SceneObject* element = UIRaycast(screenPos);
  return element && element->Tag() == "Emoji";
}

}  // namespace UtilsModule
