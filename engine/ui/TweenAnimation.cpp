/*
 * Plays one motion as a single number that runs between 0 and 1 and is turned into scale, place,
 * angle and alpha by Apply. Play notes the resting values first, and Stop writes them back. What
 * cannot be seen is remembered in waits_, and OnEnabled or GoOn then starts it from the beginning.
 */
#include "engine/ui/TweenAnimation.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Stillness.h"

namespace engine {

void TweenAnimation::OnEnabled() {
  if (playsAtOnce || waits_) Play();
}

void TweenAnimation::Wait() {
  // Asked before Stop, which clears waits_; one that waits already goes on waiting.
  const bool wasPlaying = Playing();
  Stop();
  waits_ = wasPlaying;
}

void TweenAnimation::GoOn() {
  if (waits_) Play();
}

void TweenAnimation::Play() {
  // Puts a running motion back first, or the values noted below would be taken from the middle of
  // it.
  Stop();
  SceneObject& element = Object();
  const Stillness* still = element.GetAbove<Stillness>();
  waits_ = !element.ActiveInTree() || (still && still->IsOn());
  if (waits_) return;
  startScale_ = element.LocalScale();
  startPlace_ = element.RectPosition();
  startTurn_ = element.LocalEuler().z;
  if (fade != 1) startAlpha_ = element.GetOrAdd<CanvasGroup>()->Alpha();
  const TweenLoop kind = restarts ? TweenLoop::Restart : TweenLoop::Yoyo;
  const auto move = [this](float from, float to) {
    return Tween::Value(
        from, to, seconds, [this](float part) { Apply(part); }, this);
  };
  if (pause > 0) {
    Sequence hops = Sequence::Make(this);
    // One loop is already there and back, so `times` is not doubled as it is below.
    hops.Append(move(0, 1)).Append(move(1, 0)).AppendInterval(pause).SetDelay(delay);
    tween_ = hops.SetLoops(times > 0 ? times : -1, kind);
    return;
  }
  tween_ = move(0, 1);
  tween_.SetEase(restarts ? Ease::Linear : Ease::InOutSine).SetDelay(delay);
  // Going back is a loop of its own: 3 times make 6 loops, or 3 when it restarts.
  const int ways = restarts ? 1 : 2;
  tween_.SetLoops(times > 0 ? times * ways : -1, kind);
}

void TweenAnimation::Stop() {
  waits_ = false;
  if (!tween_.IsActive()) return;
  tween_.Kill();
  Apply(0);
}

void TweenAnimation::Apply(float part) {
  SceneObject& element = Object();
  // What is left at its neutral value is not written, so other code may set it meanwhile.
  if (scale != 1) element.SetLocalScale(startScale_ * Lerp(1, scale, part));
  if (move != Vec2{}) element.SetRectPosition(startPlace_ + move * part);
  if (turn != 0) element.SetLocalEuler({0, 0, startTurn_ + turn * part});
  if (fade != 1) element.GetOrAdd<CanvasGroup>()->SetAlpha(Lerp(startAlpha_, fade, part));
}

}  // namespace engine
