#pragma once

#include "game/ui/bindings/NoInternetPanelComponents.h"

namespace UIModule {

// Tells that there is no connection. Opened by the game's watch over the network, which also closes it. Outside of a
// battle nothing is seen of it in the first second, which is often enough.
class NoInternetPanel : public NoInternetPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnTick() override;

 private:
  void UISetActive(bool active);

  float stayTime_ = 0;
  bool panelIsShow_ = false, uiIsShow_ = false;
};

}  // namespace UIModule
