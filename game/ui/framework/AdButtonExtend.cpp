/*
 * Connects a layout's button to a reward that is given after a video, or at once when free is set.
 * SetInfo stores the reward and the test, and Clicked uses them. While enabled, the button is
 * registered with AdButtonManager.
 */
#include "game/ui/framework/AdButtonExtend.h"

#include "game/data/CloudSaveManager.h"
#include "game/ui/framework/ButtonExtend.h"
#include "game/ui/framework/RewardedVideo.h"

namespace UIModule {

void AdButtonExtend::OnCreated() {
  if (auto* button = Object().Get<UIAnim::ButtonExtend>()) button->OnClick().Add(this, &AdButtonExtend::Clicked);
}

void AdButtonExtend::SetInfo(std::string placementName, std::function<void()> onAdComplete,
                             std::function<bool()> canShowVideo) {
  placementName_ = placementName.empty() ? std::string(DefaultPlacementName) : std::move(placementName);
  onAdComplete_ = std::move(onAdComplete);
  canShowVideo_ = std::move(canShowVideo);
  SetVideoBtnInter(true);
}

void AdButtonExtend::OnEnabled() {
  SDKModule::AdButtonManager::Instance().RegisterButtonToButtonEvents(*this);
}
void AdButtonExtend::OnDisabled() {
  // Existing may give null, and then there is nothing to leave.
  if (auto* manager = SDKModule::AdButtonManager::Existing()) manager->UnRegisterButtonToButtonEvents(*this);
}

void AdButtonExtend::SetVideoBtnInter(bool interactable) {
  if (auto* button = Object().Get<UIAnim::ButtonExtend>()) {
    // The test can only narrow the request: false disables the button without asking it.
    button->SetInteractable(interactable && (!canShowVideo_ || canShowVideo_()));
  }
}

void AdButtonExtend::Clicked() {
  if (!onAdComplete_) return;
  if (free) {
    // It may set another reward.
    const auto reward = onAdComplete_;
    reward();
    return SDKModule::CloudSaveManager::Instance().SaveAtOnce();
  }
  // The reward is copied, so a SetInfo during the video doesn't change what this one pays.
  UIFramework::WatchVideo(placementName_, [button = engine::Ref<AdButtonExtend>(this), reward = onAdComplete_] {
    if (button) reward();
  });
}

}  // namespace UIModule
