/*
 * Keeps the index of the current board and finds the tile at a coordinate or a point. Initialize
 * has to run for each board before the queries, because it replaces the shared index, writes the
 * coordinates into the tiles and rebuilds the paths. One map holds the ordinary tiles; a second
 * adds hidden ones for questions of occupancy.
 */
#include "game/battle/board/HexManager.h"

#include <cassert>
#include <limits>

#include "engine/scene/SceneObject.h"
#include "game/battle/board/BoardPaths.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/HexSides.h"

namespace GameModule {
namespace {

// Tiles by their coordinates. Everybody asks all the time, and no board is wider than this.
class Map {
 public:
  // False where there is one already.
  bool Add(HexCoord coord, HexBehaviour* hex) {
    // Coordinates run from -32 to 31 on both axes. Find checks this itself, while Add relies on
    // its caller.
    assert(Holds(coord));
    auto& place = places_[PlaceOf(coord)];
    if (place) return false;
    place = hex;
    coords_.push_back(coord);
    return true;
  }
  HexBehaviour* Find(HexCoord coord) const { return Holds(coord) ? places_[PlaceOf(coord)].Get() : nullptr; }
  const std::vector<HexCoord>& Coords() const { return coords_; }

 private:
  static constexpr int kReach = 32, kWidth = 2 * kReach;
  static bool Holds(HexCoord coord) {
    return coord.q >= -kReach && coord.q < kReach && coord.r >= -kReach && coord.r < kReach;
  }
  static std::size_t PlaceOf(HexCoord coord) {
    return static_cast<std::size_t>((coord.q + kReach) * kWidth + coord.r + kReach);
  }

  std::vector<engine::Ref<HexBehaviour>> places_ = std::vector<engine::Ref<HexBehaviour>>(kWidth * kWidth);
  std::vector<HexCoord> coords_;
};

constexpr float kBoundsPadding = 0.01f;
// As far as a unit may stand from its tile's centre, in corner distances.
constexpr float kFallbackDistance = 1.5f * 3.4641016f / 3 * HexManager::hexSize;

struct Index {
  Map hexes;
  // The same and the hidden ones.
  Map occupancy;
  bool usesHidden = false;
  // The limits start inside out, so the first tile sets all four.
  float minX = std::numeric_limits<float>::max(), maxX = -minX, minZ = minX, maxZ = -minX;
} board;

}  // namespace

void HexManager::Initialize(Hexes hexes, Hexes hiddenOccupancyHexes) {
  board = {};
  for (const auto& hex : hexes) {
    if (!hex) continue;
    const engine::Vec3 position = hex->Object().Position();
    hex->HexCoord = HexCoordAt(position);
    board.hexes.Add(hex->HexCoord, hex.Get());
    board.minX = std::min(board.minX, position.x);
    board.maxX = std::max(board.maxX, position.x);
    board.minZ = std::min(board.minZ, position.z);
    board.maxZ = std::max(board.maxZ, position.z);
  }
  // Copied before the hidden tiles are added, so these stay out of hexes and its bounds. A hidden
  // tile on a taken coordinate is refused, and the ordinary one keeps its place.
  board.occupancy = board.hexes;
  for (const auto& hex : hiddenOccupancyHexes) {
    if (!hex || !hex->IsHiddenOccupancyHex) continue;
    hex->HexCoord = HexCoordAt(hex->Object().Position());
    board.usesHidden |= board.occupancy.Add(hex->HexCoord, hex.Get());
  }
  BoardPaths::Rebuild(hexes);
}

HexBehaviour* HexManager::GetHexBehaviour(HexCoord coord) {
  return board.hexes.Find(coord);
}

std::vector<HexCoord> HexManager::Coords() {
  return board.hexes.Coords();
}

bool HexManager::IsInsideOccupancyBounds(engine::Vec3 worldPos) {
  return board.hexes.Coords().empty() ||
         (worldPos.x >= board.minX - kBoundsPadding && worldPos.x <= board.maxX + kBoundsPadding &&
          worldPos.z >= board.minZ - kBoundsPadding && worldPos.z <= board.maxZ + kBoundsPadding);
}

// Halves the stretch between the last point known on the board and one off it, taking from as on
// the board. A distance of 2 shrinks to 0.0625 in five steps and stops there. With equal points
// the loop does not run, so nothing is divided by zero.
engine::Vec3 HexManager::ClampToBoard(engine::Vec3 from, engine::Vec3 to) {
  if (TryGetHexAt(to)) return to;
  constexpr int kSteps = 10;
  constexpr float kNearEnough = 0.1f;
  const float distance = Distance(from, to);
  float on = 0, off = distance;
  for (int step = 0; step < kSteps && off - on >= kNearEnough; ++step) {
    const float middle = (on + off) / 2;
    (TryGetHexAt(Lerp(from, to, middle / distance)) ? on : off) = middle;
  }
  return on > 0 ? Lerp(from, to, on / distance) : from;
}

HexBehaviour* HexManager::TryGetOccupancyHexAt(engine::Vec3 worldPos, bool allowHiddenOccupancyHex) {
  const HexCoord coord = HexCoordAt(worldPos);
  HexBehaviour* exact = board.occupancy.Find(coord);
  if (exact && !exact->IsHiddenOccupancyHex) return exact;
  // Comes after the ordinary tile but before the hidden one, so hidden tiles outside the padded
  // bounds are not returned.
  if (board.usesHidden && !IsInsideOccupancyBounds(worldPos)) return nullptr;
  if (exact && allowHiddenOccupancyHex) return exact;

  HexBehaviour* nearest = nullptr;
  float nearestDistance = kFallbackDistance * kFallbackDistance;
  for (const WallType side : HexSides::Occupancy) {
    HexBehaviour* hex = board.occupancy.Find(coord + Across(side));
    if (!hex || (hex->IsHiddenOccupancyHex && !allowHiddenOccupancyHex)) continue;
    const float distance = (hex->Object().Position() - worldPos).SquaredLength();
    // The first candidate may lie exactly at the limit; later ones must be strictly nearer, so a
    // tie goes to the earlier side.
    if (nearest ? distance >= nearestDistance : distance > nearestDistance) continue;
    nearest = hex;
    nearestDistance = distance;
  }
  return nearest;
}

// Missing sides leave no gap, so a position in results does not tell the side. Hidden tiles are
// included, and entries from the returned count on are not written.
int HexManager::GetOccupancyNeighborHexesNonAlloc(HexCoord coord, std::span<HexBehaviour*> results) {
  int count = 0;
  for (const WallType side : HexSides::Clockwise) {
    if (count == static_cast<int>(results.size())) break;
    if (HexBehaviour* hex = board.occupancy.Find(coord + Across(side))) results[count++] = hex;
  }
  return count;
}

}  // namespace GameModule
