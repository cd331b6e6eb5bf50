#pragma once

#include "engine/base/Ref.h"
#include "engine/scene/Component.h"

namespace GameModule {
class SceneCamera;
}

namespace KDMTool {

// Keeps its object turned towards the main camera.
class TowardsTheCamera : public engine::Component {
 public:
  // Turns its back to it.
  bool reversal = false;

  void OnStarted() override;
  void OnLateTick() override;

 private:
  engine::Ref<GameModule::SceneCamera> _camera;
};

}  // namespace KDMTool
