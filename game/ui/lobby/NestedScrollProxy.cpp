/*
 * Decides during each drag whether the inner scroll view keeps it or the outer one takes over.
 * OnBeginDrag finds both views, OnDrag watches the way since the press, and once passToParent is
 * set the rest of the drag goes to the outer one's handlers.
 */
#include "game/ui/lobby/NestedScrollProxy.h"

#include <cmath>

#include "engine/base/Log.h"
#include "engine/ui/ScrollRect.h"

namespace UIModule {

using engine::DragHandler;

namespace {

// As a finger there would.
template <class Call>
void TellAll(const engine::SceneObject& element, Call call) {
  // The calls run over a copy, so a handler that adds or removes components does not upset the
  // loop; the test of each reference skips those that have gone meanwhile.
  std::vector<engine::Ref<engine::Component>> components(element.Components().begin(), element.Components().end());
  for (const auto& component : components) {
    if (auto* handler = component ? dynamic_cast<DragHandler*>(component.Get()) : nullptr) call(*handler);
  }
}

}  // namespace

void NestedScrollProxy::OnBeginDrag(const engine::PointerEvent& pointer) {
  passToParent = false;
  // The views are looked up until an outer one is found, and then kept for later drags.
  if (parentScrollRect) return;
  childScrollRect = Object().Get<engine::ScrollRect>();
  if (const engine::SceneObject* parent = Object().Parent()) parentScrollRect = parent->GetAbove<engine::ScrollRect>();
  if (!childScrollRect || !parentScrollRect) {
    engine::Log::Error("NestedScrollProxy 需要挂在子 ScrollRect 上，且父层含有 MeatScrollRectPageController");
  }
}

void NestedScrollProxy::OnDrag(const engine::PointerEvent& pointer) {
  if (!childScrollRect || !parentScrollRect) return;
  if (!passToParent) {
    constexpr float kDragThreshold = 10;
    engine::Vec2 way = pointer.pixel - pointer.pressPixel;
    // After the swap, x is the outer view's direction in either case. With a horizontal outer
    // view, 12 across and 5 down hands over; 12 across and 15 down does not yet, but a later move
    // of the same drag still can.
    if (!parentScrollRect->Horizontal()) std::swap(way.x, way.y);
    if (std::abs(way.x) <= kDragThreshold || std::abs(way.x) <= std::abs(way.y)) return;
    passToParent = true;
    // It takes no part in the rest of this drag, and is otherwise left as it is.
    childScrollRect->OnEndDrag(pointer);
    childScrollRect->Stop();
    TellAll(parentScrollRect->Object(), [&](DragHandler& outer) { outer.OnBeginDrag(pointer); });
  }
  TellAll(parentScrollRect->Object(), [&](DragHandler& outer) { outer.OnDrag(pointer); });
}

void NestedScrollProxy::OnEndDrag(const engine::PointerEvent& pointer) {
  if (std::exchange(passToParent, false) && parentScrollRect) {
    TellAll(parentScrollRect->Object(), [&](DragHandler& outer) { outer.OnEndDrag(pointer); });
  }
}

}  // namespace UIModule
