#pragma once

#include "game/ui/bindings/MainCityIdleRewardPanelComponents.h"

namespace UIModule {

// What the city has earned since the player last took it; it grows while he looks.
class MainCityIdleRewardPanel : public MainCityIdleRewardPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  // While it closes it goes on showing what was taken.
  void OnTick() override {
    if (!IsShrinking()) UpdateUI();
  }

  void OnButtonExtendClaimClicked() override;
  void OnButtonExtendAdClicked() override;

 private:
  void Claim(bool doubled);
  void UpdateUI();

  // What the cells show.
  std::string shown_;
  // Not in every art.
  bool hasVideo_ = false;
};

}  // namespace UIModule
