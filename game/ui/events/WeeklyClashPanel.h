#pragma once

#include "game/data/records/Enums.h"
#include "game/ui/bindings/WeeklyClashPanelComponents.h"

namespace UIModule {

// The weekly clash. It follows the clock: each phase has a view of its own.
class WeeklyClashPanel : public WeeklyClashPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnTick() override;
  void OnButtonExtendCloseBtnClicked() override;
  void OnButtonExtendRewardPreviewBtnClicked() override;

 private:
  using Status = DataModule::WeeklyClashStatus;
  // Whose view is shown: whoever has not qualified is still preparing while the others fight.
  static Status Display();
  void SetStatus(Status status);
  void ShowTimes();
  void ShowPass();

  Status shown_ = Status::NoClash;
};

}  // namespace UIModule
