#pragma once

#include "game/ui/bindings/CustomSelectCardPanelComponents.h"

namespace UIModule {

// All cards or artifacts of one rarity, one of which is to be chosen for a pack. Opened with the rarity as a number,
// and whether cards are meant.
class CustomSelectCardPanel : public CustomSelectCardPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
};

}  // namespace UIModule
