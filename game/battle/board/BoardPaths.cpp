/*
 * Copies the state of the tiles and their walls into plain nodes for whichever path search is in
 * use. Rebuild stores the new board's tiles in one shared board object, which the searches read
 * through HexPathBoard. Later changes are reported tile by tile or wall by wall, and the older
 * grid, if it is the one in use, is asked to look again at that spot.
 */
#include "game/battle/board/BoardPaths.h"

#include <vector>

#include "engine/scene/SceneObject.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/board/StoneWallBehaviour.h"
#include "game/battle/pathfinding/HexPathRuntimeService.h"
#include "game/battle/pathfinding/grid/PathGrid.h"

namespace GameModule {
namespace {

HexNode Read(const HexBehaviour& hex) {
  HexNode node;
  node.Coord = hex.HexCoord;
  node.WorldCenter = hex.Center();
  node.IsOpened = hex.isOpened;
  node.IsDestroy = hex.isDestroy;
  node.HasArchitecture = hex.hasArchitecture;
  node.IsEnemyHex = hex.isEnemyHex;
  node.ShouldHasWall = hex.shouldHasWall;
  for (int side = 0; side < kHexSides; ++side) {
    const StoneWallBehaviour* wall = hex.Wall(static_cast<WallType>(side));
    // A side without a wall, or with a fallen one, keeps the node's default state.
    if (wall && wall->IsStanding()) node.Walls[side] = wall->isEnemy ? HexWallState::Enemy : HexWallState::Player;
  }
  return node;
}

// Stays for the whole run; the tiles of a former board read as absent.
class Board final : public HexPathBoard {
 public:
  std::vector<engine::Ref<HexBehaviour>> hexes;

  void ReadTiles(std::vector<HexNode>& tiles) const override {
    tiles.clear();
    for (const auto& hex : hexes) {
      if (hex) tiles.push_back(Read(*hex));
    }
  }
  // Looks the tile up through HexManager, not in the stored list; on false, tile is left
  // untouched.
  bool ReadTile(HexCoord coord, HexNode& tile) const override {
    const HexBehaviour* hex = HexManager::GetHexBehaviour(coord);
    if (hex) tile = Read(*hex);
    return hex != nullptr;
  }
} board;

}  // namespace

// The older grid scans the board only when the hex graph was not rebuilt from it.
void BoardPaths::Rebuild(HexManager::Hexes hexes) {
  board.hexes.assign(hexes.begin(), hexes.end());
  if (!HexPathRuntimeService::Instance().TryRebuildGraph(board)) PathGrid::Active().Scan(board);
}

void BoardPaths::HexChanged(const HexBehaviour& hex) {
  HexPathRuntimeService::Instance().NotifyHexChanged(hex.HexCoord);
  LookAgain(hex);
}

void BoardPaths::WallChanged(const HexBehaviour& hex, WallType side) {
  HexPathRuntimeService::Instance().NotifyWallChanged({hex.HexCoord, side});
  LookAgain(hex);
}

void BoardPaths::LookAgain(const HexBehaviour& hex) {
  if (!HexPathRuntimeService::IsEnabled()) PathGrid::Active().Update(hex.Center());
}

}  // namespace GameModule
