#pragma once

#include "engine/render/Trail.h"
#include "game/presentation/WorldThing.h"

namespace GameModule {

// The band that its object leaves behind where it moves. Begins anew whenever it is switched on.
class WorldTrail : public WorldThing {
 public:
  engine::Trail trail;

  void OnEnabled() override;
  void OnLateTick() override;
  void Paint(engine::DrawList& list, const engine::Camera& camera) override { trail.Draw(list, camera); }
};

}  // namespace GameModule
