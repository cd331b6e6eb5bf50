#pragma once

#include "engine/task/Task.h"
#include "game/battle/board/HexContent.h"
#include "game/battle/board/HexCoord.h"

namespace engine {
class SceneObject;
}

namespace GameModule {

// What tiles show and build on themselves. Loaded before the first tile of a board is made, so that no tile has to
// wait; until then nothing is made.
namespace HexTemplates {

engine::Task<> Load();

// The label that shows a tile's price, with a text "TextRenderer"; the sign of what it holds, none where there is
// nothing to tell; the mark of a tile that the opponent may open.
engine::SceneObject* MakePrice(const HexContent& content, engine::SceneObject& tile);
engine::SceneObject* MakeIcon(const HexContent& content, engine::SceneObject& tile);
engine::SceneObject* MakeEnemyMark(engine::SceneObject& tile);
engine::SceneObject* MakeLegendaryShine(engine::SceneObject& tile);
// At a place in the world.
engine::SceneObject* MakeWall(bool isEnemy, WallType side, engine::Vec3 position);

}  // namespace HexTemplates

}  // namespace GameModule
