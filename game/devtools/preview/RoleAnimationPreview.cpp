/*
 * Sets up the record tables for the preview's settings and finds the object that a target id
 * stands for.
 */
#include "game/devtools/preview/RoleAnimationPreview.h"

#include <algorithm>

namespace ToolModule {

RECORD_TABLES(PreviewVector, RoleAnimationPreviewObjectConfig, RoleAnimationLinkedClipConfig, RoleAnimationEffectItem,
              RoleAnimationClipEffectConfig, RoleAnimationEffectConfig);

engine::SceneObject* RoleAnimationPreviewInstance::GetTargetRoot(std::string_view targetId) const {
  // Tested before the bindings, so one that carries the main id itself is never reached.
  if (targetId.empty() || targetId == RoleAnimationPreviewConstants::MainPreviewTargetId) return mainRoot.Get();
  const auto found = std::ranges::find(targetBindings, targetId, &RoleAnimationPreviewTargetBinding::targetId);
  return found == targetBindings.end() ? nullptr : found->targetRoot.Get();
}

}  // namespace ToolModule
