#pragma once

#include "engine/base/Callbacks.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Pointer.h"

namespace engine {
class ScrollRect;
}

namespace UIModule {

// Lets the scroll view on the same object rest on one of its two pages: a card's figures at the left, its talents at
// the right. A drag turns the page once it has gone a quarter of the way.
class PropertyTalentPages : public engine::Component, public engine::DragHandler {
 public:
  static constexpr float PropertyTalentPageSnapDuration = 0.25f, PropertyTalentPageSwitchNormalizedThreshold = 0.25f;

  // With whether the first page is the one that is shown, or to which the view is on its way. A finger that drags the
  // view over the middle counts too.
  engine::Callbacks<bool> onPage;

  bool IsShowingPropertyPage() const { return showsPropertyPage_; }
  void SnapPropertyTalentPage(bool showPropertyPage, bool immediate);

  void OnLateTick() override;
  void OnBeginDrag(const engine::PointerEvent& pointer) override;
  void OnDrag(const engine::PointerEvent& pointer) override {}
  void OnEndDrag(const engine::PointerEvent& pointer) override;

 private:
  engine::ScrollRect& View() const;
  // Whether the view lies nearer to the first page.
  bool LiesOnPropertyPage() const;

  engine::Tween snap_;
  float width_ = 0;
  bool showsPropertyPage_ = true, isDragged_ = false, wasOnPropertyPage_ = true;
};

}  // namespace UIModule
