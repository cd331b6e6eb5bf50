#pragma once

#include <vector>

#include "engine/base/Colour.h"
#include "engine/base/Vec.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

// A band through points of the world: lightning, chains, aims.
class WorldLine : public WorldThing {
 public:
  // Places in the world, whatever its object's is.
  std::vector<engine::Vec3> points;
  float startWidth = 0.2f, endWidth = 0.2f;
  engine::Colour startColour, endColour;

  void Paint(engine::DrawList& list, const engine::Camera& camera) override;
};

}  // namespace GameModule
