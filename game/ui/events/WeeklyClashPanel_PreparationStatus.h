#pragma once

#include "game/ui/bindings/WeeklyClashPanel_PreparationStatusComponents.h"

namespace UIModule {

// What it takes to be let in.
class WeeklyClashPanel_PreparationStatus : public WeeklyClashPanel_PreparationStatusComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendRequirementsBtnClicked() override;
  void UpdateCountDown(const std::string& text);
};

}  // namespace UIModule
