#pragma once

#include "game/ui/bindings/SeasonPassEntranceBtnComponents.h"

namespace UIModule {

// The way to the season's pass: which level comes next, and how far it is.
class SeasonPassEntranceBtn : public SeasonPassEntranceBtnComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;

  void OnCreated() override;
  void OnButtonExtendSeasonPassEntranceBtnClicked() override;

 private:
  void UpdateProgress();
};

}  // namespace UIModule
