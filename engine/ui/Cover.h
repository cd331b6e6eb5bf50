#pragma once

#include "engine/ui/UiPart.h"

namespace engine {

// Scales its element so that it just covers the screen, whatever the window's shape.
class Cover : public UiPart {
 public:
  void Arrange() override;
};

}  // namespace engine
