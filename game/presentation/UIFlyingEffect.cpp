/*
 * Init fixes both ends of the way once, and each tick places the element between them by real time
 * until the duration is over. A target that moves after Init is not followed.
 */
#include "game/presentation/UIFlyingEffect.h"

#include "engine/base/Clock.h"
#include "game/presentation/UITool.h"

namespace ToolModule {

void UIFlyingEffect::Init(engine::Vec2 startLocalPos, const engine::SceneObject& targetRect,
                          const engine::SceneObject& canvasRoot, float moveDuration,
                          std::function<void()> onCompleteCallback) {
  startPos = startLocalPos;
  endPos = UITool::CalPositionAt(targetRect, canvasRoot);
  duration = moveDuration > 0 ? moveDuration : 0.6f;
  elapsed = 0;
  onComplete = std::move(onCompleteCallback);
  playing = true;
  Object().SetRectPosition(startPos);
}

void UIFlyingEffect::OnTick() {
  if (!playing) return;
  elapsed += engine::Clock::RealDeltaTime();
  const float t = engine::Clamp01(elapsed / duration);
  // By default a quarter of the time gives 0.0625 * 2.5, about 0.16 of the way, and half gives
  // half.
  const float way = engine::Clamp01(moveCurve ? moveCurve(t) : t * t * (3 - 2 * t));
  Object().SetRectPosition(startPos + (endPos - startPos) * way);
  if (t < 1) return;
  // The state is closed and the callback taken out before it runs, so that it may call Init for
  // another flight.
  playing = false;
  if (const auto done = std::exchange(onComplete, {})) done();
}

}  // namespace ToolModule
