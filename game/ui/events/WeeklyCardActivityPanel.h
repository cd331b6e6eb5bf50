#pragma once

#include "game/ui/bindings/WeeklyCardActivityPanelComponents.h"

namespace UIModule {

// The hero of the week. Opened with where that was asked for.
class WeeklyCardActivityPanel : public WeeklyCardActivityPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void UpdateInfo(const PanelArgs& args) override;
  void Hide() override;
  void OnTick() override;
  void OnButtonExtendBtnBackClicked() override;
  void OnButtonExtendBtnClaimStageRewardClicked() override;

 private:
  void ShowHero();
  void ShowStages();
  void ShowTasks();
  void ShowPacks();
  void OnGiftPackPanelToggle(bool isOpen);

  std::string _giftPackPlacementFromEntry;
  engine::Tween giftButton_;
};

}  // namespace UIModule
