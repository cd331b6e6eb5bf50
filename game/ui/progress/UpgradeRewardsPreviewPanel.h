#pragma once

#include "game/ui/bindings/UpgradeRewardsPreviewPanelComponents.h"

namespace UIModule {

// The gifts of all player levels. Opened with true after a battle that brought a new level: that one's lock falls off
// before the player's eyes, and the congratulation with its gift opens.
class UpgradeRewardsPreviewPanel : public UpgradeRewardsPreviewPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;

 private:
  void SetNewLevel(int level);
  engine::Task<> SmoothScroll(int level);
  engine::Task<> ShowNewLevel(int level);

  // The level whose lock is still to fall; 0 for none.
  int isUpgrad = 0;
  // Rises with every show, so that an older one that still waits ends.
  int show_ = 0;
};

}  // namespace UIModule
