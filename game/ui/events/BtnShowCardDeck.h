#pragma once

#include "game/ui/bindings/BtnShowCardDeckComponents.h"

namespace UIModule {

// The player's deck beside the clash's START: its number, and its rarest card.
class BtnShowCardDeck : public BtnShowCardDeckComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnShowCardDeckClicked() override;

 private:
  // From 1 on.
  void UpdateCardDeckUI(int deck);
};

}  // namespace UIModule
