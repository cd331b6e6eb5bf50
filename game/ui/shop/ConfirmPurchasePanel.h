#pragma once

#include <functional>

#include "engine/base/BigInt.h"
#include "engine/base/Colour.h"
#include "game/meta/progression/RewardConfig.h"
#include "game/ui/bindings/ConfirmPurchasePanelComponents.h"

namespace UIModule {

// Asks before something is bought with coins, gems and the like, and sells it: price's resource, price, what is bought,
// what happens once it is, and what if the balance is too small. Then the shop opens where the missing thing is sold.
class ConfirmPurchasePanel : public ConfirmPurchasePanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  void OnButtonExtendBtnBuyClicked() override;

 private:
  void Refresh();
  bool CanAfford() const;

  std::string _resourceId;
  engine::BigInt _resourceCount;
  std::optional<GameModule::RewardConfig> _rewardConfig;
  std::function<void()> _onPurchaseSuccess, _onCannotAfford;
  engine::Colour _defaultBuyTextColor;
  // Once for each showing.
  bool answered_ = false;
};

}  // namespace UIModule
