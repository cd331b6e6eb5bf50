/*
 * Draws the band from its present points at each painting, so changed points need no further call.
 */
#include "game/presentation/WorldLine.h"

#include "engine/render/Trail.h"

namespace GameModule {

void WorldLine::Paint(engine::DrawList& list, const engine::Camera& camera) {
  engine::DrawLine(list, camera, points, startWidth, endWidth, startColour, endColour);
}

}  // namespace GameModule
