/*
 * Moves a manager below the first ManagersRoot found, or leaves it in place.
 */
#include "game/core/startup/ManagerBase.h"

#include "engine/scene/Scene.h"

namespace ToolModule {

void ParentUnderLauncher(engine::SceneObject& manager) {
  if (auto* launcher = engine::Scene::FindFirst<ManagersRoot>()) manager.SetParent(&launcher->Object());
}

}  // namespace ToolModule
