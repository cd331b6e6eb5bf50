#pragma once

namespace engine {
class SceneObject;
}

namespace UIFramework {

// When a page opens, its cells that are in view rise into their places, one after another. Cells are the widgets in its
// lists, whatever they show. The panel base, the lobby and tabs see to it; a page that shows other cells by itself
// calls it too.
void LetCellsArrive(engine::SceneObject& page);

// Pictures and tests need a page that stands still, so that only the game's window turns it on.
extern bool cellsArrive;

}  // namespace UIFramework
