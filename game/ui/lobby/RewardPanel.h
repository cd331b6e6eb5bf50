#pragma once

#include "game/ui/bindings/RewardPanelComponents.h"

namespace DataModule {
class IGlobalAssetsInfo;
}
namespace GameModule {
struct RewardConfig;
}

namespace UIModule {

// What the player has just been given; opened with the RewardConfig, or its text. It takes no taps until all of it has
// popped up, and then only tells that it wants to be closed: whoever opened it hides it.
class RewardPanel : public RewardPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;

  void OnButtonExtendBGBtnClicked() override;
  void OnButtonExtendConfirmBtnClicked() override;

 private:
  // How long it takes until all of it is seen.
  float ShowRewards(const GameModule::RewardConfig& config);
  void PlaceItems(int count);
  // None but for something that comes alone.
  void ShowName(const DataModule::IGlobalAssetsInfo* only);
  void Clear();

  bool canClose = false;
  // Rises with every show: an older one that still waits changes nothing more.
  int show_ = 0;
};

}  // namespace UIModule
