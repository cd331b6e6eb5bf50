#pragma once

#include <functional>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"
#include "game/publisher/AdButtonManager.h"

namespace UIModule {

// Makes a button of a layout one that gives something for a video: `+ AdButtonExtend` below it, and in the panel's code
//
//   AdButtonExtendBtnAd()->SetInfo("free_coins", [this] { Grant(); }, [this] { return left_ > 0; });
//
// The reward runs once the video was watched to its end, if the button is still there; see UIFramework::WatchVideo.
class AdButtonExtend : public engine::Component, public SDKModule::AdButtonManager::Button {
 public:
  static constexpr std::string_view DefaultPlacementName = "DefaultPlacement";

  // Takes the place of what was set before. Without a test the button can always be pressed; the test is asked whenever
  // the button comes into view.
  void SetInfo(std::string placementName, std::function<void()> onAdComplete, std::function<bool()> canShowVideo = {});
  // Gives at once, without a video.
  bool free = false;
  // Asks the test again; false lets nobody press.
  void SetVideoBtnInter(bool interactable) override;

  void OnCreated() override;
  void OnEnabled() override;
  void OnDisabled() override;

 private:
  void Clicked();

  std::string placementName_;
  std::function<void()> onAdComplete_;
  std::function<bool()> canShowVideo_;
};

}  // namespace UIModule
