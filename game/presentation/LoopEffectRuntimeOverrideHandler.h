#pragma once

#include <functional>

#include "engine/scene/Component.h"

namespace AssetsModule {

// Changes one use of a pooled effect, and returns what undoes the change, or nothing.
using LoopEffectRuntimeOverride = std::function<std::function<void()>(engine::SceneObject& effectGo)>;

// On a looping effect: undoes the change of its present use when it returns to its pool.
class LoopEffectRuntimeOverrideHandler : public engine::Component {
 public:
  // Undoes the last change and makes this one.
  void Apply(const LoopEffectRuntimeOverride& runtimeOverride);
  void SetRestoreAction(std::function<void()> restoreAction) { _restoreAction = std::move(restoreAction); }
  void RestoreNow();

  void OnDisabled() override { RestoreNow(); }

 private:
  std::function<void()> _restoreAction;
};

}  // namespace AssetsModule
