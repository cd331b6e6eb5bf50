#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "game/core/abtest/ABTestManager.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/tables/RowList.h"

namespace DataModule {
struct GlobalGiftChainInfo;
}

namespace GameModule {

// A row of gifts, free ones and such that are bought, to be taken one after the other until midnight. Chains are known
// by name; there is one.
class GiftChainManager : public ToolModule::ManagerBase<GiftChainManager> {
 public:
  using Gifts = DataModule::RowList<DataModule::GlobalGiftChainInfo>;
  // From the next start on.
  static inline bool isOn = SDKModule::ABTestManager::ChainRewardsIAPIsBTest();

  engine::Task<> Init() override;
  void OnTick() override;

  // The number of gifts taken, which is the place of the next one. False for a chain that is not open.
  bool GetGiftChainBuyId(std::string_view chainName, int& buyId) const;
  // None for a chain that there is not.
  static const Gifts* GetGiftChainConfigById(std::string_view chainName);
  std::vector<std::string> GetAllOpenGiftChain();
  std::string GetTimeLeft(std::string_view chainName) const;

  // What "GiftChainBuy" brings: somebody tapped the gift at this place.
  struct Tap {
    std::string chainName;
    int index = 0;
  };
  // What "GiftChainOpen" brings.
  struct Opened {
    std::string chainName;
    // Or else it was open when the game started.
    bool isNew = false;
  };

 private:
  void CheckTimeToOpenSaturdayGiftChain();
  void OpenGiftChain(std::string_view chainName, engine::TimeSpan duration);
  void CheckTimeToCloseGiftChain();
  void GiftChainBuy(const Tap& tap);
  void GiftChainBuySuccess(const std::string& chainName);

  bool isInit = false;
  // In the game's time; until then another gift has to wait.
  double lastTriggerPurchaseProductTime = 0;
};

}  // namespace GameModule
