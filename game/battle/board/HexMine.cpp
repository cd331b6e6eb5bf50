/*
 * Takes a tile off sale as a mine, passes it to whichever side is named, and remembers whose land
 * it touches, so that the walls and the board's paths can follow each change of joining.
 */
#include "game/battle/board/HexMine.h"

#include "game/battle/board/BoardPaths.h"
#include "game/battle/board/HexBehaviour.h"
#include "game/battle/flow/GoldMineRevampManager.h"

namespace GameModule {

void HexMine::Begin() {
  hex_.isGoldMineRevampNode = true;
  hex_.canOpen = false;
  hex_.UIHide();
  BoardPaths::HexChanged(hex_);
}

void HexMine::GoTo(GoldMineNodeOwner owner) {
  hex_.PassTo(owner == GoldMineNodeOwner::Neutral ? hex_._initialIsEnemyHex : owner == GoldMineNodeOwner::Enemy);
}

void HexMine::Join(bool player, bool enemy) {
  joined_ = {player, enemy};
  hex_.RefreshWallVisualForCurrentState();
  BoardPaths::HexChanged(hex_);
}

}  // namespace GameModule
