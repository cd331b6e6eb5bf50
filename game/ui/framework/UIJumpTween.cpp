/*
 * Waits in OnTick, then plays two hops as one sequence that moves and stretches the element.
 */
#include "game/ui/framework/UIJumpTween.h"

#include "engine/base/Clock.h"
#include "engine/tween/SceneTweens.h"

namespace UIModule {

using engine::Ease;

void UIJumpTween::OnTick() {
  if (!active) return;
  timer -= engine::Clock::DeltaTime();
  if (timer > 0) return;
  timer = loopbase;
  Jump();
}

void UIJumpTween::Jump() {
  // Has to come before ground is read, or a hop cut short in the air would raise the ground for
  // good.
  Stop();
  engine::SceneObject* element = &Object();
  const float ground = element->RectPosition().y;
  auto jump = engine::Sequence::Make(this);
  // The number is how long the shape takes to settle. The hops last 0.3 + 0.2 and 0.3 + 0.3
  // seconds, 1.1 in all.
  for (const float landing : {0.2f, 0.3f}) {
    jump.Append(engine::MoveRectYTo(element, ground + hight, 0.3f));
    jump.Join(engine::ScaleTo(element, {scaleX, scaleY, 1}, 0.3f));
    jump.Append(engine::MoveRectYTo(element, ground, 0.2f).SetEase(Ease::Linear));
    jump.Join(engine::ScaleTo(element, 1, landing).SetEase(Ease::OutBack));
  }
  jump_ = jump;
}

// Back on the ground, so that the next hop begins there.
void UIJumpTween::Stop() {
  jump_.Kill(true);
}

}  // namespace UIModule
