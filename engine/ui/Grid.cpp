/*
 * Lays children out in rows of equal cells. Count works out the cell size, columns and rows for a
 * width; Wanted and Arrange both build on it, so the size asked for and the places given follow
 * the same rules. Arrange remembers what it last worked from and does nothing while that is
 * unchanged.
 */
#include "engine/ui/Grid.h"

#include "engine/ui/Sizing.h"
#include "engine/ui/Stack.h"

namespace engine {

std::vector<SceneObject*> PlacedChildren(const SceneObject& group) {
  std::vector<SceneObject*> children;
  for (SceneObject* child : group.Children()) {
    // Hidden children and those without a rectangle take up no cell, nor do those whose Sizing
    // sets them free.
    if (!child->Alive() || !child->ActiveSelf() || !child->Rect()) continue;
    const Sizing* sizing = child->Get<Sizing>();
    if (!sizing || !sizing->Free()) children.push_back(child);
  }
  return children;
}

Grid::Rows Grid::Count(float width) const {
  Rows rows;
  rows.items = PlacedChildren(Object());
  if (rows.items.empty()) return rows;
  const int count = static_cast<int>(rows.items.size());
  const float inner = width - padding_.Width();
  rows.cell = cell_;
  if (cell_.x <= 0 || cell_.y <= 0) {
    const float share =
        columns_ > 0 ? (inner - gap_.x * static_cast<float>(columns_ - 1)) / static_cast<float>(columns_) : inner;
    const Vec2 wanted = WantedSize(*rows.items[0], share);
    if (cell_.x <= 0) rows.cell.x = wanted.x;
    if (cell_.y <= 0) rows.cell.y = wanted.y;
  }
  // Each column needs a cell and a gap, except that the last needs no gap, so one is added to the
  // room: 320 with cells of 100 and gaps of 10 gives 330 / 110 = 3. The 0.01 keeps rounding from
  // losing a column that just fits. Unlimited width puts everything in one row.
  rows.columns = columns_ > 0 ? columns_
                 : !std::isfinite(inner)
                     ? count
                     : std::max(1, static_cast<int>((inner + gap_.x + 0.01f) / (rows.cell.x + gap_.x)));
  // Rounds up: 7 items in 3 columns take 3 rows.
  rows.rows = (count + rows.columns - 1) / rows.columns;
  return rows;
}

Vec2 Grid::Wanted(float width) {
  const Rows rows = Count(width);
  if (rows.items.empty()) return {padding_.Width(), padding_.Height()};
  const auto columns = static_cast<float>(std::min<std::size_t>(rows.columns, rows.items.size()));
  return {padding_.Width() + columns * (rows.cell.x + gap_.x) - gap_.x,
          padding_.Height() + static_cast<float>(rows.rows) * (rows.cell.y + gap_.y) - gap_.y};
}

void Grid::Arrange() {
  const Vec2 size = Object().Room().Size();
  const Rows rows = Count(size.x);
  const float height = static_cast<float>(rows.rows) * (rows.cell.y + gap_.y) - gap_.y;
  // Spare height goes above the rows by the share that align leaves: none at 1, all at 0.
  const float top = padding_.top + (1 - align_.y) * std::max(0.f, size.y - padding_.Height() - height);
  std::vector<float> places{size.x, top,    rows.cell.x, rows.cell.y,  static_cast<float>(rows.columns),
                            gap_.x, gap_.y, align_.x,    padding_.left};
  // The ids are part of the comparison, so a new order or another child of the same size also
  // counts as a change.
  for (const SceneObject* item : rows.items) places.push_back(static_cast<float>(item->Id()));
  if (places == arranged_) return;
  arranged_ = std::move(places);
  const int count = static_cast<int>(rows.items.size());
  for (int i = 0; i < count; ++i) {
    const int row = i / rows.columns, inRow = std::min(rows.columns, count - row * rows.columns);
    // The last row may be shorter and is aligned by its own width: one cell of 100 in 320, aligned
    // at 0.5, starts 110 from the padding.
    const float width = static_cast<float>(inRow) * (rows.cell.x + gap_.x) - gap_.x;
    const float left = padding_.left + align_.x * (size.x - padding_.Width() - width);
    PlaceFromCorner(*rows.items[i],
                    {left + static_cast<float>(i % rows.columns) * (rows.cell.x + gap_.x),
                     top + static_cast<float>(row) * (rows.cell.y + gap_.y)},
                    rows.cell);
  }
}

}  // namespace engine
