/*
 * Makes a change to an effect and keeps the function that undoes it. Apply undoes the last change
 * before it makes the next, so changes do not pile up; errors thrown by either function are logged
 * and go no further.
 */
#include "game/presentation/LoopEffectRuntimeOverrideHandler.h"

#include "engine/base/Log.h"
#include "engine/scene/SceneObject.h"

namespace AssetsModule {

void LoopEffectRuntimeOverrideHandler::Apply(const LoopEffectRuntimeOverride& runtimeOverride) {
  RestoreNow();
  if (!runtimeOverride) return;
  try {
    SetRestoreAction(runtimeOverride(Object()));
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("ShowLoopEffect runtimeOverride invoke error: ") + error.what(), Object().Path());
  }
}

void LoopEffectRuntimeOverrideHandler::RestoreNow() {
  // Taken out before it runs, so that a second call, even one from within restore, finds nothing
  // to undo.
  const auto restore = std::exchange(_restoreAction, {});
  if (!restore) return;
  try {
    restore();
  } catch (const std::exception& error) {
    engine::Log::Error(std::string("LoopEffectRuntimeOverride restore error: ") + error.what(), Object().Path());
  }
}

}  // namespace AssetsModule
