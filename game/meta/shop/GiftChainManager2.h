#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "game/core/abtest/ABTestManager.h"
#include "game/core/startup/ManagerBase.h"
#include "game/data/tables/RowList.h"
#include "game/data/time/Timer.h"

namespace DataModule {
struct GlobalGiftChainInfo2;
}

namespace GameModule {

// The weekend's row of gifts, from Friday to Monday: free ones and such that are bought, to be taken one after the
// other.
class GiftChainManager2 : public ToolModule::ManagerBase<GiftChainManager2> {
 public:
  using Gift = DataModule::GlobalGiftChainInfo2;
  using Gifts = DataModule::RowList<Gift>;
  // From the next start on.
  static inline bool isOn = SDKModule::ABTestManager::ChainRewards2IsBTest();

  engine::Task<> Init() override;
  void OnTick() override;

  static const Gifts& GetGifts();
  static bool IsCurrentTimeInWeekend();
  // The level of the next gift; of the last one when all are taken.
  std::string GetNowBuyLevel() const;
  bool GetNowBuyIsFree() const;
  bool GetChainLevelIsBuy(int level) const;
  // Empty while it is closed.
  std::string GetGiftChain2CutDownStr() const;
  // With the gifts, the next one's level and the placement.
  void ShowGiftChain2Panel(std::string_view placement);

 private:
  static const Gift* Next();
  static const Gift* Find(int level);
  void CheckTimeToOpenFridayGiftChain();
  void ClearGiftChain();
  void CheckGiftChain2RedDot() const;
  void BuyGiftChain(const std::string& level);
  engine::Task<> GiftChainBuySuccess(int level);

  bool isInit = false;
  std::shared_ptr<TimeModule::Timer> cutDown;
};

}  // namespace GameModule
