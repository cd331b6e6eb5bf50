#pragma once

#include "game/meta/progression/RewardConfig.h"
#include "game/meta/shop/MysteriousStoreManager.h"
#include "game/ui/bindings/MysteriousStoreItemComponents.h"

namespace UIModule {

// An offer of the hidden store. A tap asks whether to buy it.
class MysteriousStoreItem : public MysteriousStoreItemComponents {
 public:
  using Offer = GameModule::MysteriousStoreManager::Offer;
  void InitItem(Offer data);

  void OnButtonExtendMysteriousStoreItemClicked() override;

 private:
  void Ask() const;

  Offer _data;
  GameModule::RewardConfig _rewardConfig;
  // Gems; none for what is not for sale.
  int price = 0;
};

}  // namespace UIModule
