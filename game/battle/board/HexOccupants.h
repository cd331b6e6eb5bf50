#pragma once

#include <span>
#include <vector>

#include "engine/base/Ref.h"
#include "game/battle/effects/EntityBase.h"

namespace GameModule {

// The units that stand on a tile, by side, in the order in which they came. A unit is on one tile at a time.
class HexOccupants {
 public:
  struct Occupant {
    int instanceId = 0;
    // Absent once the unit is back in its pool.
    engine::Life<EntityBase> role;
  };

  std::span<const Occupant> Of(bool playerCamp) const { return playerCamp ? player_ : enemy_; }
  // Rises with every change.
  int Version() const { return version_; }

  // All return false when that changes nothing.
  bool Add(int instanceId, bool player, EntityBase& role);
  bool Remove(int instanceId, bool player);
  bool ChangeCamp(int instanceId, bool player, EntityBase& role);
  // Drops those for whom the test fails.
  template <class Test>
  void Keep(Test test) {
    for (auto* list : {&player_, &enemy_}) {
      version_ += static_cast<int>(std::erase_if(*list, [&](const Occupant& occupant) { return !test(occupant); }));
    }
  }

 private:
  std::vector<Occupant>& List(bool player) { return player ? player_ : enemy_; }

  std::vector<Occupant> player_, enemy_;
  int version_ = 0;
};

}  // namespace GameModule
