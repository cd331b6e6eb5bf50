#pragma once

#include "engine/render/Camera.h"
#include "engine/scene/Component.h"

namespace GameModule {

// A pose that the main camera takes over while this has the highest priority: that of its object, with its own lens.
class SceneVirtualCamera : public engine::Component {
 public:
  float orthographicSize = 13, fieldOfView = 60;
  int priority = 0;

  // Width by height, of the screen that it would fill.
  float Aspect() const;
  const engine::VirtualCamera& Pose();

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  engine::VirtualCamera pose_;
};

// On the camera that follows the virtual ones; without any, it is left alone.
class CameraBrain : public engine::Component {
 public:
  void SetBlendTime(float seconds) { blend_.blendTime = seconds; }
  void OnLateTick() override;

 private:
  engine::CameraBlend blend_;
};

}  // namespace GameModule
