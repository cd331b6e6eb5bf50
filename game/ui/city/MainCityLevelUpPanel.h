#pragma once

#include "game/ui/bindings/MainCityLevelUpPanelComponents.h"

namespace DataModule {
struct GlobalMainCityTitleInfo;
}

namespace UIModule {

// The city has its next title: the old numbers count up to the new ones. A tap closes it after a second.
class MainCityLevelUpPanel : public MainCityLevelUpPanelComponents {
 public:
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnButtonExtendBGClicked() override;

 private:
  using Title = DataModule::GlobalMainCityTitleInfo;
  void ShowIdleRewards(const Title& title);
  void Animate(const Title& last, const Title& title);

  engine::Sequence _sq = engine::Sequence::Make(), _rotationSeq = engine::Sequence::Make();
  bool canClose = false;
  int show_ = 0;
};

}  // namespace UIModule
