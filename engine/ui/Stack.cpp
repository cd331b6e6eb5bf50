/*
 * Lays children out in a row, or in a column whose lines may hold several. Wanted and Arrange
 * share Place: the first only measures, with unlimited height, the second also hands out spare
 * room. Place leaves its results in items_, counted from the top left corner with y downwards.
 * Arrange then adds the padding and passes them to PlaceFromCorner, which turns them into
 * rectangles.
 */
#include "engine/ui/Stack.h"

#include "engine/ui/Sizing.h"

namespace engine {

void PlaceFromCorner(SceneObject& element, Vec2 at, Vec2 size) {
  UiRect rect = *element.Rect();
  // Position is where the pivot lies, with y upwards: a middle pivot, at (10, 20) and size 100 x
  // 40, gives (60, -40).
  rect.anchorMin = rect.anchorMax = {0, 1};
  rect.size = size;
  rect.position = {at.x + rect.pivot.x * size.x, -at.y - (1 - rect.pivot.y) * size.y};
  element.SetRect(rect);
}

Vec2 Stack::PlaceRow(std::span<Item> row, float width, bool measure) {
  // The row must not be empty, as its size less one is unsigned; Place sees to that.
  float total = gap_ * static_cast<float>(row.size() - 1), yielding = 0;
  int growing = 0;
  for (Item& item : row) {
    item.size = WantedSize(*item.element, width);
    total += item.size.x;
    if (item.shrinks) yielding += item.size.x;
    growing += item.grows;
  }
  const float spare = std::isfinite(width) ? width - total : 0;
  float x = 0, height = 0;
  for (Item& item : row) {
    const float wanted = item.size.x;
    // What is missing is shared by wanted width. In a width of 200 without gaps, a fixed 50 beside
    // 120 and 60 is 30 too wide, so they become 100 and 50.
    if (spare < 0 && item.shrinks) item.size.x = std::max(0.f, wanted + spare * wanted / yielding);
    if (spare > 0 && item.grows && !measure) item.size.x += spare / static_cast<float>(growing);
    // Narrower content may need more height, so it is asked again.
    if (item.size.x < wanted) item.size.y = WantedSize(*item.element, item.size.x).y;
    item.at.x = x;
    x += item.size.x + gap_;
    height = std::max(height, item.size.y);
  }
  return {x - gap_, height};
}

Vec2 Stack::Place(Vec2 inner, bool measure) {
  items_.clear();
  for (SceneObject* child : Object().Children()) {
    if (!child->Alive() || !child->ActiveSelf() || !child->Rect()) continue;
    const Sizing* sizing = child->Get<Sizing>();
    if (sizing && sizing->Free()) continue;
    const Sizing::Mode width = sizing ? sizing->Width() : Sizing::Mode::fixed;
    const Sizing::Mode height = sizing ? sizing->Height() : Sizing::Mode::fixed;
    items_.push_back({child,
                      {},
                      {},
                      width != Sizing::Mode::fixed,
                      width == Sizing::Mode::fill || (sizing && sizing->Grows() && width != Sizing::Mode::fixed),
                      sizing && sizing->Beside(),
                      height == Sizing::Mode::fill || (across_ && height == Sizing::Mode::automatic)});
  }
  if (items_.empty()) return {};

  if (across_) {
    const Vec2 taken = PlaceRow(items_, inner.x, measure);
    const float height = std::isfinite(inner.y) ? inner.y : taken.y;
    for (Item& item : items_) {
      if (item.fillsHeight) item.size.y = height;
      // An align_.y of 1 is the top and 0 the bottom, while at.y runs downwards.
      item.at.y = (1 - align_.y) * (height - item.size.y);
    }
    return taken;
  }

  // Starts one gap short, so that the gap added before the first line puts it at 0.
  Vec2 taken{0, -gap_};
  int growing = 0;
  for (std::size_t from = 0; from < items_.size();) {
    std::size_t to = from + 1;
    while (to < items_.size() && items_[to].beside) ++to;
    const std::span<Item> line(&items_[from], to - from);
    Vec2 size;
    if (line.size() == 1) {
      Item& item = line[0];
      item.size = WantedSize(*item.element, inner.x);
      const Sizing* sizing = item.element->Get<Sizing>();
      const bool fills =
          sizing && !measure && (sizing->Width() == Sizing::Mode::automatic || sizing->Width() == Sizing::Mode::fill);
      if (fills) item.size.x = std::min(inner.x, sizing->MaxWidth());
      // From here on it counts along the column.
      item.grows = sizing && (sizing->Height() == Sizing::Mode::fill || sizing->Grows());
      growing += item.grows;
      item.at.x = std::isfinite(inner.x) ? align_.x * (inner.x - item.size.x) : 0;
      size = item.size;
    } else {
      size = PlaceRow(line, inner.x, measure);
      for (Item& item : line) {
        if (std::isfinite(inner.x)) item.at.x += align_.x * (inner.x - size.x);
        if (item.fillsHeight) item.size.y = size.y;
        // Only elements alone on their line grow in height; otherwise the shift below would pull
        // neighbours apart.
        item.grows = false;
      }
    }
    taken.y += gap_;
    for (Item& item : line) item.at.y = taken.y + (size.y - item.size.y) / 2;
    taken = {std::max(taken.x, size.x), taken.y + size.y};
    from = to;
  }
  if (const float spare = inner.y - taken.y; std::isfinite(spare) && spare > 0) {
    // Without growing elements the whole column is shifted by its alignment. With two and 60 to
    // spare, each gets 30, and what follows moves down by 30, then 60.
    float moved = growing ? 0 : (1 - align_.y) * spare;
    for (Item& item : items_) {
      item.at.y += moved;
      if (!item.grows) continue;
      item.size.y += spare / static_cast<float>(growing);
      moved += spare / static_cast<float>(growing);
    }
  }
  return taken;
}

Vec2 Stack::Wanted(float width) {
  const Vec2 taken = Place({width - padding_.Width(), kAnyWidth}, true);
  return {taken.x + padding_.Width(), taken.y + padding_.Height()};
}

void Stack::Arrange() {
  const Vec2 size = Object().Room().Size();
  const Vec2 inner{std::max(0.f, size.x - padding_.Width()), std::max(0.f, size.y - padding_.Height())};
  const Vec2 taken = Place(inner, false);
  // Lines of a column were already aligned in Place; only a row still needs its indent.
  const float indent = across_ ? align_.x * (inner.x - taken.x) : 0;
  // Only what comes out differently is placed anew: in between, children may be moved by others.
  std::vector<float> places;
  places.reserve(items_.size() * 5);
  for (Item& item : items_) {
    item.at += Vec2{padding_.left + indent, padding_.top};
    // The id is part of the record, so children that swap places count as a change.
    places.insert(places.end(),
                  {static_cast<float>(item.element->Id()), item.at.x, item.at.y, item.size.x, item.size.y});
  }
  if (places == arranged_) return;
  arranged_ = std::move(places);
  for (const Item& item : items_) PlaceFromCorner(*item.element, item.at, item.size);
}

}  // namespace engine
