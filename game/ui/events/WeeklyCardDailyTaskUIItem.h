#pragma once

#include "game/ui/bindings/WeeklyCardDailyTaskUIItemComponents.h"

namespace DataModule {
struct GlobalWeeklyCardDailyTaskInfo;
}

namespace UIModule {

// A daily task of the week's hero. Opened with its row.
class WeeklyCardDailyTaskUIItem : public WeeklyCardDailyTaskUIItemComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void UpdateInfo(const PanelArgs& args) override;
  void KillTween();
  void OnButtonExtendBtnClaimClicked() override;
  void OnButtonExtendBtnGoToClicked() override;

 private:
  void ShowState(bool complete, bool claimed);

  const DataModule::GlobalWeeklyCardDailyTaskInfo* info = nullptr;
  engine::Tween pulse_;
};

}  // namespace UIModule
