/*
 * Carries a leaf's new number up the tree: each parent sums its children, calls its listeners and
 * passes the change on to its own parent.
 */
#include "game/ui/framework/BadgeNode.h"

#include "engine/base/Log.h"

namespace Pipwork {

void BadgeNode::SetNumber(int number) {
  if (ChildNodeDict.size()) {
    engine::Log::Error("Only can set last node: " + NodeName);
    return;
  }
  PointNumber = number;
  OnPointNumberChangedEvent(*this);
  if (Parent) Parent->ChangePredPointNum();
}

void BadgeNode::ChangePredPointNum() {
  // Summed afresh each time: children with 2 and 1 give 3, and when the first drops to 0 the sum
  // is 1.
  PointNumber = 0;
  for (const auto& [name, child] : ChildNodeDict) PointNumber += child->PointNumber;
  OnPointNumberChangedEvent(*this);
  if (Parent) Parent->ChangePredPointNum();
}

}  // namespace Pipwork
