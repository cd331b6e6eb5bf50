#pragma once

#include "game/ui/bindings/BetPanelComponents.h"

namespace DataModule {
struct UserArenaData;
}

namespace UIModule {

// How many coins the player stakes on a victory, which then pays twice as many. The battle begins from here.
class BetPanel : public BetPanelComponents {
 public:
  void OnCreated() override { SetTweenRoot(ObjectImgBetBg()); }
  // The player's record of the arena, and the arena's row.
  engine::Task<> Show(PanelArgs args) override;

  void OnButtonExtendBtnReduceClicked() override;
  void OnButtonExtendBtnBoostClicked() override;
  void OnButtonExtendBtnStartClicked() override;
  void OnButtonExtendBtnCloseClicked() override;
  void OnButtonExtendBGClicked() override;

 private:
  void Stake(int coins);

  std::shared_ptr<const DataModule::UserArenaData> _data;
  int betMaxLimit = 0, nowBetNum = 0, changeBetNum = 0;
  bool started_ = false;
};

}  // namespace UIModule
