#pragma once

#include "game/data/records/FundData.h"
#include "game/meta/shop/FundManager.h"
#include "game/ui/bindings/SeasonPassPanelComponents.h"

namespace UIModule {

class SeasonPassRewardItem_Line;

// The season's pass. Opened with its FundData, its `const Levels*` and where that was asked for.
class SeasonPassPanel : public SeasonPassPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  // Comes with each claim, and whenever points come in.
  void UpdateInfo(const PanelArgs& args) override;
  void OnTick() override;
  void OnButtonExtendCloseBtnClicked() override;
  void OnButtonExtendMaxLevelRewardPreviewBtnClicked() override;
  void OnButtonExtendReturnTopBtnClicked() override;
  void OnButtonExtendSeasonPassIntroduceBtnClicked() override;

 private:
  void ShowCharacter();
  void ShowProgress();
  void ShowPrice();
  engine::Task<> ScrollToWorthwhile();
  SeasonPassRewardItem_Line* GreatRewardRow(int level) const;
  void UpdateMaxPreviewReward();
  bool IsItemVisible(int level) const;
  const GameModule::FundManager::FundLevelData* LevelData(int level) const;
  // The bought track; empty without levels.
  std::string Track() const;

  std::shared_ptr<DataModule::FundData> fundData;
  const GameModule::FundManager::Levels* levels_ = nullptr;
  std::string _placement;
  // Whose pictures are shown.
  int season_ = 0;
  int lastShowMaxLevelRewardLevel = 0, currentShowMaxLevelRewardLevel = 0;
  // Something was claimed: the next thing is to be seen.
  bool claimed_ = false;
};

}  // namespace UIModule
