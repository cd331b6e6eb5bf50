/*
 * Enters one sprite on the stage, just above the flying order, and leans it to match the way its
 * object points on the picture.
 */
#include "game/presentation/WorldMissile.h"

#include "engine/render/Camera.h"
#include "engine/render/Stage.h"
#include "engine/scene/SceneObject.h"

namespace GameModule {

void WorldMissile::Enter(engine::Stage& stage) {
  const engine::Affine& place = Object().World();
  // Measured between two points as the stage sees them, so that the camera's angle is part of the
  // lean. Only the direction counts, not the length.
  const engine::Vec2 ahead = stage.Seen(place.t + place.z) - stage.Seen(place.t);
  stage.Add(sprite, {.position = place.t,
                     .order = WorldOrder::Flying + 1,
                     .density = density,
                     .scale = place.x.Length(),
                     .pose = {.lean = -std::atan2(ahead.y, ahead.x) / engine::kDegrees},
                     .tint = colour});
}

}  // namespace GameModule
