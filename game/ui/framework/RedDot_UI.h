#pragma once

#include "game/ui/bindings/RedDot_UIComponents.h"

namespace UIModule {

// A red dot: an exclamation mark, or from 2 on the number of what waits.
class RedDot_UI : public RedDot_UIComponents {
 public:
  // The node that it counts for. One without a name shows what its panel tells it to.
  std::string badgeName;

  // With the name.
  engine::Task<> Show(PanelArgs args) override;
  void UpdateInfo(const PanelArgs& args) override;

  void SetNumberActive(bool active) { ObjectRedDotImage_Number()->SetActive(active); }
  void SetExclamationMarkActive(bool active) { ObjectRedDotImage_ExclamationMark()->SetActive(active); }
};

}  // namespace UIModule
