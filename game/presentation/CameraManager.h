#pragma once

#include "game/core/startup/ManagerBase.h"

namespace GameModule {

// The cameras of the scene and of the panels.
class CameraManager : public ToolModule::ManagerBase<CameraManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // Fits the cameras to the screen's shape.
  void CameraAdaptation() {}
};

}  // namespace GameModule
