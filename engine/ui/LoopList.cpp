/*
 * Shows a long row or grid of items while elements exist just for those near the view. Changes of
 * count, jumps and the end of a move are recorded and announced with Changed; Arrange then settles
 * which lines are needed, has them filled and measured, and sets the content's size and offset.
 * Elements out of sight are hidden and kept by name, and New hands them out again. Lines not yet
 * measured count with the average size of the others.
 */
#include "engine/ui/LoopList.h"

#include "engine/ui/Layouts.h"
#include "engine/ui/ScrollRect.h"
#include "engine/ui/Sizing.h"
#include "engine/ui/Stack.h"

namespace engine {
namespace {

// Items this far outside the view are kept ready.
constexpr float kMargin = 40;

// Content that stands on the lower edge of its view makes the list run upwards.
bool RunsUpwards(const ScrollRect& scroll) {
  const SceneObject* content = scroll.Content();
  const UiRect* rect = content ? content->Rect() : nullptr;
  return scroll.Vertical() && rect && rect->anchorMin.y == 0 && rect->anchorMax.y == 0;
}

}  // namespace

// There must be a ScrollRect for GetAbove to find, as the result is used without a check.
ScrollRect& LoopList::Scroll() const {
  return *Object().GetAbove<ScrollRect>();
}

SceneObject& LoopList::Content() {
  SceneObject* content = Scroll().Content();
  if (!content) {
    content = SceneObject::Create("Content", Scroll().Viewport());
    Scroll().SetContent(content);
  }
  return *content;
}

void LoopList::Init(int count, MakeItem make) {
  make_ = std::move(make);
  // Only the list knows how long all of it is. A content that places and measures its items sees just those in view.
  SceneObject& content = Content();
  if (auto* stack = content.Get<Stack>()) stack->SetEnabled(false);
  if (auto* sizing = content.Get<Sizing>()) {
    Scroll().Vertical() ? sizing->SetHeight(Sizing::Mode::fixed) : sizing->SetWidth(Sizing::Mode::fixed);
  }
  SetCount(count, false);
}

void LoopList::SetCount(int count, bool keepPlace) {
  count_ = std::max(count, 0);
  // Goes backwards because Free removes the entry from shown_.
  for (std::size_t i = shown_.size(); i-- > 0;) {
    if (shown_[i].index >= count_) Free(shown_[i]);
  }
  // Asking for the first line at its own start gives offset 0: with a padding of 12, Arrange
  // reckons 12 - 12.
  if (!keepPlace) JumpTo(0, LineStart(0));
  Refresh();
}

// For use by the function that makes items. It tries the element the item had, then hidden ones of
// that name, then a copy of a hidden child so named, and last a layout.
SceneObject* LoopList::New(std::string_view name) {
  // Make stores this name with the item, so Free can file the element under it.
  newName_ = name;
  // Taking the element empties reuse_, which tells Make that it is in use again.
  if (reuse_.element && reuse_.name == name) return std::exchange(reuse_.element, nullptr).Get();
  for (auto found = free_.find(name); found != free_.end(); found = free_.find(name)) {
    SceneObject* element = found->second.Get();
    free_.erase(found);
    if (!element) continue;
    element->SetActive(true);
    return element;
  }
  SceneObject& content = Content();
  for (SceneObject* child : content.Children()) {
    if (child->Alive() && !child->ActiveSelf() && child->Name() == name) return Layouts::MakeAnother(*child, &content);
  }
  return Layouts::Make(name, &content);
}

// The item must be an entry of shown_, as its place is found from its address. The reference must
// not be used afterwards.
void LoopList::Free(Item& item) {
  if (item.element) {
    item.element->SetActive(false);
    free_.emplace(item.name, item.element);
  }
  shown_.erase(shown_.begin() + (&item - shown_.data()));
}

LoopList::Item* LoopList::Find(int index) {
  for (Item& item : shown_) {
    if (item.index == index) return &item;
  }
  return nullptr;
}

void LoopList::Make(int index) {
  Item* present = Find(index);
  // Offers the present element to New, so filling an item again need not change elements.
  if (present) reuse_ = *present;
  newName_.clear();
  SceneObject* element = make_(index);
  // Still here means New was not asked for that name, so the old element is put away for later.
  if (reuse_.element) {
    reuse_.element->SetActive(false);
    free_.emplace(reuse_.name, reuse_.element);
  }
  reuse_ = {-1, nullptr, {}};
  // What was called may have changed the list.
  present = Find(index);
  if (present) {
    *present = {index, element, newName_};
  } else {
    shown_.push_back({index, element, newName_});
  }
  Changed();
}

void LoopList::Refresh() {
  // Indices are copied first, since making an item can change shown_ during the walk.
  std::vector<int> indices;
  for (const Item& item : shown_) indices.push_back(item.index);
  for (const int index : indices) Refresh(index);
  Changed();
}

// Items not shown need nothing; they are filled when they come into view.
void LoopList::Refresh(int index) {
  if (make_ && index < count_ && Find(index)) Make(index);
}

SceneObject* LoopList::Shown(int index) const {
  const Item* item = const_cast<LoopList*>(this)->Find(index);
  return item ? item->element.Get() : nullptr;
}

// Also accepts something inside an item, such as a button in a cell; -1 if it belongs to none.
int LoopList::IndexOf(const SceneObject& element) const {
  for (const Item& item : shown_) {
    if (item.element && (item.element == &element || element.IsBelow(*item.element))) return item.index;
  }
  return -1;
}

// The end is one past the last: items 4 to 8 give {4, 9}.
std::pair<int, int> LoopList::ShownRange() const {
  if (shown_.empty()) return {0, 0};
  const auto less = [](const Item& a, const Item& b) { return a.index < b.index; };
  const auto [first, last] = std::minmax_element(shown_.begin(), shown_.end(), less);
  return {first->index, last->index + 1};
}

// A size of -1 marks a line not measured yet.
float LoopList::LineSize(int line) const {
  return line < static_cast<int>(sizes_.size()) && sizes_[line] >= 0 ? sizes_[line] : usualSize_;
}

float LoopList::LineStart(int line) const {
  const bool vertical = Scroll().Vertical();
  float start = RunsUpwards(Scroll()) ? padding_.bottom : vertical ? padding_.top : padding_.left;
  for (int i = 0; i < line; ++i) start += LineSize(i) + (vertical ? gap_.y : gap_.x);
  return start;
}

// How far the list is scrolled from its beginning, growing towards its end in all three
// directions. SetOffset puts the signs back.
float LoopList::Offset() {
  const Vec2 at = Content().RectPosition();
  if (!Scroll().Vertical()) return -at.x;
  return RunsUpwards(Scroll()) ? -at.y : at.y;
}

void LoopList::SetOffset(float offset, float total) {
  const bool vertical = Scroll().Vertical();
  UiRect rect;
  if (RunsUpwards(Scroll())) {
    // What is lower than the view stands on its edge.
    total = std::max(total, Scroll().Viewport()->RectSize().y);
    rect = {{0, 0}, {1, 0}, {0.5f, 0}, {0, -offset}, {0, total}};
  } else if (vertical) {
    rect = {{0, 1}, {1, 1}, {0.5f, 1}, {0, offset}, {0, total}};
  } else {
    rect = {{0, 0}, {0, 1}, {0, 0.5f}, {-offset, 0}, {total, 0}};
  }
  Content().SetRect(rect);
}

// Just notes the wish; Arrange carries it out, because sizes near the target may not be known
// before. The offset is the distance from the view's beginning to the line.
void LoopList::JumpTo(int index, float offset) {
  jump_ = std::max(index, 0);
  jumpOffset_ = offset;
  Scroll().Stop();
  Changed();
}

Tween LoopList::MoveTo(int index, float offset, float seconds) {
  Scroll().Stop();
  const float from = Offset();
  // Sizes on the way become known while it moves, so the end is asked for again at each step.
  return Tween::Value(
      0, 1, seconds,
      [=, this](float part) {
        if (part >= 1) {
          // Exact now, without stopping the tween that asks for it.
          jump_ = std::max(index, 0);
          jumpOffset_ = offset;
          Changed();
        } else {
          // LineStart is the target only if the line stood at the view's beginning; the wanted
          // distance comes off.
          const float to = LineStart(index / Columns()) - offset;
          SetOffset(Lerp(from, to, part), Scroll().Vertical() ? Content().RectSize().y : Content().RectSize().x);
        }
      },
      &Scroll());
}

// Fills, measures and places the items of a line; returns its size.
float LoopList::PlaceLine(int line, float start, float across, bool vertical) {
  const Insets& p = padding_;
  const float inner = across - (vertical ? p.Width() : p.Height()), gap = vertical ? gap_.x : gap_.y;
  const int columns = Columns(), from = line * columns, to = std::min(from + columns, count_);
  // All items are made before one is looked at, since making may move the entries that Find points
  // to.
  for (int index = from; index < to; ++index) {
    if (!Find(index)) Make(index);
  }
  float size = 0;
  for (int index = from; index < to; ++index) {
    const Item* item = Find(index);
    if (!item || !item->element) continue;
    SceneObject& element = *item->element;
    const Sizing* sizing = element.Get<Sizing>();
    // With 320 inside, 3 columns and gaps of 10, a share is (320 - 20) / 3 = 100.
    const float share = (inner - gap * static_cast<float>(columns - 1)) / static_cast<float>(columns);
    Vec2 wanted = WantedSize(element, vertical ? share : kAnyWidth);
    const Sizing::Mode mode = !sizing ? Sizing::Mode::fixed : vertical ? sizing->Width() : sizing->Height();
    if (mode == Sizing::Mode::automatic || mode == Sizing::Mode::fill) (vertical ? wanted.x : wanted.y) = share;
    const float width = vertical ? wanted.x : wanted.y;
    // Reckons with full columns even in a short line, so its items stand under those above. Items
    // 80 wide in the 320 make a row of 260 and begin at 30, 120 and 210 after the padding.
    const float row = static_cast<float>(columns) * (width + gap) - gap;
    const float aside = (inner - row) / 2 + static_cast<float>(index - from) * (width + gap);
    const Vec2 at = vertical ? Vec2{p.left + aside, start} : Vec2{start, p.top + aside};
    PlaceFromCorner(element, at, wanted);
    // Here start counts from the lower edge, so the item is anchored there. With start 100, height
    // 40 and pivot 0.5 it stands at 120.
    if (RunsUpwards(Scroll())) {
      UiRect rect = *element.Rect();
      rect.anchorMin = rect.anchorMax = {0, 0};
      rect.position.y = start + rect.pivot.y * wanted.y;
      element.SetRect(rect);
    }
    size = std::max(size, vertical ? wanted.y : wanted.x);
  }
  return size;
}

void LoopList::Arrange() {
  if (!make_) return;
  const bool vertical = Scroll().Vertical();
  const Vec2 view = Scroll().Viewport()->RectSize();
  const float length = vertical ? view.y : view.x, across = vertical ? view.x : view.y;
  const float gap = vertical ? gap_.y : gap_.x;
  if (!Content().Rect()) Content().SetRect({});

  columns_ = perRow_;
  if (perRow_ <= 0 && count_ > 0) {
    // One item tells how many find room.
    if (shown_.empty()) Make(0);
    const Vec2 size = shown_[0].element ? WantedSize(*shown_[0].element, across) : Vec2{across, across};
    const float inner = across - (vertical ? padding_.Width() : padding_.Height()), aside = vertical ? gap_.x : gap_.y;
    // One gap is added because n items have n - 1 gaps: (320 + 10) / (100 + 10) is 3. The 0.01
    // keeps rounding from losing a column that just fits, and a too wide item still gets one.
    columns_ = std::max(1, static_cast<int>((inner + aside + 0.01f) / ((vertical ? size.x : size.y) + aside)));
  }
  const int lines = Lines();
  // Sizes measured before are kept; added lines begin as unknown.
  sizes_.resize(lines, -1);

  // The line at the beginning of the view stays where it is, whatever sizes turn out to be.
  float offset = Offset();
  int anchor = 0;
  float distance;
  if (jump_ >= 0) {
    anchor = std::clamp(jump_ / Columns(), 0, std::max(lines - 1, 0));
    // From here on, distance is where the anchor line begins, seen from the beginning of the view.
    distance = jumpOffset_;
  } else {
    float start = LineStart(0);
    while (anchor + 1 < lines && start + LineSize(anchor) + gap <= offset) start += LineSize(anchor++) + gap;
    distance = start - offset;
  }
  jump_ = -1;
  // What is out of sight by all that is known can be used again at once. The same limits as below, or a line would be
  // filled anew each time.
  const float anchorStart = LineStart(anchor);
  for (std::size_t i = shown_.size(); i-- > 0;) {
    const int line = shown_[i].index / Columns();
    const float from = LineStart(line) - anchorStart + distance;
    if (from > length + kMargin || from + LineSize(line) + gap <= -kMargin) Free(shown_[i]);
  }

  int first = anchor, behind = anchor;
  float end = distance;
  // The anchor line is placed even if it lies beyond the limits, so there is a measured line to go
  // by.
  while (behind < lines && (end < length + kMargin || behind == anchor)) {
    sizes_[behind] = PlaceLine(behind, LineStart(behind), across, vertical);
    end += sizes_[behind++] + gap;
  }
  float begin = distance;
  // Goes on past the margin while too little follows the anchor to fill the view, as near the end
  // of the list. Counting these lines into end stops it once there is enough.
  while (first > 0 && (begin > -kMargin || end < length)) {
    --first;
    sizes_[first] = PlaceLine(first, LineStart(first), across, vertical);
    begin -= sizes_[first] + gap;
    if (end < length) end += sizes_[first] + gap;
  }
  float known = 0;
  int seen = 0;
  for (const float size : sizes_) {
    if (size >= 0) known += size, ++seen;
  }
  // Sizes of 40 and 60 beside unknown ones make 50; with none measured the former value stays.
  if (seen > 0) usualSize_ = known / static_cast<float>(seen);
  // With all sizes settled, places may differ from those used above.
  for (int line = first; line < behind; ++line) PlaceLine(line, LineStart(line), across, vertical);
  for (std::size_t i = shown_.size(); i-- > 0;) {
    const int line = shown_[i].index / Columns();
    if (line < first || line >= behind) Free(shown_[i]);
  }

  // LineStart adds a gap after the last line too, which comes off. Three lines of 50 with gaps of
  // 5 and paddings of 10 make 175 - 5 + 10 = 180.
  const float total = LineStart(lines) - (lines > 0 ? gap : 0) +
                      (RunsUpwards(Scroll()) ? padding_.top
                       : vertical            ? padding_.bottom
                                             : padding_.right);
  // Puts the anchor back at its distance. If its start moved from 120 to 150 and the distance is
  // -10, the offset becomes 160 and the view shows the same place.
  const float wanted = lines > 0 ? LineStart(anchor) - distance : 0;
  SetOffset(wanted, total);
}

}  // namespace engine
