#pragma once

#include "game/ui/bindings/GoldCardWeeklyStageRewardRootComponents.h"

namespace UIModule {

// A stage of the week. It is told the points that it takes, its reward, whether others follow, and its row's id.
class GoldCardWeeklyStageRewardRoot : public GoldCardWeeklyStageRewardRootComponents {
 public:
  void UpdateInfo(const PanelArgs& args) override;
  void KillTween();

 private:
  engine::Tween sequence;
};

}  // namespace UIModule
