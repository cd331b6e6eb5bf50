/*
 * Enlists canvases with Panels while they are enabled, and lets groups and masks change the draw
 * list for what is painted below them. What OnPaint or Begin sets stays in force while the
 * children paint. OnPaintEnd takes it back, so the two must come in pairs and properly nested.
 */
#include "engine/ui/Canvas.h"

#include "engine/render/DrawList.h"
#include "engine/scene/Layers.h"
#include "engine/ui/Image.h"
#include "engine/ui/Panels.h"

namespace engine {

void Canvas::Cover(SceneObject& object, int order) {
  object.SetLayer(kUiLayer);
  object.SetRect({.anchorMin = {0, 0}, .anchorMax = {1, 1}, .size = {}});
  object.SetLocalScale(1);
  object.Add<Canvas>()->SetOrder(order);
}

Canvas* Canvas::RootOf(const SceneObject& element) {
  Canvas* root = nullptr;
  for (const SceneObject* object = &element; object; object = object->Parent()) {
    if (Canvas* canvas = object->Get<Canvas>()) root = canvas;
  }
  return root;
}

void Canvas::OnEnabled() {
  Panels::Add(*this);
}
void Canvas::OnDisabled() {
  Panels::Remove(*this);
}

const TweenValue CanvasGroup::kAlpha{
    1, [](const Tracked& target, float* v) { v[0] = static_cast<const CanvasGroup&>(target).alpha_; },
    [](Tracked& target, const float* v) { static_cast<CanvasGroup&>(target).SetAlpha(v[0]); }};

void CanvasGroup::OnPaint(Painter& painter) {
  // Nested groups multiply: 0.5 inside 0.5 paints at 0.25.
  outer_ = painter.list.Tint();
  painter.list.SetTint(outer_ * Colour{1, 1, 1, alpha_});
}
void CanvasGroup::OnPaintEnd(Painter& painter) {
  painter.list.SetTint(outer_);
}

void Mask::Begin(Painter& painter) {
  const Image* image = plain_ ? nullptr : Object().Get<Image>();
  const Rect area = Object().LocalRect();
  if (image && image->GetSprite()) {
    painter.list.PushMask(image->GetSprite(), area);
    open_ = Open::Shape;
  } else {
    painter.list.PushClip(PixelBounds(painter.list.CurrentTransform(), area));
    open_ = Open::Clip;
  }
}

// Goes by what Begin pushed, not by the present settings, so the pop fits even if the sprite has
// changed since.
void Mask::OnPaintEnd(Painter& painter) {
  if (open_ == Open::Shape) painter.list.PopMask();
  if (open_ == Open::Clip) painter.list.PopClip();
  open_ = Open::None;
}

}  // namespace engine
