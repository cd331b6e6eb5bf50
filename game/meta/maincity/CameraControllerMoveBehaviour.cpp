#include "game/meta/maincity/CameraControllerMoveBehaviour.h"

#include "engine/scene/SceneObject.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/meta/maincity/HomelLandCtrlNew.h"
#include "game/presentation/CameraBrain.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneTemplates.h"

namespace GameModule {

using engine::SceneObject;

namespace {

// Half the height of view, from the widest to the closest.
constexpr float kWidest = 25, kClosest = 6;
// Of the main camera's own.
constexpr float kFirstRatio = 12.f / 19;
// The ground that may be seen, from its middle line to its sides, and from its lower to its upper edge.
constexpr float kSide = 30, kLower = -33, kUpper = 30;
// How far the view must be moved until the city takes it for more than a tap.
constexpr float kLeastMove = 0.05f;

const AssetsModule::SceneTemplates::Trait trait("camera", [](SceneObject& root, const engine::Asset&) {
  SceneObject* lens = SceneObject::Create("Virtual Camera", &root);
  lens->SetLocalEuler({60, 0, 0});
  lens->Add<SceneVirtualCamera>();
  root.SetLocalPosition({0, 30, -18});
  root.Add<CameraControllerMoveBehaviour>();
});

}  // namespace

CameraControllerMoveBehaviour::CameraControllerMoveBehaviour() : DragCamera({27, -27, 12, -33}, 30) {}

void CameraControllerMoveBehaviour::OnCreated() {
  Listen();
  zoom_ = std::make_unique<GenealogyTransCtrl>([this](float ratio) { OnScaleValueChange(ratio); });
  zoom_->UpdateCurrentScaleRatio(kFirstRatio);
  lens_ = Object().GetBelow<SceneVirtualCamera>(true);
}

void CameraControllerMoveBehaviour::OnStarted() {
  ConstrainCameraPosition();
}

engine::Vec3 CameraControllerMoveBehaviour::GetCameraPosition() const {
  return Object().Position();
}
void CameraControllerMoveBehaviour::SetCameraPosition(engine::Vec3 position) {
  Object().SetPosition(position);
}

float CameraControllerMoveBehaviour::GetCameraSize() const {
  return lens_ ? lens_->orthographicSize : 0;
}

void CameraControllerMoveBehaviour::SetCameraSize(float size) {
  if (!lens_) return;
  lens_->orthographicSize = size;
  // The next pinch goes on from here.
  zoom_->UpdateCurrentScaleRatio(engine::Clamp01((kWidest - size) / (kWidest - kClosest)));
  ConstrainCameraPosition();
}

void CameraControllerMoveBehaviour::OnScaleValueChange(float ratio) {
  zoom_->UpdateCurrentScaleRatio(ratio);
  if (lens_) lens_->orthographicSize = engine::Lerp(kWidest, kClosest, ratio);
  ConstrainCameraPosition();
}

void CameraControllerMoveBehaviour::ConstrainCameraPosition() {
  if (!lens_) return;
  const float size = lens_->orthographicSize, across = size * lens_->Aspect(),
              height = CameraManager::Instance().GetCameraYPosition();
  // Seen at 60 degrees from this height.
  bounds_ = {kSide - across, across - kSide, kUpper - size / 0.8660254f - height * 0.57735026f,
             kLower - (height - 2 * size) / 1.7320509f};
  // A wide window may see more than there is: then the city's middle stays in its middle.
  const auto keepOrder = [](float& least, float& most) {
    if (least > most) least = most = (least + most) / 2;
  };
  keepOrder(bounds_.mapMinX, bounds_.mapMaxX);
  keepOrder(bounds_.mapMinZ, bounds_.mapMaxZ);
  Object().SetPosition(Clamped(Object().Position()));
}

void CameraControllerMoveBehaviour::OnLateTick() {
  isZoomIng = false;
  if ((!CoreGameManager::Gaming && !upgradeTowerIsShow) || _isUpgradeMainTowerPanelDoAniIng) {
    _isDragging = false;
    return;
  }
  if (Zoom(*zoom_)) return;
  if (Drag(false, upgradeTowerIsShow) > kLeastMove) HomelLandCtrlNew::Instance().BattleEventAnim(true);
}

}  // namespace GameModule
