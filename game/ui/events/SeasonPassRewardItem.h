#pragma once

#include "game/ui/bindings/SeasonPassRewardItemComponents.h"

namespace UIModule {

// What one level brings on one track. Opened with the reward, the pass's FundData, the level and the track's key.
class SeasonPassRewardItem : public SeasonPassRewardItemComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendClaimBtn1Clicked() override;
  // Of a preview: it shows only what there is.
  void HideState();

 private:
  void Rock(bool rocks);

  std::string iapId;
  int itemLevel = 0;
  engine::Tween rocking_;
};

}  // namespace UIModule
