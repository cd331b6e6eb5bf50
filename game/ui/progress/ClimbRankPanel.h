#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/bindings/ClimbRankPanelComponents.h"

namespace UIModule {

// The player's way up or down the list of ranks. Opened with the place before and now, counted from 0, and whether the
// rank has changed; then that is shown first.
class ClimbRankPanel : public ClimbRankPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnButtonExtendBtnCloseClicked() override;

 private:
  struct Climb {
    int before, now;
    bool danChange;
    // Places that are shown, the last one not counted.
    int begin, end;
  };
  static Climb WindowOf(int before, int now, bool danChange);
  // Of the button that closes it.
  void Pulse(float delay);
  void ShowRanks(const Climb& climb);
  engine::Task<> ShowDanChange(Climb climb);
  engine::Task<> Move(Climb climb);
  engine::Task<> PlayerItemSmashAni(int index);

  bool _canClose = false;
  engine::Tween _btnTw;
};

}  // namespace UIModule
