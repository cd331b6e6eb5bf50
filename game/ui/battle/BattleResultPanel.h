#pragma once

#include "engine/task/Waits.h"
#include "game/battle/flow/BattleContext.h"
#include "game/ui/bindings/BattleResultPanelComponents.h"

namespace UIModule {

// How a battle ended, until the player taps to go on: "OnGameOver" tells that. It hands over a pack for whoever watches
// a video; all else is settled already.
class BattleResultPanel : public BattleResultPanelComponents {
 public:
  void OnCreated() override;
  // The BattleResult.
  engine::Task<> Show(PanelArgs args) override;
  void Hide() override;
  void OnButtonExtendBtnSureClicked() override;
  void OnButtonExtendBtnAdClicked() override;
  void OnButtonExtendImgBoxBgClicked() override;
  void OnButtonExtendShowCardClicked() override;

 private:
  void ShowDefeatPanelAFKTips() { ObjectTxtAFK()->SetActive(true); }
  void ShowResult();
  void PlayRoleAnimation();
  void RefreshRewardItems(const GameModule::RewardConfig& rewards);
  // The chest: in the old art it has a place of its own, else it is one more cell.
  void ShowChestsPlace();
  void CreateBoxRewardItem();
  // Whether they are listed; a single one isn't worth a list.
  bool ListsRewards(const GameModule::RewardConfig& rewards) const;
  void PlaceRewards();

  // --- The pack
  bool ShouldShowPack() const;
  void BuildPackRewardData();
  void AdCallBack();
  void UpdateTxtWatchADPackCount();
  engine::Task<> ShowSureLater();

  GameModule::BattleResult result_;
  // It may be left.
  bool ready_ = false;
  GameModule::RewardConfig pack_;
  bool claimed_ = false;
  engine::Vec2 heroPlace_;
  engine::CancelSource showing_;
};

}  // namespace UIModule
