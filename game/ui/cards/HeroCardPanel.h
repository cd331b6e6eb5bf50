#pragma once

#include "game/ui/bindings/HeroCardPanelComponents.h"
#include "game/ui/framework/PanelInterfaces.h"

namespace UIModule {

// The lobby's page of what the player collects: cards, artifacts, the backpack and emotes, one at a time. It begins
// with the cards whenever it is shown.
class HeroCardPanel : public HeroCardPanelComponents, public UIFramework::IPanelOnOnSecondClick {
 public:
  enum class ViewType { HeroCard, Artifact, Backpack, Expression };

  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void ShowView(ViewType viewType);
  // The tab below was tapped again: 0 shows the cards, 1 the artifacts, 2 goes to summon them.
  void OnSecondClick(int step) override;
  void PanelOnOnSecondClickInit() override {}
  void OnHide() override;

  void OnCreated() override;

 private:
  // Null while this art variant has no such view.
  UIPanel* View(ViewType viewType) const;
  UIPanel* FindView(const char* older, const char* newer) const;
};

}  // namespace UIModule
