#pragma once

namespace GameModule {

class RoleBehaviour;

// A unit vanishes, and dragons of fire fly from it to several enemies. They burn whom they pass and burst where they
// arrive; when the last one has, the unit is back at one of these places.
struct PandaFireDragonSplitHelper {
  int DragonCount = 3;
  int PathDamage = 0, ExplosionDamage = 0;
  float ExplosionRadius = 2, SearchRange = 10000, PathHitRadius = 1;
  // So far they fly in so many seconds.
  float DashDistance = 10, DashDuration = 0.45f;
  // Of the place where the unit comes back.
  float ReappearScatterRadius = 0.8f;

  // False, and nothing happens, when there is nobody to fly to.
  bool Execute(RoleBehaviour& owner) const;
};

}  // namespace GameModule
