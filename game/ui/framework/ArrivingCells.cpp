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

// `view` is what a list shows; none outside of lists.
void Collect(const SceneObject& above, const Rect* view, std::vector<Cell>& cells) {
  constexpr float kRow = 8;
  for (SceneObject* child : above.Children()) {
    if (!child->Alive() || !child->ActiveSelf()) continue;
    if (const auto* list = child->Get<engine::ScrollRect>()) {
      const Rect seen = Place(*list->Viewport());
      Collect(*child, &seen, cells);
    } else if (view && child->Get<UIPanel>()) {
      const Rect place = Place(*child);
      if (Meet(place, *view)) cells.push_back({child, std::lround(-place.Max().y / kRow), place.x});
    } else {
      Collect(*child, view, cells);
    }
  }
}

std::vector<SceneObject*> CellsInView(SceneObject& page) {
  std::vector<Cell> cells;
  Collect(page, nullptr, cells);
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
