/*
 * Moves a real camera by blending the virtual ones that are enabled. These enlist themselves in a
 * list shared by the whole file, and the brain reads their poses on its late tick and writes the
 * blended view back to its own object.
 */
#include "game/presentation/CameraBrain.h"

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Panels.h"
#include "game/presentation/SceneCamera.h"

namespace GameModule {
namespace {

// Plain pointers that own nothing; each is valid because its camera leaves the list when disabled.
std::vector<SceneVirtualCamera*> cameras;

}  // namespace

void SceneVirtualCamera::OnEnabled() {
  cameras.push_back(this);
}

void SceneVirtualCamera::OnDisabled() {
  std::erase(cameras, this);
}

float SceneVirtualCamera::Aspect() const {
  const engine::Vec2 screen = engine::Panels::ScreenPixels();
  return screen.x / screen.y;
}

// Refreshes and returns the same member on every call, so the pointers gathered in OnLateTick stay
// good while their cameras live.
const engine::VirtualCamera& SceneVirtualCamera::Pose() {
  pose_.position = Object().Position();
  pose_.rotation = Object().Rotation();
  pose_.size = orthographicSize;
  pose_.fieldOfView = fieldOfView;
  pose_.priority = priority;
  return pose_;
}

void CameraBrain::OnLateTick() {
  auto* camera = Object().Get<SceneCamera>();
  // With no virtual camera enabled the view stays where it was.
  if (!camera || cameras.empty()) return;
  std::vector<const engine::VirtualCamera*> poses;
  for (SceneVirtualCamera* one : cameras) poses.push_back(&one->Pose());
  engine::Camera view = camera->View();
  blend_.Update(poses, engine::Clock::DeltaTime(), view);
  Object().SetPosition(view.position);
  Object().SetRotation(view.rotation);
  camera->orthographicSize = view.size;
  camera->fieldOfView = view.fieldOfView;
}

}  // namespace GameModule
