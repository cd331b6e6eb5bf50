#pragma once

#include "game/ui/bindings/CardDeckChangePanelComponents.h"

namespace UIModule {

class HeroCardView;

// A popup with one deck. Of the player it is the selected one, and he can select another there. Opened with the cards,
// whether they are an opponent's, and then his talents: ids by card, profiles by card.
class CardDeckChangePanel : public CardDeckChangePanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void OnHideAnimationComplete() override;

  void OnCreated() override { SetTweenRoot(ObjectTop()); }

 private:
  HeroCardView* View() const;
};

}  // namespace UIModule
