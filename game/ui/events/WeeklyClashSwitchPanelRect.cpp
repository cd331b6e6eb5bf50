/*
 * Turns two grouped toggles into one board number and reports changes of it to a callback. Both
 * toggle handlers and Show go through Choose, which stays silent when the number is the same.
 */
#include "game/ui/events/WeeklyClashSwitchPanelRect.h"

#include "game/ui/framework/PanelCode.h"

PANEL_CLASS(UIModule, WeeklyClashSwitchPanelRect);

namespace UIModule {

void WeeklyClashSwitchPanelRect::OnCreated() {
  for (engine::Toggle* toggle : {ToggleWeeklyToggle(), ToggleSeasonToggle()}) toggle->SetGroup(&Object());
}

engine::Task<> WeeklyClashSwitchPanelRect::Show(PanelArgs args) {
  co_await WeeklyClashSwitchPanelRectComponents::Show(args);
  onToggleChange = args.Get<std::function<void(int)>>(0);
  ToggleSeasonToggle()->SetOnSilently(false);
  ToggleWeeklyToggle()->SetOnSilently(true);
  // No board has this number, so Choose(0) reports the first board even on a reopening that ended
  // on 0.
  currentIndex = -1;
  Choose(0);
}

void WeeklyClashSwitchPanelRect::Choose(int index) {
  // The new index is stored before the callback runs.
  if (std::exchange(currentIndex, index) != index && onToggleChange) onToggleChange(index);
}

void WeeklyClashSwitchPanelRect::OnToggleWeeklyToggleValueChanged(bool on) {
  WeeklyClashSwitchPanelRectComponents::OnToggleWeeklyToggleValueChanged(on);
  // Switching also tells the other toggle that it went off; only the one that goes on counts.
  if (on) Choose(0);
}

void WeeklyClashSwitchPanelRect::OnToggleSeasonToggleValueChanged(bool on) {
  WeeklyClashSwitchPanelRectComponents::OnToggleSeasonToggleValueChanged(on);
  if (on) Choose(1);
}

}  // namespace UIModule
