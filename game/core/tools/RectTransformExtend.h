#pragma once

#include "engine/scene/SceneObject.h"

// Keeps panels on the part of the screen that is surely seen: on a desktop, all of the window.
namespace ToolModule::RectTransformExtend {

// The element covers the whole safe area.
void FullSafeArea(engine::SceneObject& element);
// An element that hangs on an edge keeps at least this distance from it; it only ever moves inwards.
void AlignToSafeArea(engine::SceneObject& element, engine::Vec2 safeAreaPadding);

}  // namespace ToolModule::RectTransformExtend
