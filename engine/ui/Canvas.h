#pragma once

#include "engine/tween/Tween.h"
#include "engine/ui/Panels.h"
#include "engine/ui/UiPart.h"

namespace engine {

// The root of a panel, or a part of one with an order of its own. A root canvas covers the screen; one in the world
// keeps its own rectangle and is seen through the world's camera.
class Canvas : public UiPart {
 public:
  // Makes the object one that covers the screen.
  static void Cover(SceneObject& object, int order);

  // Higher ones lie on top; within one order, what comes later in the tree.
  int Order() const { return order_; }
  void SetOrder(int order) { Change(order_, order); }
  // Below another canvas: whether its own order counts.
  void SetOverrides(bool overrides) { Change(overrides_, overrides); }
  bool Overrides() const { return overrides_; }
  bool InWorld() const { return inWorld_; }
  void SetInWorld(bool inWorld) { Change(inWorld_, inWorld); }
  // How wide the column in its middle is in which stands what it holds; 0 for all of it. Grounds, dimmers and whatever
  // else is as wide as the canvas reach to its edges all the same.
  float Page() const { return inWorld_ ? 0 : page_; }
  void SetPage(float width) { Change(page_, width); }
  // Whether touches can hit anything here.
  bool Hits() const { return hits_; }
  void SetHits(bool hits) { hits_ = hits; }

  // The uppermost one above an element, or on it; null outside of all panels.
  static Canvas* RootOf(const SceneObject& element);
  bool IsRoot() const { return RootOf(Object()) == this; }

  void OnEnabled() override;
  void OnDisabled() override;

 private:
  int order_ = 0;
  float page_ = Panels::kReferenceSize.x;
  bool overrides_ = false, inWorld_ = false, hits_ = true;
};

// Makes an element and all below it clearer, or lets touches through.
class CanvasGroup : public UiPart {
 public:
  // Kept between 0 and 1.
  float Alpha() const { return alpha_; }
  void SetAlpha(float alpha) { Change(alpha_, Clamp01(alpha)); }
  void SetBlocksTouches(bool blocks) { blocksTouches_ = blocks; }
  // Whether buttons inside react.
  bool Interactable() const { return interactable_; }
  void SetInteractable(bool interactable) { interactable_ = interactable; }

  void OnPaint(Painter& painter) override;
  void OnPaintEnd(Painter& painter) override;
  bool LetsHit(Vec2 point) const override { return blocksTouches_; }

  static const TweenValue kAlpha;

 private:
  float alpha_ = 1;
  Colour outer_;
  bool blocksTouches_ = true, interactable_ = true;
};

// Cuts everything below the element: at the shape of its image's sprite, or at its rectangle.
class Mask : public UiPart {
 public:
  // Always the rectangle.
  void SetPlain(bool plain) { Change(plain_, plain); }
  // Whether the image that gives the shape is seen itself.
  void SetShowsShape(bool shows) { Change(showsShape_, shows); }
  bool ShowsShape() const { return showsShape_ || plain_; }

  void OnPaintEnd(Painter& painter) override;
  bool LetsHit(Vec2 point) const override { return Object().LocalRect().Contains(point); }
  // Called when the element itself has been painted, before its children.
  void Begin(Painter& painter);

 private:
  enum class Open { None, Clip, Shape };
  bool plain_ = false, showsShape_ = false;
  Open open_ = Open::None;
};

}  // namespace engine
