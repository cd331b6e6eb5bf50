#pragma once

#include "engine/scene/Component.h"

namespace UIFramework {

// Escape presses the close button of the panel that lies on top, and closes bubbles. Below the tutorials' veil, and
// where a panel must be answered, it does nothing.
class BackKey : public engine::Component {
 public:
  void OnTick() override;
};

}  // namespace UIFramework
