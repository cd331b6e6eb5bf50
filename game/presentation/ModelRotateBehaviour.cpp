/*
 * Turns a model about the upright axis while a press that began on it is held. The press is tested
 * with a ray from the panels' camera against the HitArea; after that the pointer may leave the
 * model and still turn it.
 */
#include "game/presentation/ModelRotateBehaviour.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneObject.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/HitArea.h"
#include "game/presentation/SceneCamera.h"

using engine::Input;

namespace GameModule {

bool ModelRotateBehaviour::isRotateSelf() const {
  static constexpr std::string_view ids[]{"1008", "1009", "1024", "1026", "1025", "1015", "1014", "1001"};
  return std::find(std::begin(ids), std::end(ids), _id) != std::end(ids);
}

void ModelRotateBehaviour::OnTick() {
  const engine::Vec2 pointer = Input::PointerPosition();
  if (Input::PointerPressed()) {
    const SceneCamera* camera = CameraManager::Instance().UICamera();
    if (camera && CastRay(camera->View().ScreenRay(pointer), 100).object == &Object()) {
      isRotating = true;
      initialMousePosition = pointer;
    }
  }
  // Asked before turning, so the frame of the release adds no turn.
  if (Input::PointerReleased()) {
    isRotating = false;
  } else if (isRotating) {
    // The way since the last frame, as the start moves along below: 10 pixels to the left in a
    // frame of 0.02 seconds turn it by 100 * 10 * 0.02 = 20 degrees.
    const float degrees = rotationSpeed * (initialMousePosition.x - pointer.x) * engine::Clock::DeltaTime();
    Object().Rotate({0, 1, 0}, degrees, isRotateSelf());
    initialMousePosition = pointer;
  }
}

}  // namespace GameModule
