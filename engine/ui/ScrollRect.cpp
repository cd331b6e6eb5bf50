/*
 * Scrolls content inside a viewport and reports its normalised position. OnDrag moves the content
 * at once and adds up the movement in dragged_, from which OnLateTick makes a speed. Once the drag
 * is over, OnLateTick lets the content glide and pulls it back from beyond its ends. Areas are
 * measured afresh for each step, and movements go through MoveContent and then Tell, which stays
 * silent while the position is the same.
 */
#include "engine/ui/ScrollRect.h"

#include "engine/base/Clock.h"
#include "engine/ui/Panels.h"

namespace engine {
namespace {

// What is left of the speed after a second, and how far a pull beyond an end can go, in parts of the view.
constexpr float kSlowing = 0.08f, kGive = 0.55f;

// Nears the view's size but never reaches it: a pull as long as the view gives 1 - 1 / 1.55, about
// 0.35 of it.
float Elastic(float beyond, float view) {
  return (1 - 1 / (std::abs(beyond) * kGive / view + 1)) * view * (beyond < 0 ? -1.f : 1.f);
}

}  // namespace

const TweenValue ScrollRect::kPosition{2,
                                       [](const Tracked& target, float* v) {
                                         const Vec2 at = static_cast<const ScrollRect&>(target).Position();
                                         v[0] = at.x, v[1] = at.y;
                                       },
                                       [](Tracked& target, const float* v) {
                                         static_cast<ScrollRect&>(target).SetPosition({v[0], v[1]});
                                       }};

SceneObject* ScrollRect::Viewport() const {
  SceneObject* viewport = Object().Find("Viewport");
  return viewport ? viewport : &Object();
}

SceneObject* ScrollRect::Content() const {
  if (content_) return content_.Get();
  const SceneObject* viewport = Viewport();
  SceneObject* content = viewport->Find("Content");
  return content ? content : viewport->Child(0);
}

ScrollRect::Areas ScrollRect::GetAreas() const {
  const SceneObject* content = Content();
  Areas areas;
  areas.view = Viewport()->LocalRect();
  if (!content || !content->Rect()) return areas;
  const Rect own = content->LocalRect();
  const Vec3 at = content->LocalPosition(), scale = content->LocalScale();
  areas.content = {at.x + own.x * scale.x, at.y + own.y * scale.y, own.width * scale.x, own.height * scale.y};
  return areas;
}

Vec2 ScrollRect::Gap(const Areas& areas) const {
  const auto axis = [](float viewFrom, float view, float from, float size, bool fromTop) {
    // Content that fits is held at the left or the top. Otherwise, with a view from 0 to 100 and
    // content 300 long, a start at 20 gives -20, and a start at -250, which ends at 50, gives 50.
    if (size <= view) return fromTop ? viewFrom + view - (from + size) : viewFrom - from;
    if (from > viewFrom) return viewFrom - from;
    return std::max(0.f, viewFrom + view - (from + size));
  };
  const Rect &view = areas.view, &content = areas.content;
  return {horizontal_ ? axis(view.x, view.width, content.x, content.width, false) : 0,
          vertical_ ? axis(view.y, view.height, content.y, content.height, true) : 0};
}

Vec2 ScrollRect::Position() const {
  const Areas areas = GetAreas();
  const auto axis = [](float viewFrom, float view, float from, float size, float otherwise) {
    // With a view of 100 and content of 300 that starts at -50, this is 50 / 200 = 0.25. Without
    // room to scroll, the division would be by nothing or turn its sign, so a fixed end is given.
    return size - view > 0.01f ? (viewFrom - from) / (size - view) : otherwise;
  };
  return {axis(areas.view.x, areas.view.width, areas.content.x, areas.content.width, 0),
          axis(areas.view.y, areas.view.height, areas.content.y, areas.content.height, 1)};
}

void ScrollRect::SetPosition(Vec2 position) {
  const Areas areas = GetAreas();
  const Vec2 room = areas.content.Size() - areas.view.Size();
  const Vec2 wanted = areas.view.Min() - position * room;
  Vec2 by = wanted - areas.content.Min();
  if (room.x <= 0.01f) by.x = 0;
  if (room.y <= 0.01f) by.y = 0;
  // Not Stop(): that would kill the tween on kPosition, which comes through here at each step.
  velocity_ = {};
  MoveContent(by);
  Tell();
}

void ScrollRect::MoveContent(Vec2 by) {
  SceneObject* content = Content();
  if (content && by != Vec2{}) content->SetRectPosition(content->RectPosition() + by);
}

void ScrollRect::Tell() {
  const Vec2 now = Position();
  if (now == told_) return;
  // The starting value (-1, -1) means that nothing has been told yet, so the first position is
  // only noted. told_ is set before the call, so a listener that sets the same position again
  // causes no second one.
  const bool first = told_.x == -1 && told_.y == -1;
  told_ = now;
  if (!first) onChange_(now);
}

void ScrollRect::Stop() {
  velocity_ = {};
  Tween::KillTarget(this);
}

void ScrollRect::OnBeginDrag(const PointerEvent& pointer) {
  Stop();
  dragging_ = true;
  dragged_ = {};
}

void ScrollRect::OnDrag(const PointerEvent& pointer) {
  if (!dragging_) return;
  Vec2 by = pointer.delta / Panels::PixelsPerUnit();
  if (!horizontal_) by.x = 0;
  if (!vertical_) by.y = 0;
  // Taken before the ends hold anything back, and summed because several events may come in one
  // frame.
  dragged_ += by;
  // Beyond its ends it follows less and less.
  Areas areas = GetAreas();
  areas.content.x += by.x;
  areas.content.y += by.y;
  const Vec2 gap = Gap(areas);
  if (!elastic_) {
    by += gap;
  } else {
    const Vec2 before = Gap(GetAreas());
    // Only a pull that widens the gap is damped; the way back follows the finger fully. Just past
    // an end it follows at about 0.7, a whole view beyond at about 0.35.
    if (gap.x != 0 && std::abs(gap.x) > std::abs(before.x))
      by.x *= 1 - std::abs(Elastic(gap.x, areas.view.width)) / areas.view.width - 0.3f;
    if (gap.y != 0 && std::abs(gap.y) > std::abs(before.y))
      by.y *= 1 - std::abs(Elastic(gap.y, areas.view.height)) / areas.view.height - 0.3f;
  }
  MoveContent(by);
  Tell();
}

void ScrollRect::OnEndDrag(const PointerEvent& pointer) {
  dragging_ = false;
  if (!inertia_) velocity_ = {};
}

bool ScrollRect::OnWheel(const PointerEvent& pointer, Vec2 amount) {
  Areas areas = GetAreas();
  const Vec2 room = areas.content.Size() - areas.view.Size();
  if (!horizontal_ || room.x <= 0.01f) amount.x = 0;
  if (!vertical_ || room.y <= 0.01f) amount.y = 0;
  if (amount == Vec2{}) return false;
  Stop();
  areas.content.x += amount.x;
  areas.content.y += amount.y;
  // The gap is that of the moved copy, so the wheel ends exactly at an end and never beyond it.
  MoveContent(amount + Gap(areas));
  Tell();
  return true;
}

void ScrollRect::OnLateTick() {
  const float seconds = Clock::RealDeltaTime();
  if (seconds <= 0) return;
  if (dragging_) {
    // At 60 frames a second the speed goes a third of the way to the finger's. A finger that rests
    // before it lets go thus brings it down again, and nothing is flung.
    velocity_ = Lerp(velocity_, dragged_ / seconds, std::min(1.f, seconds * 20));
    dragged_ = {};
    return;
  }
  // At rest nothing is asked for but this.
  const std::uint32_t changes = SceneObject::PanelChanges();
  if (!moving_ && velocity_ == Vec2{} && changes == seen_) return;
  seen_ = changes;
  const Vec2 gap = Gap(GetAreas());
  Vec2 by;
  const auto axis = [&](float& velocity, float gap) {
    // An end takes the speed away, then about 23% of the gap is closed per frame at 60 frames a
    // second. The last half unit goes at once, or it would never quite close.
    if (gap != 0) {
      velocity = 0;
      return std::abs(gap) < 0.5f ? gap : gap * std::min(1.f, seconds * 14);
    }
    // The power makes the slowing independent of the frame rate: 1000 units a second become 80
    // after one second.
    velocity *= std::pow(kSlowing, seconds);
    if (std::abs(velocity) < 8) velocity = 0;
    return velocity * seconds;
  };
  by = {axis(velocity_.x, gap.x), axis(velocity_.y, gap.y)};
  moving_ = by != Vec2{};
  if (moving_) MoveContent(by);
  Tell();
}

}  // namespace engine
