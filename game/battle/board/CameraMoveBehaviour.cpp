/*
 * Runs the battle camera: each late frame the player may zoom or drag, unless a flag says that a
 * scripted move, a shake, a panel or a skill holds the view. SetMap gives the bounds for a battle,
 * a training layout may replace them until an event brings them back, and CameraResert clears the
 * marks for this so that the next battle starts afresh. Setup waits for the A/B test values, so
 * the camera and the zoom may still be null when other calls arrive.
 */
#include "game/battle/board/CameraMoveBehaviour.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Motion.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/task/Waits.h"
#include "engine/tween/SceneTweens.h"
#include "engine/ui/Panels.h"
#include "game/battle/flow/BattleGameSceneManager.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/battle/flow/TrainingGroundManager.h"
#include "game/battle/flow/TutorialEventManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/core/constants/ConfigIds.h"
#include "game/core/constants/Events.h"
#include "game/core/startup/EventManager.h"
#include "game/core/tools/DebugExtend.h"
#include "game/data/DataManager.h"
#include "game/meta/loop/PlayerProgress.h"
#include "game/meta/loop/TutorialManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"

namespace GameModule {

using engine::SceneObject;
using engine::Vec3;
using EventModule::EventManager;
using StrConstants::Events;
using StrConstants::TutorialIds;

namespace {

constexpr float kMoveSeconds = 0.5f;
// The camera stands so far before what it shows.
constexpr float kBehind = 10;
constexpr float kBattlePitch = 60;

float Height() {
  return CameraManager::Instance().GetCameraYPosition();
}

// How far the camera stands from the player's main tower to show a whole board, by the map's shape.
float SettlementOffset() {
  const auto& scene = BattleGameSceneManager::Instance();
  if (scene.mapType != DataModule::MapType::PolygonMap) return -kBehind;
  // The shape is the two characters after the last underscore: "PolygonArena_0808" gives "08" and
  // so -10, while "09" gives 10 and "10" to "15" give 0, level with the tower.
  std::string_view id = scene.polygonMapId;
  const std::size_t last = id.rfind('_');
  if (last != id.npos && last + 1 < id.size()) id.remove_prefix(last + 1);
  const std::string_view shape = id.substr(0, 2);
  if (shape == "09") return kBehind;
  return shape >= "10" && shape <= "15" && shape.size() == 2 ? 0 : -kBehind;
}

void BeginTutorial(const std::string& id) {
  Wayfinch::TutorialManager::Instance().RegisterTutorialCheck(id, [] { return true; });
}

}  // namespace

void CameraMoveBehaviour::OnCreated() {
  Begin().Forget();
}

engine::Task<> CameraMoveBehaviour::Begin() {
  co_await engine::Until([] { return SDKModule::ABTestManager::Instance().hadGetAbTestValue; });
  mainCamera = Object().Get<SceneCamera>();
  // The pose before any move, to which CameraResert returns.
  bornPosition_ = Object().Position();
  bornRotation_ = Object().Rotation();
  EventManager& events = EventManager::Instance();
  using Self = CameraMoveBehaviour;
  events.StartListening(Events::OnGameOver, this, &Self::CameraResert);
  events.StartListening(Events::EnemyMainTowerDestroyCameraShake, this, &Self::EnemyMainTowerDestroyCameraShake);
  events.StartListening("OnArenaUIBGItemStartBtnClicked", this, &Self::CameraResert);
  events.StartListening(Events::SkillSteerIngBanCameraMove, this, [this] { SetCameraMayMove(false); });
  Listen();
  events.StartListening(Events::SteerOpenHexEnd, this, &Self::PosToEnemy);
  events.StartListening(Events::CameraLookEnemyMainTower, this, &Self::PosToPlayer);
  events.StartListening(Events::SkillSteerEndCameraCanMove, this, [this] { SetCameraMayMove(true); });
  // Made last. MayMove needs it, so the player cannot move the camera before everything above is
  // set.
  zoom_ = std::make_unique<GenealogyTransCtrl>();
}

// --- The player's fingers

bool CameraMoveBehaviour::MayMove() const {
  // A single hold is enough to stop the player, so whoever sets one must also see that it is
  // cleared.
  return mainCamera && zoom_ && !cameraShaking && (CoreGameManager::Gaming || upgradeTowerIsShow) &&
         !skillSteerIngNoMove && !CoreGameManager::ShowHexDesPanel && aniIngCameraCanMove &&
         !_isUpgradeMainTowerPanelDoAniIng;
}

float CameraMoveBehaviour::ViewSize() const {
  return mainCamera->orthographicSize;
}

void CameraMoveBehaviour::OnLateTick() {
  isZoomIng = false;
  if (!MayMove()) {
    // Whoever holds the ground all the while would pull the view back to it.
    _isDragging = false;
    return;
  }
  // Zooming wins over dragging within a frame. The external lock stops the drag but not the zoom.
  if (!Zoom(*zoom_) && !externalDragLock) Drag(true, !upgradeTowerIsShow);
}

void CameraMoveBehaviour::SetExternalDragLock(bool isLocked) {
  externalDragLock = isLocked;
  if (isLocked) _isDragging = false;
}

// --- Where the camera may go

void CameraMoveBehaviour::SetMap(float maxX, float minX, float maxZ, float minZ) {
  bounds_ = {maxX, minX, maxZ, minZ};
  // Only the first map after a reset is kept as the original: std::exchange sets the flag and
  // returns what it was before.
  if (!std::exchange(hasOriginalBounds_, true)) originalBounds_ = bounds_;
  _isUpgradeMainTowerPanelDoAniIng = skillSteerIngNoMove = false;
  // Once the event has brought back the original bounds, a further SetMap must not narrow them
  // again.
  if (!hasRestoredBounds_) ApplyTrainingCameraBoundsIfNeeded();
}

void CameraMoveBehaviour::ApplyTrainingCameraBoundsIfNeeded() {
  const auto& layout = TrainingGroundManager::CurrentLayout;
  if (hasAppliedTrainingBounds_ || !layout || layout->cameraLimitBounds.empty()) return;
  // "8,-8,4,-20:SomeName" splits into the four limits and the name of the event. Without a ":" the
  // limits hold and no event ends them.
  const std::string& text = layout->cameraLimitBounds;
  const auto pieces = engine::Split(text, ':');
  const auto numbers = engine::Split(pieces[0], ',');
  if (numbers.size() != 4) {
    return engine::Log::Error("训练场相机边界配置格式错误: " + text + "，应为 maxX,minX,maxZ,minZ");
  }
  float limits[4];
  for (int i = 0; i < 4; ++i) {
    const auto limit = engine::ParseFloat(numbers[i]);
    if (!limit) {
      return engine::Log::Error("训练场相机边界配置解析失败: " + std::string(pieces[0]) + "，无法解析为浮点数");
    }
    limits[i] = *limit;
  }
  // Written only after all four numbers have been read, so a bad text leaves the map's own bounds
  // in force.
  bounds_ = {limits[0], limits[1], limits[2], limits[3]};
  hasAppliedTrainingBounds_ = true;
  if (pieces.size() < 2 || pieces[1].empty()) return;
  // By the constant's name, whatever the event is called.
  const std::string* event = Events::All().Find(pieces[1]);
  if (!event) {
    return engine::Log::Error("训练场相机边界恢复事件配置错误: " + std::string(pieces[1]) +
                              "，在 StrConstants.Events 中未找到该事件");
  }
  restoreEvent_ = *event;
  EventManager::Instance().StartListening(restoreEvent_, this, &CameraMoveBehaviour::RestoreOriginalCameraBounds);
}

void CameraMoveBehaviour::RestoreOriginalCameraBounds() {
  if (!hasOriginalBounds_) return;
  hasRestoredBounds_ = true;
  bounds_ = originalBounds_;
  ForgetRestoreEvent();
  ToolModule::DebugExtend::Log("[CameraBounds] 恢复原始边界: maxX=" + engine::NumberText(bounds_.mapMaxX) + ", minX=" +
                               engine::NumberText(bounds_.mapMinX) + ", maxZ=" + engine::NumberText(bounds_.mapMaxZ) +
                               ", minZ=" + engine::NumberText(bounds_.mapMinZ));
}

void CameraMoveBehaviour::ForgetRestoreEvent() {
  if (restoreEvent_.empty()) return;
  // Unsubscribing needs the name, so it is cleared only afterwards.
  EventManager::Instance().StopListening(restoreEvent_, this, &CameraMoveBehaviour::RestoreOriginalCameraBounds);
  restoreEvent_.clear();
}

void CameraMoveBehaviour::CameraResert() {
  CameraPosResert();
  Object().SetRotation(bornRotation_);
  if (mainCamera) mainCamera->orthographicSize = CameraManager::Instance().GetBattleCameraOrthoSize();
  if (zoom_) zoom_->UpdateCurrentScaleRatio(0);
  ForgetRestoreEvent();
  // bounds_ itself stays until the next SetMap. With the marks cleared, that call records new
  // original bounds and may apply a training layout again.
  hasOriginalBounds_ = hasAppliedTrainingBounds_ = hasRestoredBounds_ = false;
}

// --- Scripted moves

void CameraMoveBehaviour::SetCameraBeginPos(int orthoEndSize, int rotateEndNum) {
  Object().SetEuler({static_cast<float>(rotateEndNum), 0, 0});
  if (mainCamera) mainCamera->orthographicSize = static_cast<float>(orthoEndSize);
}

// Size, tilt and place change together over half a second, but only the move is awaited; its end
// gives the camera back and lets the tutorial check run. With useAwait the whole takes one second.
engine::Task<> CameraMoveBehaviour::DoPullInAni(bool useAwait) {
  // The hold of a shake is dropped, but the second flag takes over, so the player still has to
  // wait.
  cameraShaking = aniIngCameraCanMove = false;
  if (useAwait) co_await engine::Seconds(kMoveSeconds);
  if (mainCamera) SizeTo(mainCamera, CameraManager::Instance().GetBattleCameraOrthoSize(), kMoveSeconds);
  if (zoom_) zoom_->UpdateCurrentScaleRatio(0);
  engine::TurnTo(&Object(), {kBattlePitch, 0, 0}, kMoveSeconds);
  const Vec3 tower = BattleGameSceneManager::Instance().playerMainTowerPos;
  co_await MoveTo({tower.x, 0, tower.z - kBehind}, kMoveSeconds);
  aniIngCameraCanMove = true;
  Wayfinch::TutorialEventManager::Instance().CheckBattleArtifactTutorialOnCameraReady();
}

void CameraMoveBehaviour::DoAnimation(int orthoEndSize, int rotateEndNum) {
  // Tweens still running on the camera would pull against the new ones.
  engine::Tween::KillTarget(&Object());
  if (mainCamera) {
    engine::Tween::KillTarget(mainCamera);
    SizeTo(mainCamera, static_cast<float>(orthoEndSize), kMoveSeconds);
  }
  const Vec3 tower = BattleGameSceneManager::Instance().playerMainTowerPos;
  engine::MoveTo(&Object(), {tower.x, Height(), tower.z + SettlementOffset()}, kMoveSeconds);
  engine::TurnTo(&Object(), {static_cast<float>(rotateEndNum), 0, 0}, kMoveSeconds);
}

// The height in position is ignored and Height() used instead, which is why callers can pass 0.
engine::Task<> CameraMoveBehaviour::MoveTo(Vec3 position, float seconds) {
  co_await engine::MoveTo(&Object(), {position.x, Height(), position.z}, seconds);
}

engine::Task<> CameraMoveBehaviour::PosToEnemy() {
  co_await MoveTo({0, 0, -8.3f}, kMoveSeconds);
  // Registered only once the camera has arrived.
  BeginTutorial(TutorialIds::YinDaoStep7);
}

engine::Task<> CameraMoveBehaviour::PosToPlayer() {
  const bool first = PlayerProgress::IsInFirstBattle();
  co_await MoveTo({bornPosition_.x, 0, first ? -17 : bornPosition_.z}, kMoveSeconds);
  BeginTutorial(TutorialIds::YinDaoStep8);
}

engine::Task<> CameraMoveBehaviour::FocusOnWorldPointIfFarAsync(Vec3 worldPoint, float minScreenDistanceRatio,
                                                                float duration) {
  if (!mainCamera || !CoreGameManager::Gaming) co_return;
  const Vec3 seen = mainCamera->WorldToScreenPoint(worldPoint);
  const engine::Vec2 screen = engine::Panels::ScreenPixels();
  // A point behind the camera is left alone, and so is one near the middle: on a screen of 1080 by
  // 1920 with a ratio of 0.25, nearer than 270 pixels.
  if (seen.z <= 0 ||
      Distance(engine::Vec2{seen.x, seen.y}, screen / 2) < minScreenDistanceRatio * std::min(screen.x, screen.y)) {
    co_return;
  }
  cameraShaking = aniIngCameraCanMove = false;
  engine::Tween::KillTarget(&Object());
  const Vec3 here = Object().Position();
  Vec3 target = Clamped({worldPoint.x, here.y, worldPoint.z - kBehind});
  // With almost no way to go the tween is skipped, but control is still given back below.
  if (Distance(target, here) >= 0.05f) {
    engine::Tween move = engine::MoveTo(&Object(), target, duration);
    co_await move.SetEase(engine::Ease::OutCubic);
  }
  aniIngCameraCanMove = true;
}

// A null target is ignored and does not end a follow that is running. Otherwise the raised number
// makes the older loop end at its next check.
void CameraMoveBehaviour::SetFollowTarget(SceneObject* target, float smoothTime, float delayAmount) {
  if (target) Follow(target, smoothTime, delayAmount, ++follow_).Forget();
}

engine::Task<> CameraMoveBehaviour::Follow(engine::Ref<SceneObject> target, float smoothTime, float delayAmount,
                                           int follow) {
  constexpr float kFollowedFrom = 7, kCatchUp = 10;
  const Vec3 start = Object().Position();
  // The y of these holds the world's z; the height stays at start.y throughout. place approaches
  // the target smoothly, and delayed trails after place.
  engine::Vec2 place{start.x, start.z}, delayed = place, speed;
  while (target && follow == follow_) {
    const float delta = engine::Clock::DeltaTime();
    const Vec3 goal = target->Position();
    place.x = engine::SmoothDamp(place.x, goal.x, speed.x, smoothTime, delta);
    place.y = engine::SmoothDamp(place.y, goal.z - kFollowedFrom, speed.y, smoothTime, delta);
    // At 60 frames a second delayed covers about a sixth of the gap per frame without delay, a
    // twelfth with 0.5, and with 1 it does not move.
    delayed = Lerp(delayed, place, engine::Clamp01((1 - delayAmount) * delta * kCatchUp));
    Object().SetPosition({delayed.x, start.y, delayed.y});
    co_await engine::NextFrame();
  }
}

void CameraMoveBehaviour::EnemyMainTowerDestroyCameraShake() {
  if (BattleGameSceneManager::Instance().Architectures(true).empty()) return;
  // Keeps the player's fingers off until the shake's tween is killed.
  cameraShaking = true;
  engine::ShakePosition(&Object(), 0.5f, {0.5f, 0.5f, 0.5f}, 15).OnKill([this] { cameraShaking = false; });
}

}  // namespace GameModule
