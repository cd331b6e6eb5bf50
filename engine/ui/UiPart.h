#pragma once

#include <limits>

#include "engine/base/Colour.h"
#include "engine/scene/SceneObject.h"

namespace engine {

class Arrival;
class DrawList;

// Handed down the tree while panels are drawn.
struct Painter {
  DrawList& list;
  // Pixels for a unit of the screen.
  float scale;
  // What has just opened and is painted on its way, and how far away that is, in pixels.
  const Arrival* arrival = nullptr;
  Vec2 shift;
};

// A component that takes part in laying out, drawing or touching panel elements.
class UiPart : public Component {
 public:
  static constexpr float kAnyWidth = std::numeric_limits<float>::infinity();

  // The size it would like to have when it may be this wide; zero when it does not care.
  virtual Vec2 Wanted(float width) { return {}; }
  // Places the element's children; called when its own size is settled. The next pass comes after the next change.
  virtual void Arrange() {}
  // Groups place their children; everything else leaves them where they are.
  virtual bool PlacesChildren() const { return false; }

  // Before and after the element's children. The list's transform is the element's own.
  virtual void OnPaint(Painter& painter) {}
  virtual void OnPaintEnd(Painter& painter) {}

  // Whether it is hit at a point of the element's own space.
  virtual bool HitAt(Vec2 point) const { return false; }
  // False keeps the element and all below it from being hit there.
  virtual bool LetsHit(Vec2 point) const { return true; }

 protected:
  // To be called when something changed that is seen or measured.
  static void Changed() { SceneObject::MarkPanelChanged(); }
  // Stores a value; a new one is a change.
  template <class T>
  static void Change(T& field, const T& value) {
    if (field == value) return;
    field = value;
    Changed();
  }
};

// Distances from the four sides, inwards.
struct Insets {
  float left = 0, bottom = 0, right = 0, top = 0;
  bool operator==(const Insets&) const = default;
  float Width() const { return left + right; }
  float Height() const { return bottom + top; }
};

// Where something lies in a larger area: from 0 (left, bottom) to 1 (right, top).
struct Align {
  float x = 0.5f, y = 0.5f;
  bool operator==(const Align&) const = default;
};

}  // namespace engine
