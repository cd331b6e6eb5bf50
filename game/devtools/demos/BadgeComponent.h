#pragma once

#include <string>

#include "game/ui/bindings/BadgeComponentComponents.h"

namespace Pipwork {
class BadgeNode;
}

namespace Pipwork::Demo {

// What waits at one node of the red-dot tree.
class BadgeComponent : public UIModule::BadgeComponentComponents {
 public:
  bool m_ShowNumber = true;

  // Only leaves can be counted.
  void Init(const std::string& name, bool isLeaf);
  void OnButtonExtendAddPointButtonClicked() override;
  void OnButtonExtendSubPointButtonClicked() override;

 private:
  void ShowNumber(const BadgeNode& node);
  void ShowCount(int count);

  std::string m_BadgeName;
};

}  // namespace Pipwork::Demo
