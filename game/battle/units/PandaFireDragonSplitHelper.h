#pragma once

#include "engine/task/Task.h"
#include "game/battle/units/RoleBehaviour.h"

namespace GameModule {

// A unit dissolves into dragons of fire. Each flies in a bow to another enemy, burns whoever it passes over and bursts
// where it arrives; then the unit stands at one of these places.
struct PandaFireDragonSplitHelper {
  int dragonCount = 3, pathDamage = 0, explosionDamage = 0;
  float explosionRadius = 2, searchRange = 10000;
  // Seconds for so long a way.
  float dashDistance = 10, dashDuration = 0.45f;
  float pathHitRadius = 1, reappearScatterRadius = 0.8f;

  // False when there is nobody to fly to; then nothing happens.
  static engine::Task<bool> ExecuteAsync(RoleBehaviour& owner, PandaFireDragonSplitHelper split);
};

}  // namespace GameModule
