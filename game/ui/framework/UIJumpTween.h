#pragma once

#include <string>

#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"

namespace UIModule {

// Lets its element hop twice every few seconds, to draw the eye.
class UIJumpTween : public engine::Component {
 public:
  // Seconds to the first hop, and between all others.
  float delayTime = 2, loopbase = 3;
  // How narrow and how tall it is at the top, and how high that is.
  float scaleX = 0.8f, scaleY = 1.15f, hight = 80;
  bool active = true;

  void OnStarted() override { timer = delayTime; }
  void OnTick() override;
  void OnDisabled() override { Stop(); }

 private:
  void Jump();
  void Stop();

  float timer = 2;
  engine::Tween jump_;
};

}  // namespace UIModule
