#pragma once

#include "game/ui/bindings/MainCityEnemyCardPanelComponents.h"

namespace UIModule {

// The deck of a camp. Opened with the cards' ids, eight at most.
class MainCityEnemyCardPanel : public MainCityEnemyCardPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnCancelClicked() override;
};

}  // namespace UIModule
