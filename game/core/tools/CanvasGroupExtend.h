/*
 * Shows or hides a canvas group by setting its alpha and its blocking of touches together, and
 * reads the state back from the alpha alone.
 */
#pragma once

#include "engine/ui/Canvas.h"

namespace ToolModule::CanvasGroupExtend {

// Shown, or neither seen nor touched.
inline void SetActive(engine::CanvasGroup& group, bool isActive) {
  group.SetAlpha(isActive ? 1 : 0);
  group.SetBlocksTouches(isActive);
}
inline void ShowCanvasGroup(engine::CanvasGroup& group) {
  SetActive(group, true);
}
inline void HideCanvasGroup(engine::CanvasGroup& group) {
  SetActive(group, false);
}
inline bool IsActive(const engine::CanvasGroup& group) {
  // A group that has all but faded out already counts as hidden.
  return group.Alpha() > 0.01f;
}

}  // namespace ToolModule::CanvasGroupExtend
