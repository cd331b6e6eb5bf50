// Tells taps on panels from taps on the board, and brings places of the world onto panels.
#pragma once

#include <string_view>
#include <vector>

#include "engine/scene/SceneObject.h"

namespace GameModule {
class SceneCamera;
}

namespace KDMTool {

namespace KDMKit {
// Points are pixels from the lower left corner.
bool IsPointerOverUIObject(engine::Vec2 screenPosition);
// Also tells what lies there, topmost first.
bool IsPointerOverUIObject(engine::Vec2 screenPosition, std::vector<engine::SceneObject*>& pointOverUI);
inline bool IsPointerOverUIObject(float x, float y) {
  return IsPointerOverUIObject(engine::Vec2{x, y});
}
// Of a place in the world. Without a camera the main one is asked; raises when there is none.
engine::Vec2 WorldToScreenPosition(engine::Vec3 position, const GameModule::SceneCamera* camera = nullptr);
// In the element's own units; in those of the screen's middle without one.
engine::Vec2 ScreenToGuiPosition(engine::Vec2 screenPoint, const engine::SceneObject* element = nullptr);
inline engine::Vec2 WorldToGUIPosition(engine::Vec3 position, const GameModule::SceneCamera* camera = nullptr,
                                       const engine::SceneObject* element = nullptr) {
  return ScreenToGuiPosition(WorldToScreenPosition(position, camera), element);
}
// The first of this name, depth first; none when there is none.
inline engine::SceneObject* FindChildByName(const engine::SceneObject& parent, std::string_view name) {
  return parent.FindDeep(name);
}
}  // namespace KDMKit

namespace DeviceInfo {
// How long the screen is for its width.
enum class DeviceDPIType { Wide, Normal, Narrow, SuperNarrow, SuperSuperNarrow };
DeviceDPIType CurrentDeviceDpi();
}  // namespace DeviceInfo

}  // namespace KDMTool

namespace UtilsModule::RaycastUtil {
// The panel element that a touch would reach first; none when it reaches none.
engine::SceneObject* UIRaycast(engine::Vec2 screenPos);
inline bool PointerIsOverUI(engine::Vec2 screenPos) {
  return UIRaycast(screenPos) != nullptr;
}
// Whether that element has the tag "Emoji".
bool UIRaycastEmoji(engine::Vec2 screenPos);
}  // namespace UtilsModule::RaycastUtil
