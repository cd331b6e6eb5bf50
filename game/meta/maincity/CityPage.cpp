/*
 * Keeps the city's place, camera and taps in step with its page. Open must come first, since it
 * makes the root that the sea is put under and stores the callback that PageShown calls. Events
 * then set the flags for page, battle and animation; ShowRoot derives the root's visibility from
 * the first two, and Tapped uses page and animation to decide whether a finger counts.
 */
#include "game/meta/maincity/CityPage.h"

#include <utility>

#include "engine/input/Input.h"
#include "engine/task/Waits.h"
#include "engine/ui/Panels.h"
#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/battle/flow/CoreGameManager.h"
#include "game/core/constants/Events.h"
#include "game/core/constants/SharedTexts.h"
#include "game/core/startup/EventManager.h"
#include "game/meta/maincity/CameraControllerMoveBehaviour.h"
#include "game/presentation/AssetsManager.h"
#include "game/presentation/CameraBrain.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/HitArea.h"
#include "game/presentation/KDMKit.h"
#include "game/presentation/SceneCamera.h"
#include "game/presentation/SceneTemplates.h"
#include "game/ui/bindings/UIEvents.h"

namespace GameModule {

using AssetsModule::AssetsManager;
using engine::SceneObject;
using EventModule::EventManager;
using StrConstants::Events;

void CityPage::Open(std::function<void(bool shown)> changed) {
  changed_ = std::move(changed);
  root_ = SceneObject::Create(StrConstants::Other::HomeLandRoot, nullptr, false);
  EventManager& events = EventManager::Instance();
  events.StartListening(StrConstants::UIEvents::OnUpgradeMainTowerPanelChangeActive, this, &CityPage::PageShown);
  events.StartListening(Events::UpgradeMainTowerHexSetActive, this, &CityPage::ShowInBattle);
  events.StartListening(Events::UpgradeMainTowerPanelBeginDoAni, this, [this] { moves_ = true; });
  events.StartListening(Events::UpgradeMainTowerPanelDoAniEnd, this, [this] { moves_ = false; });
}

engine::Task<> CityPage::CreateSea() {
  const auto sea = co_await AssetsManager::Instance().LoadAssetOrNone<engine::SceneTemplate>("Sea");
  if (sea) sea->Instantiate(root_.Get());
}

engine::Task<> CityPage::CreateCamera() {
  SceneCamera* main = CameraManager::Instance().MainCamera();
  if (camera_ || !main) co_return;
  const auto rig = co_await AssetsManager::Instance().LoadAssetAsync<engine::SceneTemplate>(
      StrConstants::Other::MainCityCameraController);
  SceneObject* made = rig->Instantiate(main->Object().Parent());
  camera_ = made->Get<CameraControllerMoveBehaviour>();
  // The page may have opened or closed while the rig was loading, so its present state decides.
  made->SetActive(isShown_);
}

CameraControllerMoveBehaviour* CityPage::Camera() const {
  return camera_.Get();
}

void CityPage::PageShown(bool shown) {
  const bool changed = std::exchange(isShown_, shown) != shown;
  ForgetPointer();
  if (camera_) {
    SceneObject& rig = camera_->Object();
    // The view goes back to its starting place when the page opens or closes, but a repeated event
    // for an open page leaves it where the player has moved it.
    if (changed || !rig.ActiveSelf()) rig.SetPosition({0, CameraManager::Instance().GetCameraYPosition(), -18});
    rig.SetActive(shown);
  }
  if (CameraBrain* brain = CameraManager::Instance().Brain()) brain->SetBlendTime(shown ? 0.6f : 2);
  if (SceneCamera* main = CameraManager::Instance().MainCamera()) {
    // The battle's camera mover and the city's rig take turns, so that only one of them is at work
    // on the main camera.
    if (auto* mover = main->Object().Get<CameraMoveBehaviour>()) mover->SetEnabled(!shown);
  }
  if (shown) ShowRoot();
  changed_(shown);
  if (shown) {
    EventManager::Instance().TriggerEvent(Events::UpgradeMainTowerHexGroundSetActive, false);
  } else {
    // The root outlives the page by the time that turning it takes, or the land would vanish while
    // still in view.
    HideRootLater().Forget();
  }
}

void CityPage::ShowInBattle(bool active) {
  isActive_ = active;
  ShowRoot();
  if (active) EventManager::Instance().TriggerEvent(Events::UpgradeMainTowerHexGroundSetActive, true);
}

// What nobody sees need not be drawn behind the other pages.
void CityPage::ShowRoot() {
  if (root_) root_->SetActive(isActive_ && isShown_);
}

engine::Task<> CityPage::HideRootLater() {
  constexpr double kSecondsToTurnThePage = 0.7;
  co_await engine::Seconds(kSecondsToTurnThePage);
  // The flags are read again after the wait, so a page that was reopened within the 0.7 seconds
  // keeps its root.
  ShowRoot();
}

SceneObject* CityPage::Tapped() {
  using engine::Input;
  constexpr float kRayLength = 100;
  // Units of the screen between pressing and releasing; beyond them the player has moved the map.
  constexpr float kLongestTap = 5;
  // During a battle, an animation or another page a press is dropped altogether, so that releasing
  // the finger later cannot count as a tap.
  if (CoreGameManager::Gaming || moves_ || !isShown_) return ForgetPointer(), nullptr;
  const bool pressed = Input::PointerPressed(), released = Input::PointerReleased();
  if (!pressed && !released) return nullptr;
  const engine::Vec2 pointer = Input::PointerPosition();
  if (KDMTool::KDMKit::IsPointerOverUIObject(pointer)) return ForgetPointer(), nullptr;
  // Press and release may fall into the same frame. The press is stored first, so the distance is
  // then 0 and the tap counts.
  if (pressed) pointerDown_ = pointer;
  if (!released || !pointerDown_) return nullptr;
  // Taking the press out of the member uses it up, whether or not the release turns out to be a
  // tap.
  const float way = Distance(pointer, *std::exchange(pointerDown_, {}));
  const SceneCamera* camera = CameraManager::Instance().MainCamera();
  // The limit grows with the screen's scale: at 3 pixels to a unit, a finger may travel 15 pixels.
  if (!camera || way > kLongestTap * engine::Panels::PixelsPerUnit()) return nullptr;
  const engine::Ray ray = camera->View().ScreenRay(pointer);
  // Signs float over the land and hide what lies behind them.
  for (const char* layer : {"UI", "Hex"}) {
    if (const RayHit hit = CastRay(ray, kRayLength, layer)) return hit.object.Get();
  }
  return nullptr;
}

}  // namespace GameModule
