#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "game/presentation/DragCamera.h"

namespace GameModule {

class SceneCamera;

// Moves the main camera in battles: the player drags the board and pinches to zoom, within the map's bounds; between
// that, scripted moves own the camera.
class CameraMoveBehaviour final : public DragCamera {
 public:
  CameraMoveBehaviour() : DragCamera({10, -10, 10, -45}, 3) {}

  // For the battle that begins. A training battle may have narrower ones until an event widens them again.
  void SetMap(float maxX, float minX, float maxZ, float minZ);
  void SetCameraBeginPos(int orthoEndSize, int rotateEndNum);
  // To the player's main tower, at once or half a second later.
  engine::Task<> DoPullInAni(bool useAwait);
  // Looks at the whole board, at the end of a battle.
  void DoAnimation(int orthoEndSize, int rotateEndNum);
  engine::Task<> FocusOnWorldPointIfFarAsync(engine::Vec3 worldPoint, float minScreenDistanceRatio,
                                             float duration) override;
  // While something else is dragged.
  void SetExternalDragLock(bool isLocked);
  // A scripted move owns the camera until it is given back.
  void SetCameraCanMove(bool canMove) { aniIngCameraCanMove = canMove; }
  // Glides after the target until that is gone. The delay, from 0 to 1, is how much it lags behind.
  void SetFollowTarget(engine::SceneObject* target, float smoothTime, float delayAmount);
  // Between battles.
  void CameraResert();
  void CameraPosResert() { SetPlace({bornPosition_.x, 0, bornPosition_.z}); }

  void OnCreated() override;
  void OnLateTick() override;

 private:
  float ViewSize() const override;
  engine::Task<> Begin();
  engine::Task<> PosToEnemy();
  engine::Task<> PosToPlayer();
  void EnemyMainTowerDestroyCameraShake();
  void SetCameraMayMove(bool may) { skillSteerIngNoMove = !may; }

  bool MayMove() const;
  engine::Task<> Follow(engine::Ref<engine::SceneObject> target, float smoothTime, float delayAmount, int follow);
  engine::Task<> MoveTo(engine::Vec3 position, float seconds);
  void ApplyTrainingCameraBoundsIfNeeded();
  void RestoreOriginalCameraBounds();
  void ForgetRestoreEvent();

  Bounds originalBounds_;
  bool hasOriginalBounds_ = false, hasAppliedTrainingBounds_ = false, hasRestoredBounds_ = false;
  // The event on which the first bounds return; empty for none.
  std::string restoreEvent_;

  SceneCamera* mainCamera = nullptr;
  std::unique_ptr<GenealogyTransCtrl> zoom_;
  engine::Vec3 bornPosition_;
  engine::Quat bornRotation_;
  // Counts the targets; following a new one ends the last.
  int follow_ = 0;

  bool externalDragLock = false, skillSteerIngNoMove = false, aniIngCameraCanMove = true, cameraShaking = false;
};

}  // namespace GameModule
