#pragma once

#include "game/meta/shop/FundManager.h"
#include "game/ui/bindings/FundRewardItemComponents.h"

namespace UIModule {

// What a track of a fund brings at a level, to be claimed here.
class FundRewardItem : public FundRewardItemComponents {
 public:
  using FundRewardItemComponents::UpdateInfo;
  void UpdateInfo(const std::string& track, const GameModule::FundManager::FundLevelData& level,
                  const std::shared_ptr<DataModule::FundData>& fund);

  void OnButtonExtendClaimBtnClicked() override;

 private:
  void ShowCollectTween() const;

  std::string key;
  int level = 0;
  std::shared_ptr<DataModule::FundData> fundData;
  std::vector<GameModule::RewardConfig::Entry> rewards;
  bool canClaim = false;
};

}  // namespace UIModule
