#pragma once

#include <array>
#include <span>

#include "engine/base/Ref.h"
#include "game/battle/board/HexCoord.h"

namespace GameModule {

class HexBehaviour;
class StoneWallBehaviour;
struct Hit;

// The walls on a tile's six sides. They stand where the built land of a side ends: towards the other side, closed
// tiles, ruins and the board's edge. A wall that was broken never comes back.
class HexWalls {
 public:
  explicit HexWalls(HexBehaviour& hex) : hex_(hex) {}

  // None where there never was one. It may be hidden or broken.
  StoneWallBehaviour* At(WallType side) const { return sides_[static_cast<int>(side)].wall.Get(); }
  // Fills the list as far as it reaches, and says in the log when it is too short; returns the number.
  int GetNonAlloc(std::span<StoneWallBehaviour*> results) const;

  // Builds and hides walls as the tile and its neighbours stand now.
  void Judge();
  // Whether an opened tile without a building belongs, with others like it, to a building of its side.
  bool IsJoinedToBuilding() const;
  void ChangeIsEnemy(bool isEnemy);
  // Remembers which ones have been broken.
  void RecordFallen();
  void Tick();
  void HideUI();
  void DestroyAll();

  // True when the blow goes past the walls.
  bool Wound(const Hit& hit);

 private:
  struct Side {
    engine::Ref<StoneWallBehaviour> wall;
    bool isDead = false;
  };

  void Build(WallType side);
  void Hide(WallType side);
  void HideAll();
  // The wall that a blow from there meets; none through a gap.
  StoneWallBehaviour* Nearest(engine::Vec3 target) const;

  HexBehaviour& hex_;
  std::array<Side, kHexSides> sides_;
};

}  // namespace GameModule
