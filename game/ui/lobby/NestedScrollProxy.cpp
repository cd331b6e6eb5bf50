#include "game/ui/lobby/NestedScrollProxy.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/ui/ScrollRect.h"
#include "game/ui/lobby/MeatScrollRectPageController.h"

namespace UIModule {

void NestedScrollProxy::OnBeginDrag(const engine::PointerEvent& pointer) {
  passToParent = false;
  if (parentScrollRect) return;
  childScrollRect = Object().Get<engine::ScrollRect>();
  if (const engine::SceneObject* parent = Object().Parent()) parentScrollRect = parent->GetAbove<engine::ScrollRect>();
  if (!childScrollRect || !parentScrollRect) {
    engine::Log::Error("NestedScrollProxy 需要挂在子 ScrollRect 上，且父层含有 MeatScrollRectPageController");
    return;
  }
  pageController = parentScrollRect->Object().Get<MeatScrollRectPageController>();
}

void NestedScrollProxy::OnDrag(const engine::PointerEvent& pointer) {
  if (!childScrollRect || !parentScrollRect) return;
  if (!passToParent) {
    constexpr float kDragThreshold = 10;
    engine::Vec2 way = pointer.pixel - pointer.pressPixel;
    if (!parentScrollRect->Horizontal()) std::swap(way.x, way.y);
    if (std::abs(way.x) <= kDragThreshold || std::abs(way.x) <= std::abs(way.y)) return;
    passToParent = true;
    // It takes no part in the rest of this drag.
    childScrollRect->OnEndDrag(pointer);
    childScrollRect->SetEnabled(false);
    if (pageController) pageController->OnBeginDrag(pointer);
    parentScrollRect->OnBeginDrag(pointer);
  }
  parentScrollRect->OnDrag(pointer);
}

void NestedScrollProxy::OnEndDrag(const engine::PointerEvent& pointer) {
  if (!std::exchange(passToParent, false)) return;
  if (childScrollRect) childScrollRect->SetEnabled(true);
  if (!parentScrollRect) return;
  parentScrollRect->OnEndDrag(pointer);
  if (pageController) pageController->HandlePageSnap();
}

}  // namespace UIModule
