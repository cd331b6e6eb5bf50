#pragma once

#include "game/ui/bindings/SummonOddDesPanelComponents.h"

namespace UIModule {

// The odds of summons, from the player's summoning level on.
class SummonOddDesPanel : public SummonOddDesPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectImgBg()); }
  engine::Task<> Show(PanelArgs args) override;

  void OnButtonExtendBtnLeftClicked() override;
  void OnButtonExtendBtnRightClicked() override;

 private:
  void Browse(int to);

  int level = 1;
};

}  // namespace UIModule
