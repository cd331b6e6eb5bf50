#pragma once

#include "engine/scene/SceneObject.h"
#include "engine/ui/Pointer.h"

namespace engine {
class ScrollRect;
}

namespace UIModule {

// On a scroll view that lies in another one: a drag that runs the outer one's way moves that instead. Whatever handles
// drags of the outer one is told of it from its beginning to its end, so that pages there turn and settle, and a proxy
// on the outer one hands it on.
class NestedScrollProxy : public engine::Component, public engine::DragHandler {
 public:
  void OnBeginDrag(const engine::PointerEvent& pointer) override;
  void OnDrag(const engine::PointerEvent& pointer) override;
  void OnEndDrag(const engine::PointerEvent& pointer) override;

 private:
  engine::Ref<engine::ScrollRect> childScrollRect, parentScrollRect;
  bool passToParent = false;
};

}  // namespace UIModule
