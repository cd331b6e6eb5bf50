#pragma once

#include "game/core/startup/ManagerBase.h"

namespace UIFramework {

// Holds all panels, below one object of the scene.
class UIManager : public ToolModule::ManagerBase<UIManager> {
 public:
  engine::Task<> Init() override {
    panelsParent = engine::SceneObject::Create("UIPanelsRoot");
    InitComplete = true;
    co_return;
  }
  engine::Ref<engine::SceneObject> panelsParent;
  bool InitComplete = false;
};

}  // namespace UIFramework
