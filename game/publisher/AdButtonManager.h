#pragma once

#include <string>
#include <vector>

#include "game/core/startup/ManagerBase.h"

namespace SDKModule {

// Knows all buttons in view that give something for a video, and whether the player holds coupons for videos.
class AdButtonManager : public ToolModule::ManagerBase<AdButtonManager> {
 public:
  struct Button {
    // Whether it can be pressed, as far as this manager goes; it may have a test of its own.
    virtual void SetVideoBtnInter(bool interactable) = 0;

   protected:
    ~Button() = default;
  };

  engine::Task<> Init() override { co_return; }
  // From when it comes into view until it leaves it. Once is enough.
  void RegisterButtonToButtonEvents(Button& button);
  void UnRegisterButtonToButtonEvents(Button& button);

  // With the new balance as players read it. The first coupon unlocks the buttons.
  void OnVideoCouponsNumberChanged(const std::string& count);
  bool IsNeedWatchAds() const { return isNeedWatchAds_; }
  bool btnInteractable = true;

 private:
  std::vector<Button*> adButtons_;
  bool isNeedWatchAds_ = true;
};

}  // namespace SDKModule
