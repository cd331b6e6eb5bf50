#pragma once

#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace UIModule {

// The screen from the first frame until the game is ready. It does nothing by itself; see LoadingManager.
class LoadingPanel : public engine::Component {
 public:
  // Until then, progress is ignored.
  void SetProgressBarActive(bool active) { isProgressBarActive_ = active; }
  // From 0 to 1.
  void UpdateInfo(float progress);
  // Tells why it takes so long, with a button to start again.
  void ShowWait(std::string_view text);
  void HideWait();

  void OnStarted() override;
  void OnTick() override;

 private:
  engine::Label* Label(std::string_view path) const;

  bool isProgressBarActive_ = false;
  // The text as the layout has it; its last three characters are dots.
  std::string loadingText_;
  float sinceLastDot_ = 0;
  int dotNumber_ = 1;
};

}  // namespace UIModule
