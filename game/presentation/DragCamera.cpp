/*
 * Turns the pointer, the wheel and pushes at the screen's edge into places for the view's object.
 * Dragging and zooming compare points on the ground under the main camera, and clamped moves are
 * cut to the bounds before the common height is set. Zooming ends a running drag, so both share
 * the drag flag. Events keep two further flags about the tower panel up to date for derived
 * classes.
 */
#include "game/presentation/DragCamera.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/input/Input.h"
#include "engine/render/Quality.h"
#include "engine/scene/SceneObject.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/UITool.h"

namespace GameModule {

using engine::Input;
using engine::Vec3;
using StrConstants::Events;

namespace {

Vec3 GroundUnder(const engine::Camera& camera, engine::Vec2 pixel) {
  Vec3 ground;
  MeetPlane(camera.ScreenRay(pixel), 0, ground);
  return ground;
}

}  // namespace

void DragCamera::Listen() {
  // Slower on machines that show fewer frames.
  moveSpeed_ *= static_cast<float>(engine::Quality::Shared().frameRate) / 60;
  auto& events = EventModule::EventManager::Instance();
  events.StartListening("OnUpgradeMainTowerPanelChangeActive", this, &DragCamera::OnUpgradeMainTowerPanelChangeActive);
  events.StartListening(Events::UpgradeMainTowerPanelBeginDoAni, this,
                        [this] { _isUpgradeMainTowerPanelDoAniIng = true; });
  events.StartListening(Events::UpgradeMainTowerPanelDoAniEnd, this,
                        [this] { _isUpgradeMainTowerPanelDoAniIng = false; });
}

bool DragCamera::Zoom(GenealogyTransCtrl& zoom) {
  // Taken before the zoom reads its input, because that may already change the view's size.
  const float before = ViewSize();
  isZoomIng = zoom.ToUpdate();
  if (!isZoomIng) return false;
  _isDragging = false;
  const SceneCamera* seen = CameraManager::Instance().MainCamera();
  if (seen && Input::Wheel().y != 0 && ViewSize() != before) {
    const engine::Camera camera = seen->View();
    // How far the pointer's ground point lies from that of the screen's centre. With 5 units at
    // camera size 10, a view that shrinks from 12 to 10 moves the object by 5 * 2 / 10 = 1 unit
    // towards the pointer. At the bounds the clamping wins and the point slips.
    const Vec3 aside = GroundUnder(camera, Input::PointerPosition()) - GroundUnder(camera, camera.pixels / 2);
    SetPlace(Clamped(Object().Position() + aside * ((before - ViewSize()) / camera.size)));
  }
  return true;
}

float DragCamera::Drag(bool mayBeginLate, bool clamped) {
  const SceneCamera* camera = CameraManager::Instance().MainCamera();
  if (!camera) return 0;
  const Vec3 under = GroundUnder(camera->View(), Input::PointerPosition());
  // The late start is tried again in each held frame, so a finger that went down on a panel begins
  // to drag once it leaves it, and one left over from a pinch can go on.
  const bool begins = Input::PointerPressed() || (mayBeginLate && Input::PointerHeld() && !_isDragging);
  if (begins) {
    // Whatever became of the last drag: one that begins on a panel is none.
    _isDragging = !ToolModule::UITool::IsPointerOver();
    _mouseMoveBegin = under;
  } else if (Input::PointerHeld() && _isDragging) {
    // The starting point is not updated, since the camera moves with the object: if the drag began
    // at x = 2 and the finger is now over x = 5, a step of -3 brings 2 back under it. The length
    // returned is that of this step, even where the bounds shorten the move.
    const Vec3 step = _mouseMoveBegin - under, place = Object().Position() + step;
    SetPlace(clamped ? Clamped(place) : place);
    return step.Length();
  } else if (Input::PointerReleased()) {
    _isDragging = false;
  }
  return 0;
}

void DragCamera::SetPlace(Vec3 position) {
  Object().SetPosition({position.x, CameraManager::Instance().GetCameraYPosition(), position.z});
}

// The lower bound is applied last, so it wins if the bounds ever cross.
Vec3 DragCamera::Clamped(Vec3 position) const {
  return {std::max(std::min(position.x, bounds_.mapMaxX), bounds_.mapMinX), position.y,
          std::max(std::min(position.z, bounds_.mapMaxZ), bounds_.mapMinZ)};
}

void DragCamera::MoveByEdgeDirection(engine::Vec2 edgeDir, float speedMultiplier) {
  // Leaves out directions shorter than 0.01, which have no useful heading to normalise. The
  // direction's length does not affect the speed, and a negative multiplier counts as 0.
  if (edgeDir.SquaredLength() <= 0.0001f) return;
  const engine::Vec2 step =
      edgeDir.Normalised() * (std::max(0.f, speedMultiplier) * moveSpeed_ * engine::Clock::DeltaTime());
  SetPlace(Clamped(Object().Position() + Vec3{step.x, 0, step.y}));
}

}  // namespace GameModule
