#pragma once

#include <functional>

#include "game/ui/bindings/WeeklyClashSwitchPanelRectComponents.h"

namespace UIModule {

// Switches between the board of the week, 0, and that of the season, 1. Opened with a callback that takes the board's
// number and hears of the first one at once.
class WeeklyClashSwitchPanelRect : public WeeklyClashSwitchPanelRectComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnToggleWeeklyToggleValueChanged(bool on) override;
  void OnToggleSeasonToggleValueChanged(bool on) override;

 private:
  void Choose(int index);

  std::function<void(int)> onToggleChange;
  int currentIndex = -1;
};

}  // namespace UIModule
