#include "game/core/startup/ManagerBase.h"

#include "engine/scene/Scene.h"
#include "game/core/startup/GameLauncher.h"

namespace ToolModule {

void ParentUnderLauncher(engine::SceneObject& manager) {
  if (auto* launcher = engine::Scene::FindFirst<CoreModule::GameLauncher>()) manager.SetParent(&launcher->Object());
}

}  // namespace ToolModule
