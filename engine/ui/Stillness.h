#pragma once

#include "engine/scene/Component.h"

namespace engine {

// Each TweenAnimation below it waits while it is on. For what is shown, but lies outside of the screen.
class Stillness : public Component {
 public:
  bool IsOn() const { return on_; }
  void Set(bool on);

 private:
  bool on_ = false;
};

}  // namespace engine
