// What a preview of a unit's animations shows: its clips, further things beside it, and the effects that go with them.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/json/Record.h"
#include "engine/scene/SceneObject.h"

namespace ToolModule {

struct RoleAnimationPreviewConstants {
  // The main unit among the targets, and the object below which a preview is built.
  static constexpr std::string_view MainPreviewTargetId = "__main__",
                                    ScenePreviewRootName = "__RoleAnimationPreviewRoot";
};

struct PreviewVector {
  RECORD(PreviewVector);
  STORED(x, float) = 0;
  STORED(y, float) = 0;
  STORED(z, float) = 0;
};

// Something else that stands in the preview; with an id, what the scene already has.
struct RoleAnimationPreviewObjectConfig {
  RECORD(RoleAnimationPreviewObjectConfig);
  STORED_TEXTS(objectId, displayName, previewObject, sceneObjectGlobalId);
  STORED(localPosition, PreviewVector);
  STORED(localEulerAngles, PreviewVector);
  STORED(localScale, PreviewVector){1, 1, 1};
};

// A clip that another target plays at the same time.
struct RoleAnimationLinkedClipConfig {
  RECORD(RoleAnimationLinkedClipConfig);
  STORED_TEXTS(targetId, clip, clipName);
};

struct RoleAnimationEffectItem {
  RECORD(RoleAnimationEffectItem);
  // The key of an effect.
  STORED(effectPrefab, std::string);
  STORED(delaySeconds, float) = 0;
  STORED_TEXTS(attachTargetId, attachPath);
  STORED(followAttachTransform, bool) = true;
  STORED(positionUseEasing, bool) = false;
  STORED(positionStartValue, PreviewVector);
  STORED(positionDuration, float) = 0;
  STORED(localPosition, PreviewVector);
  STORED(rotationUseEasing, bool) = false;
  STORED(rotationStartValue, PreviewVector);
  STORED(rotationDuration, float) = 0;
  STORED(localEulerAngles, PreviewVector);
  STORED(scaleUseEasing, bool) = false;
  STORED(scaleStartValue, PreviewVector){1, 1, 1};
  STORED(scaleDuration, float) = 0;
  STORED(localScale, PreviewVector){1, 1, 1};
  STORED(moveAfterSpawn, bool) = false;
  STORED(useLocalDirection, bool) = true;
  STORED(moveDirection, PreviewVector){0, 0, 1};
  STORED(moveSpeed, float) = 0;
  STORED(displaySeconds, float) = 5;
  // As older settings name it.
  void TakeLifetime(float seconds) { displaySeconds = seconds; }
  ONLY_READ("previewLifetime", TakeLifetime, float);
};

struct RoleAnimationClipEffectConfig {
  RECORD(RoleAnimationClipEffectConfig);
  // The target's path is that of the animated object below it.
  STORED_TEXTS(clip, clipName, clipTargetPath, displayName);
  STORED(loopPreview, bool) = true;
  STORED(linkedClips, std::vector<RoleAnimationLinkedClipConfig>);
  STORED(effectItems, std::vector<RoleAnimationEffectItem>);
};

struct RoleAnimationEffectConfig {
  RECORD(RoleAnimationEffectConfig);
  // The key of a unit's figure.
  STORED(roleModel, std::string);
  STORED(extraPreviewObjects, std::vector<RoleAnimationPreviewObjectConfig>);
  STORED(clipConfigs, std::vector<RoleAnimationClipEffectConfig>);
};

struct RoleAnimationPreviewTargetBinding {
  std::string targetId, displayName;
  engine::Ref<engine::SceneObject> targetRoot;
};

// On the root of a running preview.
struct RoleAnimationPreviewInstance : engine::Component {
  RoleAnimationEffectConfig config;
  engine::Ref<engine::SceneObject> mainRoot;
  std::vector<RoleAnimationPreviewTargetBinding> targetBindings;

  // An empty id stands for the main unit. Of two targets with one id the first counts; null for an unknown one.
  engine::SceneObject* GetTargetRoot(std::string_view targetId) const;
};

}  // namespace ToolModule
