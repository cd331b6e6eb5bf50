/*
 * Feeds the trail at late ticks; clearing it on enabling keeps the old place from being joined to
 * the new.
 */
#include "game/presentation/WorldTrail.h"

#include "engine/base/Clock.h"
#include "engine/scene/SceneObject.h"

namespace GameModule {

void WorldTrail::OnEnabled() {
  WorldThing::OnEnabled();
  trail.Clear();
}

void WorldTrail::OnLateTick() {
  trail.Update(Object().Position(), engine::Clock::GameTime());
}

}  // namespace GameModule
