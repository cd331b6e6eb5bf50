#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/UiPart.h"

namespace engine {

// A motion told in the layout, which runs as long as the element is shown: to the values that are set and back again.
// While it is not playing, the element is as it was.
class TweenAnimation : public Component {
 public:
  // What the element gets to: a factor of its scale, units from its place, degrees, alpha.
  float scale = 1;
  Vec2 move;
  float turn = 0, fade = 1;
  // One way.
  float seconds = 0.6f, delay = 0;
  // Rest after each time there and back.
  float pause = 0;
  // Begins again at its start instead of going back; with a pause, instead of playing the next time backwards.
  bool restarts = false;
  bool playsAtOnce = true;
  // How often, there and back counting as one; 0 for as long as it is shown.
  int times = 0;

  // Of an element that is hidden, or below a Stillness, it begins when it can be seen.
  void Play();
  void Stop();
  // Until it can be seen again.
  void Wait();
  void GoOn();
  bool Playing() const { return waits_ || tween_.IsActive(); }

  void OnEnabled() override;
  void OnDisabled() override { Wait(); }

 private:
  void Apply(float part);

  Tween tween_;
  bool waits_ = false;
  Vec3 startScale_;
  Vec2 startPlace_;
  float startTurn_ = 0, startAlpha_ = 1;
};

}  // namespace engine
