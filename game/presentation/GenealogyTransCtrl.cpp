/*
 * Turns wheel steps and the changing distance of two fingers into a zoom ratio from 0 to 1 and
 * hands it to a callback. The default callback stores the ratio and sets the main camera's size; a
 * custom one has to store it itself, or the next step starts from the old ratio.
 */
#include "game/presentation/GenealogyTransCtrl.h"

#include "engine/input/Input.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"

namespace GameModule {

using engine::Input;

namespace {

constexpr float kClosest = 6;
constexpr float kWheelStep = 0.1f;

}  // namespace

GenealogyTransCtrl::GenealogyTransCtrl(ScaleChange onScaleChange) : onScaleChange_(std::move(onScaleChange)) {
  if (!onScaleChange_) {
    onScaleChange_ = [this](float ratio) {
      ratio_ = ratio;
      OnScaleValueChange(ratio);
    };
  }
  // Sets the main camera to the widest view even when a custom callback was given.
  OnScaleValueChange(0);
}

void GenealogyTransCtrl::OnScaleValueChange(float ratio) {
  CameraManager& cameras = CameraManager::Instance();
  SceneCamera* camera = cameras.MainCamera();
  // Ratio 0 gives 13, 0.5 gives 9.5 and 1 gives 6.
  if (camera) camera->orthographicSize = engine::Lerp(cameras.GetBattleCameraOrthoSize(), kClosest, ratio);
}

bool GenealogyTransCtrl::ToUpdate() {
  if (const float steps = Input::Wheel().y; steps != 0) {
    AddScaleRatio(steps * kWheelStep);
    return true;
  }
  const auto touches = Input::Touches();
  if (touches.size() != 2) {
    // Forgets the distance, so the next pair of fingers is not compared with the last.
    distance_ = 0;
    return false;
  }
  const float distance = Distance(touches[0].position, touches[1].position);
  const auto is = [&](Input::Phase phase) { return touches[0].phase == phase || touches[1].phase == phase; };
  // Fingers that were never measured, or lay on one point, begin anew.
  if (!is(Input::Phase::Began) && distance_ > 0 && is(Input::Phase::Moved)) {
    // Half the relative change: fingers going from 200 to 240 pixels apart add (1.2 - 1) * 0.5 =
    // 0.1.
    AddScaleRatio((distance / distance_ - 1) * 0.5f);
  }
  distance_ = distance;
  return true;
}

}  // namespace GameModule
