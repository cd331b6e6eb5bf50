#pragma once

#include <optional>
#include <span>
#include <vector>

#include "game/battle/pathfinding/HexPathBoard.h"

namespace GameModule {

// What entering a tile or crossing a side means to a moving side; the costs belong to HexMoveCostEvaluator.
enum class HexNodeKind : std::uint8_t { Ground, FriendBuilding, EnemyBuilding };
enum class HexEdgeKind : std::uint8_t { Open, FriendWall, EnemyWall };

HexNodeKind KindOf(const HexNode& node, HexMoveCamp camp);

// One tile after another, each linked to its neighbours. Nodes are numbered from 0 in the order in which they came, and
// keep their number until the next Rebuild or Clear, so that a search needs nothing but flat arrays.
class HexPathGraph {
 public:
  // From one node to a neighbour.
  struct Step {
    std::int16_t node = 0;
    // By moving camp. The other side's wall outweighs an own one on the same side.
    HexEdgeKind kind[2]{};
    // By the wall's camp: whether it stands on the near tile (1), the far tile (2) or nowhere.
    std::uint8_t wall[2]{};
  };

  void Rebuild(const HexPathBoard& board);
  void Clear();
  // Reads the tile and its sides anew; a new tile gets a node.
  void NotifyHexChanged(const HexPathBoard& board, HexCoord coord);
  // Reads the wall's tile, the tiles around it and the sides between them anew. Nothing without a node at the tile.
  void NotifyWallChanged(const HexPathBoard& board, HexCoord wallHex);

  // Rises with every applied change.
  int GraphVersion() const { return version_; }
  int NodeCount() const { return static_cast<int>(nodes_.size()); }
  int EdgeCount() const;

  // -1 when no tile stands there.
  int IndexOf(HexCoord coord) const {
    const auto column = static_cast<std::uint32_t>(coord.q) - static_cast<std::uint32_t>(gridStart_.q);
    const auto row = static_cast<std::uint32_t>(coord.r) - static_cast<std::uint32_t>(gridStart_.r);
    return column < gridWidth_ && row < gridHeight_ ? grid_[row * gridWidth_ + column] : -1;
  }
  const HexNode& Node(int index) const { return nodes_[index]; }
  HexCoord Coord(int index) const { return coords_[index]; }
  HexNodeKind Kind(int index, HexMoveCamp camp) const { return kinds_[index].of[static_cast<int>(camp)]; }
  // In the order in which the links were made, which decides between equally cheap paths.
  std::span<const Step> Steps(int index) const { return {links_[index].steps, links_[index].count}; }

  // None when no tile stands there.
  const HexNode* TryGetNode(HexCoord coord) const {
    const int index = IndexOf(coord);
    return index < 0 ? nullptr : &nodes_[index];
  }
  // None when the two are not linked.
  const Step* TryGetEdge(HexCoord from, HexCoord to) const;
  // The wall of this camp on the side between two linked tiles.
  std::optional<HexWall> TryGetWallBetween(HexCoord from, HexCoord to, HexMoveCamp wallCamp) const;
  // By horizontal distance; the first of equally near ones. None in an empty graph.
  const HexNode* TryGetNearestNode(engine::Vec3 position) const;
  // Whether the straight way between two points leads through a wall that stands against this side, or over a gap of
  // the board to a tile beyond.
  bool CrossesWall(engine::Vec3 from, engine::Vec3 to, HexMoveCamp moveCamp) const;

 private:
  struct Links {
    Step steps[kHexSides];
    std::size_t count = 0;
  };
  struct Kinds {
    HexNodeKind of[2];
  };

  int Add(const HexNode& node);
  void Refresh(int index, const HexNode& node);
  void Place(int index);
  void BuildEdges(const HexPathBoard& board, int index);
  void BuildEdge(int from, const HexNode& fromTile, int to, const HexNode& toTile, WallType side);
  void RemoveEdges(int index);
  Step& Link(int from, int to);
  const Step* FindStep(int from, int to) const;

  std::vector<HexNode> nodes_;
  std::vector<HexCoord> coords_;
  std::vector<Kinds> kinds_;
  std::vector<Links> links_;
  // Node numbers by coordinate over the board's extent.
  std::vector<std::int16_t> grid_;
  HexCoord gridStart_;
  std::uint32_t gridWidth_ = 0, gridHeight_ = 0;
  int version_ = 0;
};

}  // namespace GameModule
