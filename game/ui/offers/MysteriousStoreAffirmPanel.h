#pragma once

#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/MysteriousStoreManager.h"
#include "game/ui/bindings/MysteriousStoreAffirmPanelComponents.h"

namespace UIModule {

// Whether to buy an offer of the hidden store, in the old art. Opened with the goods, the price in gems and the offer.
class MysteriousStoreAffirmPanel : public MysteriousStoreAffirmPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnBuyClicked() override;

 private:
  GameModule::RewardConfig _rewardConfig;
  int price = 0;
  // None once it is bought: each showing sells once.
  GameModule::MysteriousStoreManager::Offer offer_;
};

}  // namespace UIModule
