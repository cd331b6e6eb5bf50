#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "game/core/startup/ManagerBase.h"

namespace DataModule {
struct GlobaMultistageNewcomerPackageInfo;
struct MultistageNewcomerPackageData;
}  // namespace DataModule

namespace GameModule {

// A stage of the newcomers' pack as its panel shows it.
struct MultistageNewcomerPackagePanelData {
  std::string id, iapId, price;
  bool IsPurchase = false;
  bool IsGetReward_Level1 = false, IsGetReward_Level2 = false, IsGetReward_Level3 = false;
  std::string day1Rewards, day2Rewards, day3Rewards;
};

// The newcomers' pack: stages that are on sale for 48 hours after the first look at them. Each brings something at once
// and more on the two days that follow.
class MultistageNewcomerPackageManager : public ToolModule::ManagerBase<MultistageNewcomerPackageManager> {
 public:
  engine::Task<> Init() override;

  // In the order of the stages.
  std::vector<MultistageNewcomerPackagePanelData> dataList;
  // The lobby's button is shown; a stage is still on sale.
  bool isShowMultistageNewBieGiftPack = false, isShowMultistageNewBieGiftPackPanel = false;

  void UpdateData();
  // An offer ends while it is seen: whoever shows its time asks for this.
  void RefreshIsShowMultistageNewBieGiftPack();
  // The next award of a bought stage. Whoever offers it has seen that its day has come.
  void GetDayAward(int index);
  // The next award of the stage at this place is there to be taken.
  bool IsAwardDue(int index) const;
  // Of the stages that are on sale, as players read it; empty when none is.
  std::string GetTimeLeft() const;
  // At the stage that is on sale, or waits for the player.
  void ShowPanel(std::string_view placement);
  static std::string GetPanelPath();

 private:
  using Row = DataModule::GlobaMultistageNewcomerPackageInfo;
  using Stage = DataModule::MultistageNewcomerPackageData;
  // None for a place that there is not.
  std::shared_ptr<Stage> StageAt(int index) const;
  std::shared_ptr<Stage> StageOf(std::string_view productId) const;
  std::vector<std::shared_ptr<Stage>> Stages() const;
  void StampAppearTimes() const;
  void UpdateRedDot() const;
  void OnStarterpackPurchaseSucceed(const std::string& productId);
};

}  // namespace GameModule
