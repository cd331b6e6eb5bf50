#pragma once

#include <string>

#include "game/battle/effects/EntityBase.h"

namespace GameModule {

// A hit that lands later, when whoever dealt it may be gone: it keeps its force and its credit, and loses the attacker.
class KeptHit {
 public:
  KeptHit(const Hit& hit) : hit_(hit), id_(hit.id), attacker_(hit.attacker) {}

  Hit Now() const {
    Hit hit = hit_;
    hit.id = id_;
    hit.attacker = attacker_.Get();
    // Nobody rises for a lord who is gone.
    hit.burnsToSkeleton = hit.burnsToSkeleton && (hit.attacker || hit.skeletonLevel > 0);
    return hit;
  }

 private:
  Hit hit_;
  std::string id_;
  engine::Life<EntityBase> attacker_;
};

}  // namespace GameModule
