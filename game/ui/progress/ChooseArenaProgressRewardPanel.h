#pragma once

#include "game/ui/bindings/ChooseArenaProgressRewardPanelComponents.h"

namespace UIModule {

// The player takes one of up to three gifts: of a step of the trophy road, or of an arena. Opened with the id, the
// gifts as a reward text, the one that is marked, and true for the trophy road.
class ChooseArenaProgressRewardPanel : public ChooseArenaProgressRewardPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectImgBg()); }
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnChooseOneClicked() override;
  void OnButtonExtendBtnChooseTwoClicked() override;
  void OnButtonExtendBtnChooseThereClicked() override;
  void OnButtonExtendBTnConfirmClicked() override;

 private:
  void Choose(int index);
  engine::Task<> Confirm();

  std::string arenaId;
  std::vector<std::string> rewardCofigAll;
  int nowChoose = 1;
  bool _isNewTrophyProgress = false;
};

}  // namespace UIModule
