/*
 * Finds the cells that can be seen in a page's scroll lists and hands them to the engine's arrival
 * animation in reading order. LetCellsArrive passes CellsInView along as the function that gathers
 * them. CellsInView lets Collect walk the tree below the page, then sorts by row and, within a
 * row, by left edge. With cellsArrive false, nothing begins.
 */
#include "game/ui/framework/ArrivingCells.h"

#include <algorithm>
#include <cmath>

#include "engine/ui/Arrival.h"
#include "engine/ui/Panels.h"
#include "engine/ui/ScrollRect.h"
#include "game/ui/framework/UIPanel.h"

namespace UIFramework {

using engine::Rect;
using engine::SceneObject;

bool cellsArrive = false;

namespace {

struct Cell {
  SceneObject* element;
  // Rows from the top down.
  long row;
  float left;
};

Rect Place(const SceneObject& element) {
  return engine::PixelBounds(engine::Panels::ToPixels(element), element.LocalRect());
}

bool Meet(const Rect& a, const Rect& b) {
  return a.x < b.Max().x && b.x < a.Max().x && a.y < b.Max().y && b.y < a.Max().y;
}

// `view` is what can be seen there.
void Collect(const SceneObject& above, const Rect& view, bool inList, std::vector<Cell>& cells) {
  // Tops are rounded to steps of 8 so that small differences in height do not split a row. Tops at
  // 403 and 401 both give -50 and are ordered by their left edge; a top at 395 gives -49 and comes
  // after them.
  constexpr float kRow = 8;
  for (SceneObject* child : above.Children()) {
    if (!child->Alive() || !child->ActiveSelf()) continue;
    if (const auto* list = child->Get<engine::ScrollRect>()) {
      // From here down the list's own viewport decides what is seen, in place of the view handed
      // in.
      const Rect seen = Place(*list->Viewport());
      // Pages beside this one have lists too.
      if (Meet(seen, view)) Collect(*child, seen, true, cells);
      continue;
    }
    const bool isWidget = inList && child->Get<UIPanel>();
    const Rect place = isWidget ? Place(*child) : Rect();
    // What fills the view is a page of its own.
    const bool isPage = place.width > view.width - 1 && place.height > view.height - 1;
    // A cell is not searched further, so panels inside it do not count as cells. Below a page,
    // inList is false again, and widgets count only inside a further list.
    if (!isWidget || isPage) {
      Collect(*child, view, inList && !isPage, cells);
    } else if (Meet(place, view)) {
      cells.push_back({child, std::lround(-place.Max().y / kRow), place.x});
    }
  }
}

std::vector<SceneObject*> CellsInView(SceneObject& page) {
  std::vector<Cell> cells;
  constexpr float kFar = 1e6f;
  // The first view is large enough to let the outermost lists through wherever they lie on the
  // screen.
  Collect(page, {-kFar, -kFar, 2 * kFar, 2 * kFar}, false, cells);
  std::ranges::sort(cells, {}, [](const Cell& cell) { return std::pair(cell.row, cell.left); });
  std::vector<SceneObject*> elements;
  for (const Cell& cell : cells) elements.push_back(cell.element);
  return elements;
}

}  // namespace

void LetCellsArrive(SceneObject& page) {
  if (cellsArrive) engine::Arrival::Begin(page, CellsInView);
}

}  // namespace UIFramework
