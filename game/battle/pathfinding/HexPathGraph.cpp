/*
 * Turns the board's tiles into numbered nodes with links to their neighbours, and keeps for both
 * camps what each tile and side means to them. nodes_, coords_, kinds_ and links_ share one index,
 * and grid_ leads from a coordinate to it. Indices stay the same until Clear, since single nodes
 * are never removed. Rebuild reads everything; the Notify methods read again only the reported
 * tile and its surroundings, and raise the version when they changed something.
 */
#include "game/battle/pathfinding/HexPathGraph.h"

#include <cassert>
#include <limits>

#include "game/battle/board/HexSides.h"

namespace GameModule {
namespace {

HexEdgeKind EdgeKind(const std::uint8_t (&wall)[2], HexMoveCamp camp) {
  // Where walls of both camps stand on one side, the hostile one counts, for either camp.
  if (wall[static_cast<int>(OtherCamp(camp))]) return HexEdgeKind::EnemyWall;
  return wall[static_cast<int>(camp)] ? HexEdgeKind::FriendWall : HexEdgeKind::Open;
}

}  // namespace

HexNodeKind KindOf(const HexNode& node, HexMoveCamp camp) {
  const bool own = node.IsEnemyHex == (camp == HexMoveCamp::Enemy);
  if (node.HasArchitecture && !node.IsDestroy) return own ? HexNodeKind::FriendBuilding : HexNodeKind::EnemyBuilding;
  // Unopened tiles, ruins and destroyed buildings all end here as ground.
  if (!node.IsEmptyHex()) return HexNodeKind::Ground;
  // Territory that its own side has walled in counts as built up for that side, even on the other side's tile.
  const bool builtUp = node.ShouldHasWall ? own : node.HasWallOf(camp);
  return builtUp ? HexNodeKind::FriendBuilding : HexNodeKind::Ground;
}

// All nodes come first, because a link needs the indices of both ends. A tile listed twice keeps
// its first index and takes the later state.
void HexPathGraph::Rebuild(const HexPathBoard& board) {
  const int version = version_;
  Clear();
  std::vector<HexNode> tiles;
  board.ReadTiles(tiles);
  for (const HexNode& tile : tiles) {
    const int known = IndexOf(tile.Coord);
    if (known < 0) {
      Add(tile);
    } else {
      Refresh(known, tile);
    }
  }
  for (int index = 0; index < NodeCount(); ++index) BuildEdges(board, index);
  // Clear has raised the version already; setting it makes a rebuild count as one change, from 7
  // to 8 and not to 9.
  version_ = version + 1;
}

void HexPathGraph::Clear() {
  nodes_.clear();
  coords_.clear();
  kinds_.clear();
  links_.clear();
  grid_.clear();
  // A width of 0 tells Place to start a new grid around the next tile.
  gridWidth_ = gridHeight_ = 0;
  ++version_;
}

void HexPathGraph::NotifyHexChanged(const HexPathBoard& board, HexCoord coord) {
  HexNode tile;
  if (!board.ReadTile(coord, tile)) return;
  int index = IndexOf(coord);
  if (index < 0) {
    index = Add(tile);
  } else {
    Refresh(index, tile);
    // The old links go on both ends, so that none survives to a neighbour which the board no
    // longer gives.
    RemoveEdges(index);
  }
  BuildEdges(board, index);
  ++version_;
}

// Both tiles of each side are refreshed, since a wall can also change the kind of its tile. Links
// are overwritten in place and keep their order.
void HexPathGraph::NotifyWallChanged(const HexPathBoard& board, HexCoord wallHex) {
  const int index = IndexOf(wallHex);
  HexNode tile;
  if (index < 0 || !board.ReadTile(wallHex, tile)) return;
  Refresh(index, tile);
  for (const WallType side : HexSides::Links) {
    HexNode neighbour;
    const int other = IndexOf(wallHex + Across(side));
    if (other < 0 || !board.ReadTile(coords_[other], neighbour)) continue;
    Refresh(other, neighbour);
    BuildEdge(index, tile, other, neighbour, side);
  }
  ++version_;
}

int HexPathGraph::EdgeCount() const {
  std::size_t steps = 0;
  for (const Links& links : links_) steps += links.count;
  // Each connection is stored at both ends: three tiles that all touch hold 6 steps, which makes 3
  // edges.
  return static_cast<int>(steps / 2);
}

const HexPathGraph::Step* HexPathGraph::TryGetEdge(HexCoord from, HexCoord to) const {
  const int near = IndexOf(from), far = IndexOf(to);
  return near < 0 || far < 0 ? nullptr : FindStep(near, far);
}

std::optional<HexWall> HexPathGraph::TryGetWallBetween(HexCoord from, HexCoord to, HexMoveCamp wallCamp) const {
  const Step* step = TryGetEdge(from, to);
  const int place = step ? step->wall[static_cast<int>(wallCamp)] : 0;
  if (!place) return std::nullopt;
  for (const WallType side : HexSides::Links) {
    // Place 1 means that the wall belongs to the from tile, 2 to the tile beyond, where it stands
    // on the opposite side. If both have one, the near wall is returned.
    if (from + Across(side) == to) return place == 1 ? HexWall{from, side} : HexWall{to, Opposite(side)};
  }
  return std::nullopt;
}

const HexNode* HexPathGraph::TryGetNearestNode(engine::Vec3 position) const {
  const HexNode* best = nullptr;
  float bestDistance = std::numeric_limits<float>::infinity();
  for (const HexNode& node : nodes_) {
    const float distance = (position - node.WorldCenter).Ground().SquaredLength();
    // Of equally near nodes the first stays; an empty graph gives null.
    if (distance < bestDistance) {
      bestDistance = distance;
      best = &node;
    }
  }
  return best;
}

// Works on the nodes' walls rather than on the links, so the line may also start, end or pass
// where there is no tile.
bool HexPathGraph::CrossesWall(engine::Vec3 from, engine::Vec3 to, HexMoveCamp moveCamp) const {
  const HexWallState enemyWall = WallOf(OtherCamp(moveCamp));
  const engine::Vec2 way = (to - from).Ground();
  const bool endsOnTile = IndexOf(HexCoordAt(to)) >= 0;
  HexCoord hex = HexCoordAt(from);
  // From tile to tile, always through the side that the line meets first.
  for (int tiles = 0; tiles < 64; ++tiles) {
    const engine::Vec2 offset = (from - HexCentre(hex)).Ground();
    float nearest = 1;
    int exit = -1;
    for (int side = 0; side < kHexSides; ++side) {
      const engine::Vec2 outwards = Outwards(static_cast<WallType>(side));
      const float pace = way.Dot(outwards);
      // The share of the whole way at which the line meets this side, which lies at 1 along its
      // outward vector. From the centre with a pace of 4 that is (1 - 0) / 4 = 0.25. Sides that
      // the line runs along or away from cannot be its exit, which also keeps it from turning
      // back.
      const float reached = pace > 0 ? (1 - offset.Dot(outwards)) / pace : 1;
      if (reached < nearest) {
        nearest = reached;
        exit = side;
      }
    }
    // No side is met before the end of the way, so the line ends in this tile.
    if (exit < 0) return false;
    const WallType side = static_cast<WallType>(exit);
    const HexNode* here = TryGetNode(hex);
    hex = hex + Across(side);
    const HexNode* next = TryGetNode(hex);
    // The wall may belong to either tile. A gap in the board stops the line only if its end lies
    // on a tile.
    if ((here && here->Walls[exit] == enemyWall) ||
        (next ? next->Walls[static_cast<int>(Opposite(side))] == enemyWall : endsOnTile)) {
      return true;
    }
  }
  return false;
}

int HexPathGraph::Add(const HexNode& node) {
  // Links and grid store indices in 16 bits.
  assert(nodes_.size() < std::numeric_limits<std::int16_t>::max());
  const int index = NodeCount();
  nodes_.emplace_back();
  coords_.push_back(node.Coord);
  kinds_.emplace_back();
  links_.emplace_back();
  Refresh(index, node);
  Place(index);
  return index;
}

void HexPathGraph::Refresh(int index, const HexNode& node) {
  nodes_[index] = node;
  // Derived from the node for both camps; whoever replaces a node must come through here, or the
  // kinds would be outdated.
  kinds_[index] = {{KindOf(node, HexMoveCamp::Player), KindOf(node, HexMoveCamp::Enemy)}};
}

void HexPathGraph::Place(int index) {
  const HexCoord coord = coords_[index];
  // Reads start and width at each call, so the same lambda serves the grid before and after it has
  // grown.
  const auto cell = [this](HexCoord at) -> std::int16_t& {
    return grid_[static_cast<std::size_t>(at.r - gridStart_.r) * gridWidth_ + (at.q - gridStart_.q)];
  };
  const HexCoord end = gridStart_ + HexCoord{static_cast<int>(gridWidth_), static_cast<int>(gridHeight_)};
  if (coord.q < gridStart_.q || coord.r < gridStart_.r || coord.q >= end.q || coord.r >= end.r) {
    // A margin, so that a board that is read from its middle outwards grows the grid only a few times.
    constexpr int margin = 8;
    const bool first = gridWidth_ == 0;
    const HexCoord low{first ? coord.q : std::min(coord.q, gridStart_.q),
                       first ? coord.r : std::min(coord.r, gridStart_.r)};
    const HexCoord high{first ? coord.q + 1 : std::max(coord.q + 1, end.q),
                        first ? coord.r + 1 : std::max(coord.r + 1, end.r)};
    // A first tile at (0, 0) gives a start of (-8, -8) and 17 by 17 cells. A tile at q = 9 then
    // lies just outside, and the start moves to q = -16 with a width of 34.
    gridStart_ = low - HexCoord{margin, margin};
    gridWidth_ = high.q - low.q + 2 * margin;
    gridHeight_ = high.r - low.r + 2 * margin;
    grid_.assign(static_cast<std::size_t>(gridWidth_) * gridHeight_, -1);
    // The new layout moves every cell, so all earlier tiles are entered again; -1 marks a cell
    // without a tile.
    for (int known = 0; known < index; ++known) cell(coords_[known]) = static_cast<std::int16_t>(known);
  }
  cell(coord) = static_cast<std::int16_t>(index);
}

void HexPathGraph::BuildEdges(const HexPathBoard& board, int index) {
  // The neighbours' walls are read as they stand now; their nodes stay as they are until they are reported themselves.
  const HexNode& tile = nodes_[index];
  for (const WallType side : HexSides::Links) {
    HexNode neighbour;
    const int other = IndexOf(tile.Coord + Across(side));
    if (other >= 0 && board.ReadTile(coords_[other], neighbour)) BuildEdge(index, tile, other, neighbour, side);
  }
}

// Sets both directions at once, so they cannot disagree. Each records the wall from its own view:
// a wall on the from tile is 1 there and 2 on the way back.
void HexPathGraph::BuildEdge(int from, const HexNode& fromTile, int to, const HexNode& toTile, WallType side) {
  Step& there = Link(from, to);
  Step& back = Link(to, from);
  for (const HexMoveCamp camp : {HexMoveCamp::Player, HexMoveCamp::Enemy}) {
    const bool near = fromTile.Walls[static_cast<int>(side)] == WallOf(camp);
    const bool far = toTile.Walls[static_cast<int>(Opposite(side))] == WallOf(camp);
    there.wall[static_cast<int>(camp)] = near ? 1 : far ? 2 : 0;
    back.wall[static_cast<int>(camp)] = near ? 2 : far ? 1 : 0;
  }
  // A second loop, because the kind for one camp depends on the walls of both.
  for (const HexMoveCamp camp : {HexMoveCamp::Player, HexMoveCamp::Enemy}) {
    there.kind[static_cast<int>(camp)] = back.kind[static_cast<int>(camp)] = EdgeKind(there.wall, camp);
  }
}

void HexPathGraph::RemoveEdges(int index) {
  for (const Step& step : Steps(index)) {
    Links& back = links_[step.node];
    const auto end =
        std::remove_if(back.steps, back.steps + back.count, [&](const Step& s) { return s.node == index; });
    back.count = end - back.steps;
  }
  // Last, since the loop above still walks this list to find the neighbours.
  links_[index].count = 0;
}

HexPathGraph::Step& HexPathGraph::Link(int from, int to) {
  // Reusing a known step lets BuildEdge run again for the same pair, as it does in Rebuild from
  // both ends, without a double link.
  if (const Step* known = FindStep(from, to)) return const_cast<Step&>(*known);
  Links& links = links_[from];
  assert(links.count < kHexSides);
  Step& step = links.steps[links.count++];
  step = {static_cast<std::int16_t>(to)};
  return step;
}

const HexPathGraph::Step* HexPathGraph::FindStep(int from, int to) const {
  for (const Step& step : Steps(from)) {
    if (step.node == to) return &step;
  }
  return nullptr;
}

}  // namespace GameModule
