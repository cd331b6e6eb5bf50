/*
 * Switches between the views of the collection, one shown at a time. A tab, an event or a second
 * tap can lead to ShowView, which finds the view for the current art and test group, turns the
 * other child panels off and tells the rest of the game through events. Show begins with the
 * cards; Hide closes the child panels and puts the cards and their tab back for the next slide.
 */
#include "game/ui/cards/HeroCardPanel.h"

#include "game/battle/artifacts/PropManager.h"
#include "game/core/abtest/ABTestManager.h"
#include "game/meta/progression/UserResourcesManager.h"
#include "game/ui/framework/PanelCode.h"
#include "game/ui/framework/widgets/TabButtonGroup.h"

PANEL_CLASS(UIModule, HeroCardPanel);

namespace UIModule {

void HeroCardPanel::OnCreated() {
  // The order of the tabs must match ViewType, as the index is simply cast: 2 is the backpack.
  TabButtonGroupTabGroup()->OnTabChanged().Add(this, [this](int index) { ShowView(static_cast<ViewType>(index)); });
  EventManager& events = EventManager::Instance();
  events.StartListening(Events::HeroCardPanelShowProp, this, [this] { ShowView(ViewType::Artifact); });
  events.StartListening(Events::CardOnSecondClick, this, &HeroCardPanel::OnSecondClick);
}

engine::Task<> HeroCardPanel::Show(PanelArgs args) {
  // Hide left this view active for the slide; switched off here, it is shown from an inactive
  // state.
  View(ViewType::HeroCard)->Object().SetActive(false);
  ShowView(ViewType::HeroCard);
  co_return;
}

void HeroCardPanel::Hide() {
  Raise(Events::SwitchCrystalUIActive, false);
  for (engine::SceneObject* child : Object().Children()) {
    if (UIPanel* view = child->Get<UIPanel>()) view->Hide();
  }
  // They are seen while the page slides out, or is dragged in.
  View(ViewType::HeroCard)->Object().SetActive(true);
  TabButtonGroupTabGroup()->RefreshWithoutNotify(static_cast<int>(ViewType::HeroCard));
  OnHide();
}

void HeroCardPanel::OnHide() {
  Raise(Events::UpdateCardOnSecondClickStep, 0);
  Raise(Events::SwitchCrystalUIActive, false);
}

UIFramework::UIPanel* HeroCardPanel::FindView(const char* older, const char* newer) const {
  const engine::SceneObject* view = Object().Find(Here(older, newer));
  return view ? view->Get<UIPanel>() : nullptr;
}

UIFramework::UIPanel* HeroCardPanel::View(ViewType viewType) const {
  switch (viewType) {
    case ViewType::HeroCard:
      return FindView("HeroCardView", "NewHeroCardView");
    case ViewType::Artifact:
      return SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest()
                 ? FindView("AllNewArtifactView", "NewAllNewArtifactView")
                 : FindView("ArtifactView", "NewLegacyArtifactView");
    case ViewType::Backpack:
      return FindView("BackpackView", "NewBackpackView");
    case ViewType::Expression:
      return FindView("ExpressionView", "NewExpressionView");
  }
  // Reached with a number outside the enum, such as 4 from a fifth tab.
  return nullptr;
}

void HeroCardPanel::ShowView(ViewType viewType) {
  const bool isArtifact = viewType == ViewType::Artifact;
  const bool newArtifacts = SDKModule::ABTestManager::Instance().NewArtifactsPlayIsBTest();
  // Without notice, since OnTabChanged leads back into this method.
  TabButtonGroupTabGroup()->RefreshWithoutNotify(static_cast<int>(viewType));
  Raise(Events::SwitchCrystalUIActive, isArtifact && (newArtifacts || IsNewArt()));
  if (viewType == ViewType::HeroCard) {
    Raise(Events::ChangeEquipCardEnd);
    Raise(Events::PropHideLight);
  }
  UIPanel* shown = View(viewType);
  for (engine::SceneObject* child : Object().Children()) {
    const UIPanel* view = child->Get<UIPanel>();
    if (view && view != shown) child->SetActive(false);
  }
  // A view that this art lacks gives null: the others are off by now and nothing takes their
  // place.
  if (shown) shown->Show({}).Forget();
  auto& resources = GameModule::UserResourcesManager::Instance();
  // The old artifacts in the old art go without the resources panel. It is also the one artifact
  // case in which the crystals were switched off above.
  if (isArtifact && !newArtifacts && !IsNewArt()) {
    resources.HideUserResourcesPanel();
  } else {
    resources.ShowUserResourcesPanel().Forget();
  }
  // The backpack and the emotes end here, so the step for a second tap stays as it was.
  if (viewType != ViewType::HeroCard && !isArtifact) return;
  Raise(isArtifact ? Events::CardPanelPropShow : Events::CardPanelUnitsShow);
  Raise(Events::UpdateCardOnSecondClickStep, isArtifact ? 1 : 0);
}

void HeroCardPanel::OnSecondClick(int step) {
  if (step == 0) ShowView(ViewType::HeroCard);
  if (step == 1) ShowView(ViewType::Artifact);
  if (step == 2) GameModule::PropManager::Instance().ShowSummonPanel().Forget();
}

}  // namespace UIModule
