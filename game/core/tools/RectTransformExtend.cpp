/*
 * Fits elements to the screen, whose full size counts as the safe area. FullSafeArea rewrites
 * anchors, position and size, while AlignToSafeArea changes the position alone. The latter finds
 * the padded place on the screen, takes it into the parent's space and then weighs it against the
 * designed place, each axis by itself.
 */
#include "game/core/tools/RectTransformExtend.h"

#include "engine/ui/Panels.h"

namespace ToolModule::RectTransformExtend {

using engine::Vec2;

void FullSafeArea(engine::SceneObject& element) {
  engine::UiRect rect = element.Rect() ? *element.Rect() : engine::UiRect();
  rect.anchorMin = rect.anchorMax = {0.5f, 0.5f};
  rect.position = {};
  rect.size = engine::Panels::ScreenSize();
  element.SetRect(rect);
}

namespace {

// The place on one axis: as designed in the middle, never further out at an edge.
float Inwards(float designed, float safe, float anchor) {
  if (std::abs(anchor - 0.5f) <= 0.01f) return designed;
  // At anchor 0, a designed 10 with a safe 24 becomes 24, while 40 stays; at anchor 1 the signs
  // turn, so -10 with -24 becomes -24.
  return anchor == 0 ? std::max(designed, safe) : anchor == 1 ? std::min(designed, safe) : safe;
}

}  // namespace

void AlignToSafeArea(engine::SceneObject& element, Vec2 safeAreaPadding) {
  const engine::SceneObject* parent = element.Parent();
  if (!element.Rect() || !parent || !parent->Rect()) return;
  const Vec2 anchor = (element.Rect()->anchorMin + element.Rect()->anchorMax) * 0.5f;
  const Vec2 middle{0.5f, 0.5f};
  if (anchor == middle) return;

  const Vec2 screen = engine::Panels::ScreenSize();
  const auto edge = [](float at) { return at == 0 ? 1.f : at == 1 ? -1.f : 0.f; };
  // Counted from the middle of the screen: at a width of 1000 and a padding of 20, anchor 0 gives
  // -480 and anchor 1 gives 480. Anchors between the edges get no padding.
  const Vec2 onScreen{(engine::Clamp01(anchor.x) - 0.5f) * screen.x + edge(anchor.x) * safeAreaPadding.x,
                      (engine::Clamp01(anchor.y) - 0.5f) * screen.y + edge(anchor.y) * safeAreaPadding.y};
  const engine::Vec3 local = parent->ToLocal({onScreen.x, onScreen.y, 0});
  const engine::Rect area = parent->Room();
  // From the anchors' point in the parent, which is what an element's position counts from.
  const Vec2 safe{local.x - (area.x + anchor.x * area.width), local.y - (area.y + anchor.y * area.height)};
  const Vec2 designed = element.RectPosition();
  element.SetRectPosition({Inwards(designed.x, safe.x, anchor.x), Inwards(designed.y, safe.y, anchor.y)});
}

}  // namespace ToolModule::RectTransformExtend
