#pragma once

#include "engine/base/Vec.h"
#include "engine/scene/Component.h"
#include "engine/task/Task.h"
#include "game/presentation/GenealogyTransCtrl.h"

namespace GameModule {

// A view that the player drags over the ground with one finger, within bounds, and zooms with two or with the wheel.
// Its object stands at the height of all cameras.
class DragCamera : public engine::Component {
 public:
  // Where the camera may stand.
  struct Bounds {
    float mapMaxX, mapMinX, mapMaxZ, mapMinZ;
  };
  const Bounds& MapBounds() const { return bounds_; }

  // Each frame while something is dragged to the screen's edge.
  void MoveByEdgeDirection(engine::Vec2 edgeDir, float speedMultiplier);

  // For tutorials in battles. Unless the point is seen near the middle of the screen; the ratio is one of the screen's
  // shorter side.
  virtual engine::Task<> FocusOnWorldPointIfFarAsync(engine::Vec3 worldPoint, float minScreenDistanceRatio,
                                                     float duration) {
    co_return;
  }

  // Two fingers held the view in this frame.
  bool isZoomIng = false;

 protected:
  // The speed in units a second at 60 frames a second.
  DragCamera(Bounds bounds, float moveSpeed) : bounds_(bounds), moveSpeed_(moveSpeed) {}

  // Once the game's frame rate is known. The city's panel and the tile events tell who owns the view.
  void Listen();
  // Ends the drag while the player zooms, and tells whether he does. The wheel keeps what lies under the mouse there.
  bool Zoom(GenealogyTransCtrl& zoom);
  // Half the height that is seen.
  virtual float ViewSize() const = 0;
  // One frame of the finger; the ground under it stays under it. Returns how far it has been moved in this frame.
  // A drag begins where the finger goes down or, when it may begin late, as soon as no panel lies under it.
  float Drag(bool mayBeginLate, bool clamped);

  // At the height of all cameras.
  void SetPlace(engine::Vec3 position);
  engine::Vec3 Clamped(engine::Vec3 position) const;

  Bounds bounds_;
  bool _isDragging = false;
  bool upgradeTowerIsShow = false, _isUpgradeMainTowerPanelDoAniIng = false;

 private:
  void OnUpgradeMainTowerPanelChangeActive(bool active) { upgradeTowerIsShow = active; }

  float moveSpeed_;
  engine::Vec3 _mouseMoveBegin;
};

}  // namespace GameModule
