#pragma once

#include <memory>
#include <string>

#include "engine/base/Callbacks.h"
#include "engine/base/OrderedMap.h"

namespace Pipwork {

// A node of the red-dot tree. Leaves are counted; every other node has the sum of its children.
class BadgeNode {
 public:
  std::string NodeName;
  int PointNumber = 0;
  BadgeNode* Parent = nullptr;
  engine::OrderedMap<std::string, std::unique_ptr<BadgeNode>> ChildNodeDict;
  // Called whenever the number was set, here or below, also to what it was.
  engine::Callbacks<const BadgeNode&> OnPointNumberChangedEvent;

  // For leaves only.
  void SetNumber(int number);
  // Sums up the children, from here to the root.
  void ChangePredPointNum();
};

}  // namespace Pipwork
