#pragma once

#include <span>
#include <vector>

#include "engine/base/Ref.h"
#include "game/battle/board/HexCoord.h"

namespace engine {
class SceneObject;
}

namespace GameModule {

class HexBehaviour;

// Finds the tiles of the present board by place. What was destroyed reads as none, and a board stays known until the
// next one takes its place.
//
// Beside the real tiles there may be hidden ones, which fill the gaps of a board so that units over them stand
// somewhere.
class HexManager {
 public:
  using Hexes = std::span<const engine::Ref<HexBehaviour>>;

  // From a tile's centre to the middle of a side; tiles of a column stand twice as far apart.
  static constexpr float hexSize = 1;

  // The tiles of a new board, at their final places: tells each of them its coordinate, and the paths of them all.
  static void Initialize(Hexes hexes, Hexes hiddenOccupancyHexes = {});

  static HexBehaviour* GetHexBehaviour(HexCoord coord);
  // Of all real tiles.
  static std::vector<HexCoord> Coords();
  // The tile under a point; none over a gap.
  static HexBehaviour* TryGetHexAt(engine::Vec3 worldPos) { return GetHexBehaviour(HexCoordAt(worldPos)); }
  // How far one gets on the way to a point before the board ends: there, if a tile lies under it.
  static engine::Vec3 ClampToBoard(engine::Vec3 from, engine::Vec3 to);
  // The tile on which a unit at the point stands: over a gap the hidden one, where that is allowed, else the nearest
  // tile around.
  static HexBehaviour* TryGetOccupancyHexAt(engine::Vec3 worldPos, bool allowHiddenOccupancyHex = false);
  // Fills the list with the tiles round a coordinate, hidden ones too, as far as it reaches; returns their number.
  static int GetOccupancyNeighborHexesNonAlloc(HexCoord coord, std::span<HexBehaviour*> results);
  // Within the board's outermost centres.
  static bool IsInsideOccupancyBounds(engine::Vec3 worldPos);

  static engine::Vec3 GetWorldPositionFromQR(int q, int r) { return HexCentre({q, r}); }
};

}  // namespace GameModule
