#pragma once

#include "game/ui/bindings/GiftChainItemComponents.h"

namespace UIModule {

// A gift of a chain: taken, the next one, or still locked.
class GiftChainItem : public GiftChainItemComponents {
 public:
  struct Gift {
    // Its place in a day's chain, its level in that of the weekend, which has no name.
    int level = 0;
    std::string chain, iapId, rewards;
    // Blank: the name of what it holds.
    std::string name;
  };

  using GiftChainItemComponents::UpdateInfo;
  // So many behind the next gift; below 0 for those that were taken.
  void UpdateInfo(const Gift& gift, int ahead, const std::string& placement);
  void PlayTaken();
  void PlayUnlock();

  void OnButtonExtendBuyClicked() override;

 private:
  Gift gift_;
};

}  // namespace UIModule
