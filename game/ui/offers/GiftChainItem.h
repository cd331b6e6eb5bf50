#pragma once

#include "engine/tween/Tween.h"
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
  // What a gift that was taken shows next, and how the next one loses its lock. UpdateInfo sets all of it back.
  void AppendTaken(engine::Sequence& steps);
  void AppendFade(engine::Sequence& steps);
  void AppendUnlock(engine::Sequence& steps);

  void OnButtonExtendBuyClicked() override;

 private:
  void StopPulse();

  Gift gift_;
};

}  // namespace UIModule
