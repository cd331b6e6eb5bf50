#pragma once

#include <string>
#include <string_view>

#include "engine/base/Callbacks.h"
#include "engine/scene/SceneObject.h"
#include "engine/tween/Tween.h"
#include "engine/ui/Pointer.h"

namespace engine {
class ScrollRect;
}

namespace UIModule {

// Lets the scroll view on the same object move by whole pages, one for each tab of the lobby.
class MeatScrollRectPageController : public engine::Component, public engine::DragHandler {
 public:
  static constexpr int FixedPageCount = 5;

  // How far the view is scrolled, counted in pages: from 0 to 4.
  engine::Callbacks<float> OnPageProgressChanged;
  // A drag asks for the tab of a neighbouring page. Whoever listens brings it into view.
  engine::Callbacks<const std::string&> OnDragPageSelected;

  // Without animation the battle's page is there at once; all others are always seen to come.
  void JumpToPage(std::string_view pageName, bool playAnim);
  // Goes on by one page at the most, or back to where the drag began; for the end of drags that are handed on.
  void HandlePageSnap();

  void OnCreated() override;
  void OnLateTick() override;
  void OnBeginDrag(const engine::PointerEvent& pointer) override;
  void OnDrag(const engine::PointerEvent& pointer) override {}
  void OnEndDrag(const engine::PointerEvent& pointer) override { HandlePageSnap(); }

 private:
  void SnapToPage(int index, bool playAnim);
  void MoveTo(float position);
  void OnScrollChanged();

  engine::Ref<engine::ScrollRect> scrollRect;
  engine::Tween moveTween;
  float dragStartPosition = 0, width_ = 0;
  int dragStartPageIndex = 0, page_ = 0;
};

}  // namespace UIModule
