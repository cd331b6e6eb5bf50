#pragma once

#include "game/ui/bindings/PlayerLevelUpPanelComponents.h"

namespace UIModule {

// The player has reached a level. Its button hands over the gift, and is the only way out.
class PlayerLevelUpPanel : public PlayerLevelUpPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendClaimBtnClicked() override;

 private:
  void ShowReward();

  // The one that is shown, whatever the player reaches meanwhile.
  int level_ = 0;
};

}  // namespace UIModule
