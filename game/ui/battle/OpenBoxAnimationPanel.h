#pragma once

#include "engine/task/Waits.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/bindings/OpenBoxAnimationPanelComponents.h"

namespace UIModule {

// A chest drops, opens at a tap and hands out what the player has already been given. "OpenBoxAniPanelEnd" tells that
// it is over.
class OpenBoxAnimationPanel : public OpenBoxAnimationPanelComponents {
 public:
  // The rewards (a RewardConfig), and the chest's kind.
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnButtonExtendBGClicked() override;
  void OnButtonExtendBtnSkipClicked() override;

 private:
  engine::Task<> Drop(int kind);
  void MakeCells();
  engine::Task<> ShowAllRewardAnimation();
  void ShowAllReward();
  void Reveal();

  GameModule::RewardConfig _rewardConfig;
  // The rewards are out: a tap closes; and something moves: it does nothing.
  bool _canOpen = false, isPlayAnition = false;
  engine::CancelSource showing_;
};

}  // namespace UIModule
