#pragma once

#include "game/ui/bindings/UpgradeMainTowerPanelComponents.h"

namespace UIModule {

// The lobby's page of the city. It lies over the land and shows what the city is worth, or what it waits for while it
// is locked. Always there; Show and Hide follow its tab.
class UpgradeMainTowerPanel : public UpgradeMainTowerPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

 private:
  void HideOrShowUIGroup(bool shown);
};

}  // namespace UIModule
