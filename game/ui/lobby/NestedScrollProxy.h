#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"

namespace engine {
class ScrollRect;
}

namespace UIModule {

class MeatScrollRectPageController;

// On a scroll view that lies in another one: a drag that runs the outer one's way moves that instead. In the lobby's
// pages this turns the page.
class NestedScrollProxy : public engine::Component, public engine::DragHandler {
 public:
  void OnBeginDrag(const engine::PointerEvent& pointer) override;
  void OnDrag(const engine::PointerEvent& pointer) override;
  void OnEndDrag(const engine::PointerEvent& pointer) override;

 private:
  engine::Ref<engine::ScrollRect> childScrollRect, parentScrollRect;
  engine::Ref<MeatScrollRectPageController> pageController;
  bool passToParent = false;
};

}  // namespace UIModule
