/*
 * Adds up frame times to move the object along x or y and to flip its direction after five
 * seconds, starting in a direction drawn at random.
 */
#include "game/presentation/DecorationAnimationBehaviour.h"

#include "engine/base/Clock.h"
#include "engine/base/Dice.h"
#include "engine/scene/SceneObject.h"

namespace GameModule {

void DecorationAnimationBehaviour::OnCreated() {
  ro = engine::Dice::Seen().RangeInclusive(0, 100) > 50;
}

void DecorationAnimationBehaviour::OnTick() {
  const float way = engine::Clock::DeltaTime() * (ro ? 1.f : -1.f);
  Object().Translate(moveType == MoveType::Vertical ? engine::Vec3{0, way, 0} : engine::Vec3{way, 0, 0});
  ftime += engine::Clock::DeltaTime();
  if (ftime < 5) return;
  // What exceeds five seconds is dropped, so a stretch can last up to a frame longer.
  ftime = 0;
  ro = !ro;
}

}  // namespace GameModule
