#pragma once

#include <functional>

#include "engine/scene/SceneObject.h"

namespace ToolModule {

// Moves its element to where another one stands, also while the game is paused.
class UIFlyingEffect : public engine::Component {
 public:
  // The part of the way for a part of the time, both from 0 to 1; slow at both ends unless set.
  std::function<float(float)> moveCurve;

  // `canvasRoot` is what the element lies in. Without a positive duration it takes 0.6 s.
  void Init(engine::Vec2 startLocalPos, const engine::SceneObject& targetRect, const engine::SceneObject& canvasRoot,
            float moveDuration, std::function<void()> onCompleteCallback);

  void OnTick() override;

 private:
  engine::Vec2 startPos, endPos;
  float duration = 0, elapsed = 0;
  bool playing = false;
  std::function<void()> onComplete;
};

}  // namespace ToolModule
