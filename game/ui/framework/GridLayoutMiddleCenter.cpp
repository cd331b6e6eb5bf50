/*
 * Places the children in rows by their index, with fixed spacing from middle to middle, whatever
 * their sizes.
 */
#include "game/ui/framework/GridLayoutMiddleCenter.h"

#include "engine/ui/Grid.h"

namespace ToolModule::UI {

using engine::SceneObject;
using engine::Vec2;

void GridLayoutMiddleCenter::Arrange() {
  // Also keeps the division below from dividing by zero.
  if (itemsPerRow <= 0) return;
  const std::vector<SceneObject*> items = engine::PlacedChildren(Object());
  const int count = static_cast<int>(items.size());
  for (int i = 0; i < count; ++i) {
    // Seven items at four per row leave three in row 1. With a spacing of 100 they stand at -100,
    // 0 and 100.
    const int row = i / itemsPerRow, inRow = std::min(itemsPerRow, count - row * itemsPerRow);
    const float down = verticalSpacing * static_cast<float>(row) + topPadding;
    const Vec2 at{horizontalSpacing * static_cast<float>(i % itemsPerRow) -
                      horizontalSpacing * static_cast<float>(inRow - 1) * 0.5f,
                  topToBottom ? -down : down};
    if (!(items[i]->RectPosition() == at)) items[i]->SetRectPosition(at);
  }
}

}  // namespace ToolModule::UI
