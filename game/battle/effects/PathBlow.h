#pragma once

#include <algorithm>
#include <vector>

#include "game/battle/effects/Targets.h"

namespace GameModule {

// Strikes whoever stands on a way that something takes piece by piece: a charge, a dragon. Each once, hidden or not.
class PathBlow {
 public:
  PathBlow(engine::Vec3 from, float hitRadius, bool ownerIsEnemy,
           BattleSpatialTargetMask mask = BattleSpatialTargetMask::AllEnemyEntities)
      : last_(from), hitRadius_(hitRadius), ownerIsEnemy_(ownerIsEnemy), mask_(mask) {}

  // On to here; `blow` tells the hit for each whom it meets. Waits for more than a short step, unless it is the last.
  template <class Blow>
  void MoveTo(engine::Vec3 to, const Blow& blow, bool isLast = false) {
    constexpr float kStep = 0.1f;
    if (!isLast && Distance(last_, to) < kStep) return;
    for (EntityBase* target : Targets::Along(std::exchange(last_, to), to, hitRadius_, ownerIsEnemy_, mask_)) {
      if (std::ranges::find(struck_, target->Object().Id()) != struck_.end()) continue;
      struck_.push_back(target->Object().Id());
      if (const Hit hit = blow(); hit.damage > 0) target->Wound(hit);
    }
  }

 private:
  engine::Vec3 last_;
  float hitRadius_;
  bool ownerIsEnemy_;
  BattleSpatialTargetMask mask_;
  std::vector<int> struck_;
};

}  // namespace GameModule
