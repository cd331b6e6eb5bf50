/*
 * Stores the state before telling the motions below, because GoOn leads to Play, which reads it.
 */
#include "engine/ui/Stillness.h"

#include "engine/ui/TweenAnimation.h"

namespace engine {

void Stillness::Set(bool on) {
  on_ = on;
  for (TweenAnimation* motion : Object().AllBelow<TweenAnimation>()) on ? motion->Wait() : motion->GoOn();
}

}  // namespace engine
