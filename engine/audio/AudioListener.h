#pragma once

#include "engine/scene/Component.h"

namespace engine {

// The ears: sounds are heard from this object's place. There is one.
class AudioListener : public Component {
 public:
  void OnLateTick() override;
};

}  // namespace engine
