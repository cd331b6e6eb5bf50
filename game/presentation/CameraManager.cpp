/*
 * Finds the scene's cameras by path when they are first asked for and keeps references, searching
 * again whenever a reference is empty. The brain and the surroundings are both reached through the
 * object of the main camera, so without that camera there are none. Going over to another view
 * moves no camera here: it sets the brain's blend time and then gives the chosen virtual camera
 * the highest priority among those chosen before.
 */
#include "game/presentation/CameraManager.h"

#include <algorithm>
#include <cmath>

#include "engine/base/Quat.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Panels.h"
#include "game/presentation/CameraBrain.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/WorldPainter.h"

namespace GameModule {

using engine::Scene;
using engine::SceneObject;

namespace {

constexpr float kReferenceAspect = 1080.f / 2220.f;

SceneCamera* CameraAt(const char* path) {
  SceneObject* object = Scene::Find(path);
  return object ? object->Get<SceneCamera>() : nullptr;
}

}  // namespace

SceneCamera* CameraManager::MainCamera() {
  if (!_mainCamera) _mainCamera = CameraAt("CameraRoot/Main Camera");
  return _mainCamera.Get();
}

SceneCamera* CameraManager::UICamera() {
  if (!_uiCamera) _uiCamera = CameraAt("Base/UICamera");
  return _uiCamera.Get();
}

CameraBrain* CameraManager::Brain() {
  if (!brain_ && MainCamera()) brain_ = MainCamera()->Object().Get<CameraBrain>();
  return brain_.Get();
}

engine::Surroundings* CameraManager::Surroundings() {
  auto* painter = MainCamera() ? MainCamera()->Object().Get<WorldPainter>() : nullptr;
  return painter ? &painter->surroundings : nullptr;
}

void CameraManager::CameraAdaptation() {
  CameraAdaptation(MainCamera());
}

// A screen of 1080 by 2400 has an aspect of 0.45 against the reference's 0.486, so the view grows
// by 1.081 and an orthographic size of 13 becomes about 14.05. A second call would multiply again.
void CameraManager::CameraAdaptation(SceneCamera* targetCamera) {
  const engine::Vec2 screen = engine::Panels::ScreenPixels();
  const float aspect = screen.x / screen.y;
  // Written as a negation so that a screen of zero by zero, whose aspect is not a number, also
  // leaves the camera as it is.
  if (!targetCamera || !(aspect > 0) || aspect >= kReferenceAspect) return;
  const float grow = kReferenceAspect / aspect;
  if (targetCamera->orthographic) {
    targetCamera->orthographicSize *= grow;
  } else {
    // The seen height goes with the tangent of half the angle, not with the angle, so the tangent
    // is scaled: 60 degrees grown by 1.081 become about 63.9, not 64.9.
    const float half = targetCamera->fieldOfView / 2 * engine::kDegrees;
    targetCamera->fieldOfView = 2 * std::atan(std::tan(half) * grow) / engine::kDegrees;
  }
}

// At the battle's size of 13 this is 1; zoomed in to 6 it is about 2.17.
float CameraManager::GetUIScaleRatio() {
  const SceneCamera* camera = MainCamera();
  return camera && camera->orthographicSize > 0 ? GetBattleCameraOrthoSize() / camera->orthographicSize : 1;
}

void CameraManager::SwitchToCamera(SceneObject* cameraGo, float blendTime) {
  if (CameraBrain* brain = Brain()) brain->SetBlendTime(blendTime);
  auto* chosen = cameraGo ? cameraGo->Get<SceneVirtualCamera>() : nullptr;
  if (!chosen) return;
  // Cameras that have ended must go first, since the loop below writes through each reference.
  std::erase_if(_virtualCameras, [](const auto& camera) { return !camera; });
  if (std::find(_virtualCameras.begin(), _virtualCameras.end(), chosen) == _virtualCameras.end()) {
    _virtualCameras.push_back(chosen);
  }
  // A virtual camera that was never passed to this method keeps its own priority and may still
  // outrank 20.
  for (const auto& camera : _virtualCameras) camera->priority = 0;
  chosen->priority = 20;
}

}  // namespace GameModule
