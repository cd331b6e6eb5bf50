#pragma once

#include "engine/scene/Component.h"

namespace engine {
class Label;
}

namespace Zandor::Utils {

// Shows the trusted time on a label, for developers.
class DebugVisualizer : public engine::Component {
 public:
  explicit DebugVisualizer(engine::Ref<engine::Label> timeDisplay);
  void OnTick() override;

 private:
  engine::Ref<engine::Label> timeDisplay_;
};

}  // namespace Zandor::Utils
