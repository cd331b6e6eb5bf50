/*
 * Turns its object against the camera's view direction, not towards the camera's place, so that
 * such objects stand parallel to the picture. The camera is looked up once, when the component
 * starts.
 */
#include "game/presentation/TowardsTheCamera.h"

#include "engine/scene/SceneObject.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"

namespace KDMTool {

void TowardsTheCamera::OnStarted() {
  _camera = GameModule::CameraManager::Instance().MainCamera();
}

void TowardsTheCamera::OnLateTick() {
  if (!_camera) return;
  const engine::Camera view = _camera->View();
  Object().SetRotation(engine::Quat::Look(reversal ? view.Forward() : -view.Forward(), view.Up()));
}

}  // namespace KDMTool
