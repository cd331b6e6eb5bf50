#pragma once

#include <string>

#include "engine/base/Callbacks.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Pointer.h"
#include "engine/ui/UiPart.h"

namespace engine {

// Moves its content by drag, wheel and code; what leaves the viewport is not shown when there is a mask. Positions are
// normalised: (0, 0) shows the content's lower left end, (1, 1) its upper right one.
class ScrollRect : public UiPart, public DragHandler, public WheelHandler, public PressHandler {
 public:
  // Without names: the child "Viewport" or else the element itself, and in it "Content" or else the first child.
  SceneObject* Viewport() const;
  SceneObject* Content() const;
  void SetContent(SceneObject* content) { content_ = content; }

  void SetHorizontal(bool horizontal) { horizontal_ = horizontal; }
  void SetVertical(bool vertical) { vertical_ = vertical; }
  bool Horizontal() const { return horizontal_; }
  bool Vertical() const { return vertical_; }
  void SetInertia(bool inertia) { inertia_ = inertia; }
  // Whether it gives way at its ends while it is dragged.
  void SetElastic(bool elastic) { elastic_ = elastic; }
  // Whether it is also touched where nothing of its content is, or what lies behind it.
  void SetTouchedBetween(bool touched) { touchedBetween_ = touched; }

  Vec2 Position() const;
  void SetPosition(Vec2 position);
  Vec2 Velocity() const { return velocity_; }
  void Stop();
  // Whenever the position has changed, with the new one.
  Callbacks<Vec2>& OnChange() { return onChange_; }

  // Other elements may hand on their own drags.
  void OnBeginDrag(const PointerEvent& pointer) override;
  void OnDrag(const PointerEvent& pointer) override;
  void OnEndDrag(const PointerEvent& pointer) override;
  bool OnWheel(const PointerEvent& pointer, Vec2 amount) override;
  void OnPointerDown(const PointerEvent& pointer) override { Stop(); }
  void OnLateTick() override;
  bool HitAt(Vec2 point) const override { return touchedBetween_ && Object().LocalRect().Contains(point); }

  static const TweenValue kPosition;

 private:
  // Both in the viewport's units, from its lower left corner.
  struct Areas {
    Rect view, content;
  };
  Areas GetAreas() const;
  // How far the content would have to move to leave no gap.
  Vec2 Gap(const Areas& areas) const;
  void MoveContent(Vec2 by);
  void Tell();

  Ref<SceneObject> content_;
  Vec2 velocity_, dragged_, told_{-1, -1};
  Callbacks<Vec2> onChange_;
  std::uint32_t seen_ = 0;
  bool horizontal_ = false, vertical_ = true, inertia_ = true, elastic_ = true, dragging_ = false, moving_ = false,
       touchedBetween_ = true;
};

}  // namespace engine
