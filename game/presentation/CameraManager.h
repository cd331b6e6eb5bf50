#pragma once

#include <vector>

#include "engine/base/Ref.h"
#include "engine/render/Surroundings.h"
#include "game/core/startup/ManagerBase.h"

namespace GameModule {

class CameraBrain;
class SceneCamera;
class SceneVirtualCamera;

// The cameras of the scene and of the panels, and the numbers that all who look at the world share.
class CameraManager : public ToolModule::ManagerBase<CameraManager> {
 public:
  engine::Task<> Init() override { co_return; }

  // None when the scene has none.
  SceneCamera* MainCamera();
  SceneCamera* UICamera();
  // On the main camera.
  CameraBrain* Brain();
  // What lies behind the world that the main camera shows; none without a painter.
  engine::Surroundings* Surroundings();

  // On screens taller than the reference, the visible width stays and more height is seen. Acts once, on the values of
  // the moment.
  void CameraAdaptation();
  void CameraAdaptation(SceneCamera* targetCamera);

  // By how much what is drawn over the world grows with the zoom.
  float GetUIScaleRatio();
  float GetCameraYPosition() const { return 30; }
  float GetBattleCameraOrthoSize() const { return 13; }

  // Lets the main camera go over to the virtual camera on this object, in so many seconds.
  void SwitchToCamera(engine::SceneObject* cameraGo, float blendTime);
  void Clear() { _virtualCameras.clear(); }

 private:
  engine::Ref<SceneCamera> _mainCamera, _uiCamera;
  engine::Ref<CameraBrain> brain_;
  std::vector<engine::Ref<SceneVirtualCamera>> _virtualCameras;
};

}  // namespace GameModule
