#pragma once

#include <memory>

#include "engine/base/Ref.h"
#include "game/presentation/DragCamera.h"

namespace GameModule {

class SceneVirtualCamera;

// Moves the view of the main city. It sits on a rig with a virtual camera below, which the main camera follows while
// the rig is active, and keeps the visible ground within the city.
class CameraControllerMoveBehaviour final : public DragCamera {
 public:
  CameraControllerMoveBehaviour();

  engine::Vec3 GetCameraPosition() const;
  void SetCameraPosition(engine::Vec3 position);
  // Half the height that is seen; 0 without a virtual camera.
  float GetCameraSize() const;
  void SetCameraSize(float size);
  // After a change of the zoom: anew where the view may stand, and there it goes.
  void ConstrainCameraPosition();

  void OnCreated() override;
  void OnStarted() override;
  void OnLateTick() override;

 private:
  float ViewSize() const override { return GetCameraSize(); }
  void OnScaleValueChange(float ratio);

  std::unique_ptr<GenealogyTransCtrl> zoom_;
  engine::Ref<SceneVirtualCamera> lens_;
};

}  // namespace GameModule
