#pragma once

#include <functional>
#include <string_view>

#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// The publisher's services. There are none on a desktop, so whoever waits for them goes on at once.
class BFSDKManager : public ToolModule::ManagerBase<BFSDKManager> {
 public:
  engine::Task<> Init() override { co_return; }
  // Set by the start-up, once it has heard how the services began.
  bool InitSuccess = false;
  // The handler takes the outcome as a text, also when it comes late.
  template <class O, class M>
  void SubscribeOnInitFinishedEvent(O* object, M method) {
    (object->*method)("None");
  }
  // There are no ads on a desktop. The callback hears whether one was shown to its end.
  bool InterstitialCanBeShown() const { return false; }
  void ShowInterstitial(std::function<void(bool)> onEnd, bool ignoreConditions, std::string_view interstitialType) {
    onEnd(false);
  }
  // An offer to watch a video can be seen.
  void OnRewardedVideoButtonShown(std::string_view placement) {}
  // Reports go with the player's rank from then on.
  void AddZELDanNumSessionContextParameter() {}
  void AddZELCurrentArenaIndexSessionContextParameter() {}
};

}  // namespace SDKModule
