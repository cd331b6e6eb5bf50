#pragma once

#include "engine/tween/Tween.h"
#include "game/ui/bindings/UserResourceUIComponents.h"

namespace UIModule {

// A counter of the resource bar. Its text is a balance in short: "1234K".
class UserResourceUI : public UserResourceUIComponents {
 public:
  // Set by the layout; a tap leads to where this resource is sold.
  std::string resId;

  // The balance as a text.
  void UpdateInfo(const PanelArgs& args) override;
  // Bounces, and counts up by what has arrived.
  void DoAni(std::string_view num, float aniTIme);
  void ScrollNumber(int fromVal, int toVal, float dur, std::string unit);
  void KillTween() { _tween.Kill(); }
  void ChangeScaleToOri();

  void OnCreated() override;
  void OnButtonExtendUserResourceUIClicked() override;

 private:
  float oriScale = 1;
  engine::Tween _tween;
  // What the running count will end at.
  std::string end_;
};

}  // namespace UIModule
