#pragma once

#include "game/battle/board/HexManager.h"

namespace GameModule {

// Tells the paths how the tiles and walls stand: the hex paths or, while their test flag is off, the older grid.
namespace BoardPaths {

// A new board. Its tiles stay in this order.
void Rebuild(HexManager::Hexes hexes);
void HexChanged(const HexBehaviour& hex);
void WallChanged(const HexBehaviour& hex, WallType side);
// For the older grid alone, which does not hear of everything.
void LookAgain(const HexBehaviour& hex);

}  // namespace BoardPaths

}  // namespace GameModule
