#pragma once

#include "game/ui/bindings/BlessBadgeComponents.h"

namespace UIModule {

// The blessing of the day that a side carries into a battle; a tap tells what it does, and the next one hides that.
class BlessBadge : public BlessBadgeComponents {
 public:
  // Hidden unless there is exactly one, and as long as nobody gets any.
  void ShowBlessing(const std::vector<std::string>& ids);
  void OnButtonExtendBlessBadgeClicked() override;
};

}  // namespace UIModule
