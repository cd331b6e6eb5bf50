#pragma once

#include "engine/ui/UiPart.h"

namespace ToolModule::UI {

// Rows that are centred each for itself around the element's middle, the last one too. Children keep their sizes.
class GridLayoutMiddleCenter : public engine::UiPart {
 public:
  int itemsPerRow = 4;
  float horizontalSpacing = 100, verticalSpacing = 100, topPadding = 0;
  bool topToBottom = true;

  // Happens by itself; call it to read places at once.
  void Arrange() override;
  bool PlacesChildren() const override { return true; }
};

}  // namespace ToolModule::UI
