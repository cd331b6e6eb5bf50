#include "engine/ui/Sizing.h"

#include "engine/ui/Canvas.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollRect.h"

namespace engine {

Vec2 WantedSize(SceneObject& element, float width) {
  const Sizing* sizing = element.Get<Sizing>();
  const Vec2 own = element.RectSize();
  const bool fixedWidth = !sizing || sizing->Width() == Sizing::Mode::fixed;
  const bool fixedHeight = !sizing || sizing->Height() == Sizing::Mode::fixed;
  if (fixedWidth && fixedHeight) return own;
  if (fixedWidth) width = own.x;
  width = std::min(width, sizing->MaxWidth());
  Vec2 wanted = sizing->Minimum();
  for (Component* component : element.Components()) {
    auto* part = dynamic_cast<UiPart*>(component);
    if (!part || !part->Alive() || !part->Enabled()) continue;
    const Vec2 size = part->Wanted(width);
    wanted = {std::max(wanted.x, size.x), std::max(wanted.y, size.y)};
  }
  return {fixedWidth ? own.x : std::min(wanted.x, width), fixedHeight ? own.y : wanted.y};
}

// How wide children may be; those of a view that scrolls sideways as wide as they like.
static float RoomFor(SceneObject& element) {
  for (const SceneObject* object : {&element, element.Parent()}) {
    const auto* scroll = object ? object->Get<ScrollRect>() : nullptr;
    if (scroll && scroll->Horizontal() && scroll->Viewport() == &element) return UiPart::kAnyWidth;
  }
  return element.Room().width;
}

// What is as wide as the canvas goes right across the window: grounds, dimmers, bars, and mere holders. Lists and texts
// keep to the page, and so does what stands in any of these.
static bool GoesAcross(const SceneObject& element, const SceneObject& parent) {
  const UiRect& rect = *element.Rect();
  if (!parent.Across() && !parent.Get<Canvas>()) return false;
  if (rect.anchorMin.x > 0 || rect.anchorMax.x < 1 || rect.size.x < 0) return false;
  return !element.Get<ScrollRect>() && !element.Get<Label>();
}

static void SetRoom(SceneObject& element) {
  const SceneObject* parent = element.Parent();
  const bool across = parent && parent->Rect() && GoesAcross(element, *parent);
  const Canvas* canvas = element.Get<Canvas>();
  element.SetAcross(across);
  element.SetPage(canvas ? canvas->Page() : across ? parent->Page() : 0);
}

void LayOut(SceneObject& element) {
  SetRoom(element);
  bool group = false;
  for (std::size_t i = 0; i < element.Components().size(); ++i) {
    auto* part = dynamic_cast<UiPart*>(element.Components()[i]);
    if (!part || !part->Alive() || !part->Enabled()) continue;
    part->Arrange();
    group |= part->PlacesChildren();
  }
  for (std::size_t i = 0; i < element.Children().size(); ++i) {
    SceneObject* child = element.Children()[i];
    if (!child->Alive() || !child->ActiveSelf() || !child->Rect()) continue;
    const Sizing* sizing = child->Get<Sizing>();
    if (sizing && (!group || sizing->Free())) {
      const UiRect& rect = *child->Rect();
      // What is to fill its place gets its size from whoever places it.
      const auto fits = [](Sizing::Mode mode) { return mode != Sizing::Mode::fixed && mode != Sizing::Mode::fill; };
      const bool fitsWidth = fits(sizing->Width()) && rect.anchorMin.x == rect.anchorMax.x;
      const bool fitsHeight = fits(sizing->Height()) && rect.anchorMin.y == rect.anchorMax.y;
      if (fitsWidth || fitsHeight) {
        const Vec2 old = child->RectSize();
        Vec2 size = WantedSize(*child, RoomFor(element));
        if (!fitsWidth) size.x = old.x;
        if (!fitsHeight) size.y = old.y;
        if (size != old) {
          // The point that it hangs by stays where it is: its pivot, or with that in the middle, the side it is
          // anchored to.
          UiRect changed = rect;
          if (rect.pivot.x == 0.5f) changed.position.x += (rect.anchorMin.x - 0.5f) * (old.x - size.x);
          if (rect.pivot.y == 0.5f) changed.position.y += (rect.anchorMin.y - 0.5f) * (old.y - size.y);
          changed.size += size - old;
          child->SetRect(changed);
        }
      }
    }
    LayOut(*child);
  }
}

}  // namespace engine
