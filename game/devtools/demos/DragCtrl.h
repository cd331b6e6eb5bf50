// Things that follow the pointer.
#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/SceneObject.h"

namespace GameModule {
class SceneCamera;
}

namespace Wayfinch::Demo {

// One step for each frame in which the pointer is down. The first only takes hold: nothing moves.
class DragCtrl {
 public:
  DragCtrl(engine::SceneObject& target, GameModule::SceneCamera& camera) : _targetTrans(&target), _camera(&camera) {}
  virtual ~DragCtrl() = default;

  void OnMouseInput(bool isDown) { isDown ? OnMouseDrag() : OnMouseUp(); }
  void OnMouseDrag();
  void OnMouseUp() { _isDragging = false; }

 protected:
  // Where the pointer is, on the plane on which the target moves.
  virtual engine::Vec3 PointerPlace() const = 0;
  virtual engine::Vec3 Limited(engine::Vec3 goal) const { return goal; }

  engine::Ref<engine::SceneObject> _targetTrans;
  engine::Ref<GameModule::SceneCamera> _camera;

 private:
  bool _isDragging = false;
  engine::Vec3 _diff, _velocity;
};

// At the same distance from the camera.
class DragOnXYCtrl : public DragCtrl {
 public:
  DragOnXYCtrl(engine::SceneObject& target, GameModule::SceneCamera& camera);
  // From the edges of what the camera sees, in widths of the target: below, above, left, right.
  struct Edges {
    float below, above, left, right;
  };
  void OpenLimit(Edges size);
  // After the camera has moved.
  void ResetLimit() { CalculateBoundary(); }
  bool IsLimit() const { return _isLimit; }

 protected:
  engine::Vec3 PointerPlace() const override;
  engine::Vec3 Limited(engine::Vec3 goal) const override;

 private:
  void CalculateBoundary();

  float _distance;
  bool _isLimit = false;
  Edges _size{};
  float _minX = 0, _maxX = 0, _minY = 0, _maxY = 0;
};

// Over the ground, at the same height.
class DragOnXZCtrl : public DragCtrl {
 public:
  using DragCtrl::DragCtrl;

 protected:
  engine::Vec3 PointerPlace() const override;
};

}  // namespace Wayfinch::Demo
