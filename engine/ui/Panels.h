#pragma once

#include <optional>
#include <vector>

#include "engine/render/Transform2.h"
#include "engine/ui/UiPart.h"

namespace engine {

class Canvas;
struct Camera;

// All panels that are open: their layout, their picture, what lies under a point. A panel that is closed costs nothing,
// one in which nothing moves next to nothing.
//
// Panels stand in the scene in units of the screen, its middle at the origin. The screen is 1080 x 2220 units, and more
// in one direction where the window has another shape.
class Panels {
 public:
  static constexpr Vec2 kReferenceSize{1080, 2220};

  static void SetScreen(int width, int height);
  static Vec2 ScreenPixels();
  // In units.
  static Vec2 ScreenSize();
  static float PixelsPerUnit();
  // Pixels from the lower left corner to the panels' space and back.
  static Vec3 PixelToWorld(Vec2 pixel);
  static Vec2 WorldToPixel(Vec3 world);
  // Shows the canvases that stand in the world; null when there is none. Read whenever panels are drawn or touched.
  static void SetWorldCamera(const Camera* camera);

  // --- Phases of the main loop
  static void Layout();
  // Whether anything differs from what Draw told last.
  static bool NeedsDrawing();
  static void Draw(DrawList& list);

  struct Hit {
    SceneObject* element;
    Canvas* canvas;
  };
  // What a touch at this pixel would reach, topmost first.
  static std::vector<Hit> HitsAt(Vec2 pixel);
  // The transform from the element's own units to pixels.
  static Transform2 ToPixels(const SceneObject& element);
  // The point of the element's own plane under a pixel; none when it is seen edge on.
  static std::optional<Vec2> PixelToLocal(const SceneObject& element, Vec2 pixel);
  static bool Contains(const SceneObject& element, Vec2 pixel);

 private:
  friend class Canvas;
  static void Add(Canvas& canvas);
  static void Remove(Canvas& canvas);
};

Rect PixelBounds(const Transform2& transform, Rect area);

}  // namespace engine
