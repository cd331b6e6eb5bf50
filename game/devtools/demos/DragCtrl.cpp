/*
 * Makes a scene object follow the pointer while it is held, and sets up a small scene to try it.
 * In each frame of a drag after the first, PointerPlace turns the pixel into a point in the world,
 * Limited may hold back the goal, and the object eases towards what is left. In the scene two
 * figures load independently; the dragged one finds the other by name and triggers an event when
 * it comes near.
 */
#include "game/devtools/demos/DragCtrl.h"

#include <algorithm>

#include "engine/base/Clock.h"
#include "engine/base/Motion.h"
#include "engine/input/Input.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Panels.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/startup/EventManager.h"
#include "game/data/DataManager.h"
#include "game/devtools/tools/DeveloperScenes.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/HitArea.h"
#include "game/presentation/SceneCamera.h"

namespace Wayfinch::Demo {

using engine::Input;
using engine::SceneObject;
using engine::Vec2;
using engine::Vec3;

void DragCtrl::OnMouseDrag() {
  constexpr float kSmooth = 0.05f;
  if (!_targetTrans || !_camera) return;
  const Vec3 pointer = PointerPlace(), place = _targetTrans->Position();
  if (!std::exchange(_isDragging, true)) {
    _diff = place - pointer;
    return;
  }
  // Taken at 5 with the pointer at 4, the target has a _diff of 1, so a pointer at 7 asks for 8.
  // If a limit holds that at 6, _diff becomes -1, and a pointer back at 6.5 asks for 5.5.
  const Vec3 goal = Limited(pointer + _diff);
  // At an edge it turns back as soon as the pointer does.
  _diff = goal - pointer;
  _targetTrans->SetPosition(engine::SmoothDamp(place, goal, _velocity, kSmooth, engine::Clock::DeltaTime()));
}

DragOnXYCtrl::DragOnXYCtrl(SceneObject& target, GameModule::SceneCamera& camera)
    : DragCtrl(target, camera), _distance(camera.WorldToScreenPoint(target.Position()).z) {}

Vec3 DragOnXYCtrl::PointerPlace() const {
  const Vec2 pixel = Input::PointerPosition();
  return _camera->ScreenToWorldPoint(Vec3{pixel.x, pixel.y, _distance});
}

void DragOnXYCtrl::OpenLimit(Edges size) {
  _size = size;
  _isLimit = true;
  CalculateBoundary();
}

void DragOnXYCtrl::CalculateBoundary() {
  const Vec2 screen = engine::Panels::ScreenPixels();
  const Vec3 low = _camera->ScreenToWorldPoint(Vec3{}), high = _camera->ScreenToWorldPoint(Vec3{screen.x, screen.y, 0});
  const float scale = _targetTrans->LocalScale().x;
  _minX = _size.left * scale - low.x;
  _maxX = _size.right * scale - high.x;
  _minY = _size.below * scale - low.y;
  _maxY = _size.above * scale - high.y;
}

Vec3 DragOnXYCtrl::Limited(Vec3 goal) const {
  if (!_isLimit) return goal;
  return {std::min(std::max(goal.x, _minX), _maxX), std::min(std::max(goal.y, _minY), _maxY), goal.z};
}

Vec3 DragOnXZCtrl::PointerPlace() const {
  const engine::Ray ray = _camera->View().ScreenRay(Input::PointerPosition());
  const Vec3 place = _targetTrans->Position();
  // A view along the ground never meets it.
  if (ray.direction.y == 0) return place;
  // From a height of 10 with a direction of -0.5 in y, the plane at 0 is (0 - 10) / -0.5 = 20
  // steps along the ray.
  return ray.origin + ray.direction * ((place.y - ray.origin.y) / ray.direction.y);
}

namespace {

// Follows the finger that went down on it, and tells when it has reached the end.
class TutorialDemoDrag : public engine::Component {
 public:
  bool isTarget = false;

  void OnStarted() override {
    if (auto* camera = GameModule::CameraManager::Instance().MainCamera()) _dragOnXZ.emplace(Object(), *camera);
  }
  void OnTick() override {
    if (!_dragOnXZ) return;
    // Tested in the frame of the press alone, so a finger that outruns the figure does not lose
    // it.
    if (Input::PointerPressed()) held_ = Hit(&Object());
    if (Input::PointerReleased()) held_ = false;
    // Called while nothing is held too: that ends the drag, and the next press measures a new gap.
    _dragOnXZ->OnMouseInput(held_);
    constexpr float kTouching = 1;
    const SceneObject* end = engine::Scene::Find("TestDragEnd");
    const bool touches = end && (end->Position() - Object().Position()).Length() < kTouching;
    // touched_ lets the event through in the frame of arrival and not while the two stay together.
    // Moving away clears it below, so a return counts again.
    if (touches && !std::exchange(touched_, touches) && isTarget) {
      EventModule::EventManager::Instance().TriggerEvent("WayfinchDemo1005End");
    }
    touched_ = touches;
  }

 private:
  static bool Hit(const SceneObject* object) {
    constexpr float kFar = 1000;
    auto* camera = GameModule::CameraManager::Instance().MainCamera();
    const auto hit = GameModule::CastRay(camera->View().ScreenRay(Input::PointerPosition()), kFar);
    return hit && hit.object.Get() == object;
  }

  std::optional<DragOnXZCtrl> _dragOnXZ;
  bool held_ = false, touched_ = false;
};

// The strings come by value, because the task may go on after the caller has returned.
engine::Task<> Place(std::string roleId, std::string name, Vec3 place, bool isDragged) {
  const auto* row = DataModule::DataManager::GlobalInfo->roleInfos.Find(roleId);
  const auto figure = co_await GameModule::CoreGameManager::LoadRoleAssets(row, !isDragged);
  if (!figure) co_return;
  SceneObject* object = SceneObject::Create(name);
  object->SetPosition(place);
  figure->Instantiate(object);
  if (!isDragged) co_return;
  object->Add<GameModule::HitArea>(GameModule::HitArea::Shape::Box, Vec2{2, 2}, 2.f);
  object->Add<TutorialDemoDrag>()->isTarget = true;
}

const GameModule::DeveloperScenes::Entry demo("DragDemo", [] {
  if (auto set = GameModule::DeveloperScenes::SetStage(); !set) return set;
  Place("1003", "TestDrag", {-3, 0, -3}, true).Forget();
  // The name is what OnTick looks for; until this figure has loaded, nothing counts as touched.
  Place("1005", "TestDragEnd", {3, 0, 3}, false).Forget();
  return engine::Result<>();
});

}  // namespace
}  // namespace Wayfinch::Demo
