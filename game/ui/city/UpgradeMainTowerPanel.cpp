/*
 * Switches the lobby's city page between its locked and its open look and tells the land below
 * when the page comes and goes. Show and Hide work by events and don't call the base class. The
 * page's widgets can also be faded out and in by an event, which leaves the page itself in place.
 */
#include "game/ui/city/UpgradeMainTowerPanel.h"

#include "game/battle/board/CameraMoveBehaviour.h"
#include "game/core/constants/ConfigIds.h"
#include "game/meta/loop/FeatureUnlockManager.h"
#include "game/presentation/CameraManager.h"
#include "game/presentation/SceneCamera.h"
#include "game/ui/bindings/UIEvents.h"
#include "game/ui/city/NewMainCityItem.h"
#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, UpgradeMainTowerPanel);

namespace UIModule {

using StrConstants::FeatureId;
using StrConstants::UIEvents;

void UpgradeMainTowerPanel::OnCreated() {
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::UpgradeUIGroupShowOrHide, this, &UpgradeMainTowerPanel::HideOrShowUIGroup);
}

engine::Task<> UpgradeMainTowerPanel::Show(PanelArgs args) {
  const auto& features = GameModule::FeatureUnlockManager::Instance();
  const bool open = features.IsUnlock(FeatureId::Fief, false);
  EventManager& events = EventManager::Instance();
  // Sent for a locked page too, then with false. The two events after it go out in either case.
  events.TriggerEvent(UIEvents::OnUpgradeMainTowerPanelChangeActive, open);
  events.TriggerEvent(Events::UpgradeMainTowerBuildUpdateGraph);
  events.TriggerEvent(Events::FirstTriggerCreatUpgradeMainTower);
  ObjectLock()->SetActive(!open);
  ObjectUIRoot()->SetActive(open);
  // The camera and its mover may both be missing; then the view stays where it is.
  if (auto* main = GameModule::CameraManager::Instance().MainCamera()) {
    if (auto* mover = main->Object().Get<GameModule::CameraMoveBehaviour>()) mover->CameraResert();
  }
  LabelFeatureName()->SetTerm("MetaSwicthPanel_Fief");
  LabelUnlockConditions()->SetText(features.GetUnlockTip(FeatureId::Fief));
  // The item redraws itself on its own events only, so it is brought up to date at each opening.
  // It has to lie below the UI root.
  if (open) ObjectUIRoot()->GetBelow<NewMainCityItem>(true)->UpdateUI();
  co_return;
}

void UpgradeMainTowerPanel::Hide() {
  EventManager::Instance().TriggerEvent(Events::TriggerDestroyAllUpgradeMainBuild);
  EventManager::Instance().TriggerEvent(UIEvents::OnUpgradeMainTowerPanelChangeActive, false);
}

void UpgradeMainTowerPanel::HideOrShowUIGroup(bool shown) {
  auto* group = CanvasGroupUIRoot();
  // Touches change at once while the alpha takes 0.3 seconds, so widgets that are fading out can't
  // be tapped any more.
  group->SetBlocksTouches(shown);
  // A quick hide and show would otherwise leave two fades working on one group.
  engine::Tween::KillTarget(group);
  engine::Tween::To(group, engine::CanvasGroup::kAlpha, {shown ? 1.f : 0.f}, 0.3f);
}

}  // namespace UIModule
