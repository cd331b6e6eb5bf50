#pragma once

#include "game/ui/bindings/WeeklyClashGuidePanelComponents.h"

namespace UIModule {

// The clash in three pictures, one after the other.
class WeeklyClashGuidePanel : public WeeklyClashGuidePanelComponents {
 public:
  // Over the page that tells the clash's days.
  static void ShowSchedule();

  engine::Task<> Show(PanelArgs args) override;
  void UpdateInfo(const PanelArgs& args) override;
  void OnButtonExtendBGClicked() override;
};

}  // namespace UIModule
