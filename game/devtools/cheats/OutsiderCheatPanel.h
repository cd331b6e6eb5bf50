#pragma once

#include "game/ui/bindings/OutsiderCheatPanelComponents.h"

namespace UIModule {

// Beside a running battle: coins, its end, and one more use of the artifact.
class OutsiderCheatPanel : public OutsiderCheatPanelComponents {
 public:
  void OnButtonExtendbtnCloseClicked() override;
  void OnButtonExtendBtnAddCoinClicked() override;
  void OnButtonExtendBtnWinClicked() override;
  void OnButtonExtendBtnLoseClicked() override;
  void OnButtonExtendBtnAddPropClicked() override;
};

}  // namespace UIModule
