#pragma once

#include <array>

#include "engine/base/EventBus.h"
#include "game/ui/bindings/UserResourcesPanelComponents.h"

namespace UIModule {

// The player's balances along the upper edge of the lobby. Whoever lets rewards fly there first raises "CoinNoUpdateUI"
// or its like with false, so that the balance doesn't run ahead; "UpdateResourcesUI" then shows what is true.
class UserResourcesPanel : public UserResourcesPanelComponents {
 public:
  void OnCreated() override;
  engine::Task<> Show(PanelArgs args) override;
  // A list of the balances as texts.
  void UpdateInfo(const PanelArgs& args) override;

  // Leads to where the shop sells a resource.
  void JumpToResPos(const std::string& resId);
  void JumpToUniversalCardPos();

 private:
  enum Place { Coin, Gem, Wood, RuneStone, Crystal, Count };

  void ListenToFlights();
  void RefreshActive();
  void UpdateUI();
  void ShowCrystal(bool shown);
  // Coins that fly after a bet are those of the bet.
  void DoCoinAni(const engine::EventArgument& amount);
  void BetRecordRewardNum(const engine::EventArgument& amount);
  void RewardSingleReached(const std::string& idAndAmount);

  std::array<UserResourceUI*, Count> counters_{};
  // Whether a new balance may show.
  std::array<bool, Count> updates_;
  bool _showCrystal = false;
  std::string betRewardNum;
};

}  // namespace UIModule
