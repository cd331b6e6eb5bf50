#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/presentation/GenealogyTransCtrl.h"

namespace GameModule {

class SceneCamera;

// Moves the main camera in battles: the player drags the board and pinches to zoom, within the map's bounds; between
// that, scripted moves own the camera.
class CameraMoveBehaviour final : public engine::Component {
 public:
  // Where the camera may stand.
  struct Bounds {
    float mapMaxX = 10, mapMinX = -10, mapMaxZ = 10, mapMinZ = -45;
  };

  // For the battle that begins. A training battle may have narrower ones until an event widens them again.
  void SetMap(float maxX, float minX, float maxZ, float minZ);
  void SetCameraBeginPos(int orthoEndSize, int rotateEndNum);
  // To the player's main tower, at once or half a second later.
  engine::Task<> DoPullInAni(bool useAwait);
  // Looks at the whole board, at the end of a battle.
  void DoAnimation(int orthoEndSize, int rotateEndNum);
  // Unless the point is seen near the middle of the screen; the ratio is one of the screen's shorter side.
  engine::Task<> FocusOnWorldPointIfFarAsync(engine::Vec3 worldPoint, float minScreenDistanceRatio, float duration);
  // Each frame while something is dragged to the screen's edge.
  void MoveByEdgeDirection(engine::Vec2 edgeDir, float speedMultiplier);
  void SetExternalDragLock(bool isLocked);
  // Between battles.
  void CameraResert();
  void CameraPosResert() { SetPlace({bornPosition_.x, 0, bornPosition_.z}); }

  const Bounds& MapBounds() const { return bounds_; }
  // Two fingers held the view in this frame.
  bool isZoomIng = false;

  void OnCreated() override;
  void OnLateTick() override;

 private:
  engine::Task<> Begin();
  engine::Task<> PosToEnemy();
  engine::Task<> PosToPlayer();
  void EnemyMainTowerDestroyCameraShake();
  void OnUpgradeMainTowerPanelChangeActive(bool active) { upgradeTowerIsShow = active; }
  void SetCameraMayMove(bool may) { skillSteerIngNoMove = !may; }

  bool MayMove() const;
  // At the height of all cameras.
  void SetPlace(engine::Vec3 position);
  engine::Vec3 Clamped(engine::Vec3 position) const;
  engine::Task<> MoveTo(engine::Vec3 position, float seconds);
  void ApplyTrainingCameraBoundsIfNeeded();
  void RestoreOriginalCameraBounds();
  void ForgetRestoreEvent();

  Bounds bounds_, originalBounds_;
  bool hasOriginalBounds_ = false, hasAppliedTrainingBounds_ = false, hasRestoredBounds_ = false;
  // The event on which the first bounds return; empty for none.
  std::string restoreEvent_;

  SceneCamera* mainCamera = nullptr;
  std::unique_ptr<GenealogyTransCtrl> zoom_;
  engine::Vec3 bornPosition_;
  engine::Quat bornRotation_;
  float moveSpeed = 3;

  bool _isDragging = false;
  engine::Vec3 _mouseMoveBegin;
  bool externalDragLock = false, skillSteerIngNoMove = false, aniIngCameraCanMove = true;
  bool upgradeTowerIsShow = false, _isUpgradeMainTowerPanelDoAniIng = false, cameraShaking = false;
};

}  // namespace GameModule
